#include "foundation/language/traditional_script.h"

#include <QRegularExpression>

#include <opencc/opencc.h>

#include <memory>
#include <utility>

#include "engine/literals.h"
#include "foundation/log.h"

namespace {

// Where the general dictionaries choose the wrong one of several characters: the words of Go, mostly.
constexpr std::pair<QStringView, QStringView> kScriptCorrections[] = {
    {u"覆盤", u"復盤"}, {u"揹包", u"背包"}, {u"臺", u"台"},     {u"鬥轉", u"斗轉"},
    {u"關註", u"關注"}, {u"游戲", u"遊戲"}, {u"竹裡", u"竹里"}, {u"巖", u"岩"},
    {u"賬", u"帳"},     {u"時燻", u"時熏"}, {u"幹擾", u"干擾"}, {u"點贊", u"點讚"}};

// Null when the dictionaries are missing; texts then stay as they are.
std::unique_ptr<opencc::SimpleConverter> LoadScriptConverter() {
  try {
    return std::make_unique<opencc::SimpleConverter>("s2tw.json");
  } catch (const std::exception& error) {
    Log::Error(u"No dictionaries for Traditional Chinese: "_s + QString::fromUtf8(error.what()));
    return nullptr;
  }
}

}  // namespace

QString ToTraditional(const QString& text) {
  static const QRegularExpression kCharacters(u"\\p{Han}+"_s);
  // These family names are written alike in both scripts, but are also the short forms of other characters.
  static const QRegularExpression kFamilyName(
      u"^[朴范于余](?![围例额下是素])\\p{Han}{1,2}(的棋谱|的房间)?$"_s);
  // Two moves of Go are written alike too; only a few other words take another character.
  static const QRegularExpression kAttachment(u"(?<![委拜寄囑])託(?![付管運])"_s),
      kLadder(u"(?<![特象])徵(?![求集兆文稿])"_s);
  static const auto converter = LoadScriptConverter();
  if (!converter) return text;

  QString converted;
  qsizetype at = 0;
  for (auto runs = kCharacters.globalMatch(text); runs.hasNext();) {
    const auto run = runs.next();
    const QString given = run.captured();
    QString words = QString::fromStdString(converter->Convert(given.toStdString()));
    for (const auto& [wrong, right] : kScriptCorrections)
      words.replace(wrong.data(), wrong.size(), right.data(), right.size());
    words.replace(kAttachment, u"托"_s).replace(kLadder, u"征"_s);
    if (kFamilyName.match(given).hasMatch()) words[0] = given[0];
    converted += QStringView(text).sliced(at, run.capturedStart() - at);
    converted += words;
    at = run.capturedEnd();
  }
  return converted += QStringView(text).sliced(at);
}
