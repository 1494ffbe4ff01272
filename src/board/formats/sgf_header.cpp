/*
 * Finds a record header's properties by plain search anywhere in the text and turns them into the
 * fields of a Game. One HeaderValues carries the text and the flag `whole` through the readers: a
 * value that can't be read gets a fallback and clears the flag, so a caller has a filled Game even
 * when the answer is false. BeginRecord then sets up the board from the rules just read. The
 * integer and result helpers of CSGF share these conversions.
 */
#include "board/formats/sgf_header.h"
#include "engine/literals.h"

#include <QHash>

#include "board/formats/sgf_text.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"

namespace {

using enum StoneColor;

// The values of a text by their property. `whole` turns false when one can't be read.
struct HeaderValues {
  QStringView text;
  bool whole = true;

  // `front` carries the bracket. In "SZ[19]" the search gives start 0 and end 5, so the value is
  // the two characters from 3 on. A missing and an unclosed property both give an empty view.
  QStringView Text(QStringView front) const {
    const qsizetype start = text.indexOf(front);
    const qsizetype end = start < 0 ? -1 : EndOfValue(text, start);
    return end < 0 ? QStringView() : text.sliced(start + front.size(), end - start - front.size());
  }

  int Integer(QStringView front) { return IntegerOf(Text(front)); }

  int IntegerOf(QStringView value) {
    // Words that the service's old records have in place of numbers.
    constexpr std::pair<QStringView, int> kWords[] = {
        {u"BS_9", 9}, {u"BS_13", 13}, {u"BS_19", 19}, {u"BS_MAX", 19}, {u"30:00(5x1:00)", 30}};
    // A missing or empty property counts as 0 and isn't an error.
    if (value.isEmpty()) return 0;
    for (const auto& [word, number] : kWords)
      if (value == word) return number;
    bool readable;
    const int number = value.toInt(&readable);
    whole &= readable;
    return number;
  }

  double Number(QStringView value) {
    bool readable;
    const double number = value.toDouble(&readable);
    // The bound also turns away NaN and infinity, and keeps a value times 100 within an int.
    if (readable && std::abs(number) < 1e6) return number;
    whole = false;
    return 0;
  }
};

int ReadSize(HeaderValues& header) {
  const int size = header.Integer(u"SZ[");
  if (size >= 1 && size <= BS_MAX) return size;
  // No size, or 0, quietly means 19; a size such as 99 also gives 19 but marks the text as not
  // whole.
  header.whole &= size == 0;
  return BS_19;
}

// Points up to 50, and hundredths of a point from 100 on, or always in what this client wrote. Between two
// equal players none counts as the usual one.
int ReadKomi(HeaderValues& header, int handicap) {
  const QStringView text = header.Text(u"KM[");
  const double value = text.isEmpty() ? 0 : header.Number(text);
  if (value == 0 && handicap == 0) return 650;
  const bool ours = header.Text(u"GN[") == u"GNU Go 3.8" && !text.contains(u'.');
  // KM[650] is 650 from anyone. KM[50] is 50 hundredths from this client and otherwise, just
  // outside the range below, 0.
  if (value >= 100 || (ours && value > 0)) return static_cast<int>(value);
  return value >= 0 && value < 50 ? qRound(value * 100) : 0;
}

void ReadResult(HeaderValues& header, Game& game) {
  int winner;
  double points;
  header.whole &= CSGF::GetSGFResult(header.Text(u"RE[").toString(), winner, points);
  game.SetResult(static_cast<StoneColor>(winner), qRound(points * 100), header.Integer(u"RN["), {});
}

void ReadPlayer(const HeaderValues& header, QStringView name, QStringView grade,
                proto::game::GameUserInfo& player) {
  player.set_nickname(Unescaped(header.Text(name)).toStdString());
  player.set_grade(CSGF::StringGrade(header.Text(grade).toString()));
}

}  // namespace

QString CSGF::GradeString(int grade) {
  return UIHelper::GetGradeString(grade);
}

int CSGF::StringGrade(const QString& strGrade) {
  static const QHash<QString, int> kGrades = [] {
    QHash<QString, int> grades;
    constexpr std::pair<int, int> kSections[] = {{-7, 35}, {100, 108}, {200, 202}};
    for (const auto& [first, last] : kSections)
      for (int grade = first; grade <= last; ++grade) grades.insert(GradeString(grade), grade);
    return grades;
  }();
  // Names that GradeString gives are looked up first. The arithmetic below is for other spellings
  // and grades: "30级" is 18 - 30 = -12, "P9段" is 99 + 9 = 108.
  if (const auto known = kGrades.find(strGrade); known != kGrades.end()) return *known;
  const bool dan = strGrade.contains(u'段'), professional = dan && strGrade.contains(u'P');
  QString digits = QString(strGrade).remove(dan ? u'段' : u'级');
  if (professional) digits.remove(u'P');
  bool readable;
  const int number = digits.toUShort(&readable);
  // Equal texts mean that neither 段 nor 级 was there: a bare "5" is no grade.
  if (!readable || digits == strGrade) return 0;
  return professional ? 99 + number : dan ? 17 + number : 18 - number;
}

