/*
 * Loads the text table and turns keys into display text in the chosen language. Init has to run
 * before lookups, since an empty table makes GetText return an empty string. A ChangeLanguageType
 * event leads to ChangeCurLanguage, which stores the choice and then notifies listeners.
 * FillPlaceholders puts arguments into a text once it is found.
 */
#include "foundation/language/language_manager.h"

#include <QRegularExpression>

#include "engine/gaps.h"
#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "engine/storage/resources.h"
#include "engine/text/json.h"
#include "foundation/first_launch.h"
#include "foundation/msgs.h"
#include "platform/device.h"

void LanguageManager::Init() {
  Msgs::Inst().Reg(eEventType::ChangeLanguageType, this, &LanguageManager::ChangeCurLanguage);
  language_ = Device::SystemLanguage();
  // The first start saves the system language; later starts prefer the saved one and fall back to
  // the system's. CheckFirstLaunch answers true once, so a call made before Init would skip the
  // saving.
  if (CheckFirstLaunch())
    PersistedKeys::SetInt(kLanguageKey, language_);
  else
    language_ = PersistedKeys::GetInt(kLanguageKey, language_);

  const Json texts = Json::Parse(Resources::ReadText("Config/LanguageData"));
  for (const auto& [key, row] : texts.GetMembers())
    table_.insert(key,
                  {row["Key"].ToText(), row["ChineseSimplified"].ToText(), row["ChineseTraditional"].ToText(),
                   row["English"].ToText(), row["Japanese"].ToText()});
}

QString LanguageManager::GetText(const QString& key) const {
  if (key.isEmpty() || table_.isEmpty()) return {};
  const auto row = table_.constFind(key);
  if (row == table_.cend()) {
    // Callers pass finished texts as well as keys.
    static const QRegularExpression kKey(u"^[A-Z][A-Za-z]*(_[A-Za-z0-9]+)+$"_s);
    // Only a miss shaped like a key is reported: Room_Title matches, while a sentence or a word
    // without an underscore doesn't.
    if (key.contains(kKey)) gaps::NoText(key);
    return key;
  }
  // Every language other than Traditional Chinese gets the Simplified column, English and Japanese
  // included.
  return language_ == Device::ChineseTraditional ? row->ChineseTraditional : row->ChineseSimplified;
}

QString LanguageManager::GetText(CopyWriterType table, const QString& key) const {
  if (table == CopyWriterType::CommonText) return GetText(key);
  return table == CopyWriterType::None ? u"Warning：Type不对"_s : u"错误的 CopyWriterType"_s;
}

QString LanguageManager::GetText(const QString& key, const Args& args) const {
  return FillPlaceholders(GetText(key), args);
}

QString LanguageManager::GetMultiSprite(const QString& key) const {
  return multiLangSpritesDict.value(u"%1_%2"_s.arg(key).arg(language_));
}

void LanguageManager::ChangeCurLanguage(const Args& args) {
  if (!HasArg<int>(args, 0)) return;
  // The language is set and saved before either notification, because listeners that fetch their
  // texts again must already get the new one.
  language_ = Arg<int>(args, 0);
  PersistedKeys::SetInt(kLanguageKey, language_);
  Msgs::Inst().Fire(eEventType::ChangeLanguageText);
  emit TextsChanged();
}

QString LanguageManager::ArbicToRoman(int arabic) {
  static const char* const kRoman[] = {"",     "I",  "II", "III", "IV",  "V",    "VI",  "VII",
                                       "VIII", "IX", "X",  "XI",  "XII", "XIII", "XIV", "XV"};
  // Zero gives an empty string; anything outside 0 to 15 gives the fixed word.
  return arabic >= 0 && arabic <= 15 ? kRoman[arabic] : "UndefinedNumeric";
}

// "00" pads an integer, "0.0" and "F1" fix the decimals; any other format writes the number plainly.
static QString Formatted(const QVariant& value, const QString& format) {
  static const QRegularExpression kZeros("^(0+)(?:\\.(0+))?$"), kFixed("^[Ff](\\d)$"), kWhole("^[Dd](\\d)$");
  // Tested first, so a bool ignores its format.
  if (value.typeId() == QMetaType::Bool) return value.toBool() ? "True" : "False";
  if (const auto zeros = kZeros.match(format); zeros.hasMatch()) {
    const auto decimals = zeros.capturedLength(2);
    // The width covers the decimal point: "00.0" is 2 + 1 + 1 = 4, so 3.14 becomes "03.1". The
    // sign is added after padding, so -5 with "00" becomes "-05".
    const auto width = zeros.capturedLength(1) + (decimals > 0 ? decimals + 1 : 0);
    const QString digits =
        QString::number(std::abs(value.toDouble()), 'f', decimals).rightJustified(width, '0');
    return (value.toDouble() < 0 ? "-" : "") + digits;
  }
  if (const auto fixed = kFixed.match(format); fixed.hasMatch())
    return QString::number(value.toDouble(), 'f', fixed.captured(1).toInt());
  if (const auto whole = kWhole.match(format); whole.hasMatch())
    return QString::number(value.toLongLong()).rightJustified(whole.captured(1).toInt(), '0');
  return value.toString();
}

QString FillPlaceholders(const QString& text, const Args& args) {
  static const QRegularExpression kPlace("\\{(\\d{1,3})(?::([^{}]*))?\\}");
  QString filled;
  qsizetype at = 0;
  for (auto places = kPlace.globalMatch(text); places.hasNext();) {
    const auto place = places.next();
    const int index = place.captured(1).toInt();
    // Leaving "at" where it is carries the unmatched placeholder along with the next piece: "{5}
    // {0}" with the single argument "a" gives "{5} a".
    if (index >= args.size()) continue;
    filled += QStringView(text).sliced(at, place.capturedStart() - at);
    // Matching runs over the original text, so braces inside an argument aren't expanded again.
    filled += Formatted(args[index], place.captured(2));
    at = place.capturedEnd();
  }
  return filled + text.mid(at);
}