QString CSGF::GetValue(const QString& strData, const QString& strFront, const QString& strBehind,
                       int nStart) {
  const qsizetype front = strData.indexOf(strFront, nStart), start = front + strFront.size();
  const qsizetype end = front < 0 ? -1 : strData.indexOf(strBehind, start);
  return end < 0 ? QString() : strData.sliced(start, end - start);
}

int CSGF::GetValueInteger(const QString& strData, const QString& strFront, const QString& strBehind,
                          int nStart) {
  return HeaderValues().IntegerOf(GetValue(strData, strFront, strBehind, nStart));
}

float CSGF::GetValueFloat(const QString& strData, const QString& strFront, const QString& strBehind,
                          int nStart) {
  return GetValue(strData, strFront, strBehind, nStart).toFloat();
}

bool CSGF::GetSGFResult(const QString& RE, int& winner, double& fPoint) {
  const QString text = QString(RE).remove(u' ');
  winner = static_cast<int>(text.contains(u"B+") ? SC_BLACK : text.contains(u"W+") ? SC_WHITE : SC_NONE);
  fPoint = 0;
  if (text.isEmpty() || text == u"draw") return true;
  // Without a plus indexOf gives -1 and the margin is the whole text, so "?" fails as a number.
  const QStringView margin = QStringView(text).sliced(text.indexOf(u'+') + 1);
  HeaderValues values;
  fPoint = margin == u"R" ? -0.01 : values.Number(margin);
  return values.whole;
}

bool CSGF::ParseGameInfoString(const QString& sgfdata, Game& gameinfo) {
  const bool tooLong = sgfdata.size() > kMaxRecordLength;
  // An overlong text is replaced by an empty one: the fields take their defaults and the result is
  // false.
  HeaderValues header{tooLong ? QStringView() : sgfdata};
  gameinfo.Reset();
  gameinfo.SetStatus(GameStatus::GS_END);
  gameinfo._gameName = Unescaped(header.Text(u"GN["));
  gameinfo._dateTime = header.Text(u"DT[").toString();
  gameinfo.isYiziqianjin = header.Text(u"RL[") == u"1";
  gameinfo._gameMode = header.Integer(u"RL[");
  const QStringView first = header.Text(u"SE[");
  gameinfo.Stone = first == u"W" || first == u"w" ? SC_WHITE : SC_BLACK;
  // ReadPlayer below dereferences what the getters return, so they must supply an object even
  // after a null was set.
  gameinfo.SetBlackPlayer(GameUserInfoPtr());
  gameinfo.SetWhitePlayer(GameUserInfoPtr());
  ReadPlayer(header, u"PB[", u"BR[", *gameinfo.GetBlackPlayer());
  ReadPlayer(header, u"PW[", u"WR[", *gameinfo.GetWhitePlayer());
  ReadResult(header, gameinfo);

  GameRule& rule = gameinfo.rule();
  rule.setBoardSize(ReadSize(header));
  rule.setHandicap(header.Integer(u"HA["));
  // Needs the handicap set above: without a komi an even game gets 650, a handicap game 0.
  rule.setKomi(ReadKomi(header, rule.handicap()));
  rule.setChineseRule(header.Text(u"RU[") == u"Chinese");
  rule.setTotalTime(header.Integer(u"TM["));
  rule.setCountdownTime(header.Integer(u"TT["));
  rule.setCountdownCount(header.Integer(u"TC["));
  Log::Info(u"nKomi=%1"_s.arg(rule.komi()));
  return header.whole && !tooLong && sgfdata.contains(u';');
}

// Prepares the board even when the header isn't whole; ReadSize has kept the size within 1 to
// BS_MAX.
bool BeginRecord(const QString& sgfdata, ChessData& chessdata, Game& gameinfo) {
  const bool whole = CSGF::ParseGameInfoString(sgfdata, gameinfo);
  const GameRule& rule = gameinfo.rule();
  chessdata.preFromProto(rule.boardSize(), rule.handicap(), nullptr, rule.komi(), rule.chineseRule());
  return whole;
}
