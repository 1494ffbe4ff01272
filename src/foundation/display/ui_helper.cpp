/*
 * Turns grades, money, komi, certifications and other codes into the texts, colours and picture
 * names to show, and also works on result records, chat text and raw bytes. The helpers in the
 * unnamed namespace hold what several methods share: table lookup, padding, the sign and size of
 * an amount, badges and the split of komi. Results depend on the arguments alone, except where a
 * method asks OutsideFacts, AppData, LanguageManager or ChatFaces.
 */
#include "foundation/display/ui_helper.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/literals.h"
#include "foundation/config/outside_facts.h"
#include "foundation/display/chat_faces.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/settings/app_data.h"

namespace {

struct CodeText {
  int code;
  const char* text;
};

// The first entry with the code wins, and other is the answer for a code that isn't in the table.
template <size_t N>
QString Lookup(const CodeText (&table)[N], int code, const char* other) {
  for (const CodeText& entry : table)
    if (entry.code == code) return QString::fromUtf8(entry.text);
  return QString::fromUtf8(other);
}

// 0 counts as home here, which makes UseNickName true for it. IsChina takes 0 out again and adds
// 86, which isn't in this list, so a change here reaches both.
bool IsHomeCountry(int country) {
  return country == 0 || country == 83 || country == 852 || country == 853;
}

QString Sign(qint64 money, bool withPlusSign) {
  return money < 0 ? u"-"_s : money > 0 && withPlusSign ? u"+"_s : QString();
}

// Subtracts in unsigned arithmetic, because negating the smallest qint64 would overflow; this way
// its size comes out as 9223372036854775808.
quint64 Size(qint64 money) {
  return money < 0 ? 0 - static_cast<quint64>(money) : static_cast<quint64>(money);
}

// How many results of the type, added one by one, first make `wanted` of them among the last `basicRound`.
int NeededResults(QString record, int basicRound, int wanted, QChar type, int atMost) {
  for (int added = 1; added <= atMost; ++added) {
    // In a full record each new result pushes out the oldest, which may be of the same type, so
    // the count need not rise each time. With a round of 3, "WLL" and two W wanted, it goes "LLW",
    // "LWW": the answer is 2.
    record = UIHelper::AddRound(record, basicRound, type);
    if (UIHelper::GetCharCount(record, type) >= wanted) return added;
  }
  return 0;
}

enum class PadSide { Left, Right };
// Width is measured by TrueLength, so a cut can end one column short and the padding fills it:
// "a中" cut to 2 becomes "a" and one pad. The pad should be a narrow character, as one is added for
// each missing column. Without cut, a text that is too wide comes back whole.
QString Pad(QString text, int width, QChar pad, bool cut, PadSide side) {
  if (width < 1) return {};
  const auto add = [&](int count) {
    side == PadSide::Left ? text.prepend(QString(count, pad)) : text.append(QString(count, pad));
  };
  if (UIHelper::TrueLength(text) > width) {
    if (!cut) return text;
    text.truncate(width);
    while (UIHelper::TrueLength(text) > width) text.chop(1);
  }
  add(width - UIHelper::TrueLength(text));
  return text;
}

// Badges by gender: 0 a man, 1 a woman, anything else unknown.
QString BadgeName(int status, int gender, int grade, int za6) {
  const bool ninthDan = grade > 109;
  switch (status) {
    case 1:
      // An unknown gender gets the second badge here, while kinds 2 and 4 give it none.
      return gender == 0 ? u"P1"_s : u"p2"_s;
    case 2:
      if (gender == 0) return ninthDan ? u"huangguan5"_s : u"huangguan2"_s;
      return gender == 1 ? u"huangguan1"_s : QString();
    case 3:
      return u"a"_s;
    case 4:
      return gender == 0 ? u"huangguan4"_s : gender == 1 ? u"huangguan1"_s : QString();
    case 5:
      return u"huangguan3"_s;
    default:
      // Reached only by a status outside 1 to 5, so za6 doesn't displace a certification badge.
      return za6 >= 1 ? u"6"_s : QString();
  }
}

QString AiBadgeName(int status, int grade) {
  if (status == 1) return u"2doge"_s;
  if (status == 2) return grade > 109 ? u"4doge"_s : u"1doge"_s;
  // Any other status, 0 included, still has a picture, so an AI player is never without a badge as
  // others can be.
  return u"3doge"_s;
}

// Certification kinds in the order in which they are shown.
constexpr int kStatusByOrder[] = {0, 3, 5, 1, 4, 2};

struct Komi {
  int whole;
  const char* fraction;  // empty: none
};
Komi SplitKomi(double stones) {
  const int whole = static_cast<int>(stones);
  // Rounding absorbs the noise of binary fractions: 2.3 leaves a little under 0.3, but becomes 30
  // and so "1/4". From 31 to 69 it is "1/2" and from 70 on "3/4", so 3.75 splits into 3 and "3/4".
  const int hundredths = static_cast<int>(std::lround((stones - whole) * 100));
  if (hundredths <= 0 || hundredths >= 100) return {whole, ""};
  return {whole, hundredths <= 30 ? "1/4" : hundredths < 70 ? "1/2" : "3/4"};
}

}  // namespace

QString UIHelper::GetGradeString(int grade) {
  // Kyu numbers fall as the grade rises: -7 is 25级, 0 is 18级 and 17 is 1级. Then the dan numbers
  // rise, from 18 as 1段 to 35 as 18段, and professionals start at 100 with 初段. Grades between the
  // ranges end at "--".
  if (grade >= -7 && grade <= 17) return QString::number(18 - grade) + u"级"_s;
  if (grade >= 18 && grade <= 35) return GetCapitalNum(grade - 17) + u"段"_s;
  if (grade >= 100 && grade <= 117) return GetProCapitalNum(grade - 99) + u"段"_s;
  static constexpr CodeText kAiLevels[] = {{200, "初级"}, {201, "中级"}, {202, "高级"}};
  return Lookup(kAiLevels, grade, "--");
}

QString UIHelper::GetCapitalNum(int number) {
  return number >= 1 && number <= 18 ? QString::number(number) : QString();
}

QString UIHelper::GetProCapitalNum(int number) {
  // The first dan is written 初 and not 一. A number's place in the text is one less than the
  // number, so 3 takes the character at 2, 三.
  static const QString kNumbers = u"初二三四五六七八九"_s;
  return number >= 1 && number <= 9 ? kNumbers.mid(number - 1, 1) : QString();
}

// The kind of grade is lost: 17, 18 and 100 all give 1. A grade outside the ranges gives 18, and
// so do the negative ones that GetGradeString still names.
int UIHelper::GetGradeInt(int grade) {
  if (grade >= 0 && grade <= 17) return 18 - grade;
  if (grade >= 18 && grade <= 35) return grade - 17;
  return grade >= 100 && grade <= 117 ? grade - 99 : 18;
}

QString UIHelper::GetOccupationString(int kind) {
  static constexpr CodeText kKinds[] = {{0, "无认证"},   {1, "职业认证"}, {2, "世界冠军"},
                                        {3, "业余强豪"}, {4, "全国冠军"}, {5, "业余冠军"}};
  return Lookup(kKinds, kind, "--");
}

UIHelper::GradeConditon UIHelper::GetGradeConditon(int grade) {
  // Ranges include both ends, so 7 takes the row from 6 to 8. Grades in no row, such as 27, get
  // the default condition and a line in the log.
  static constexpr struct {
    int from, to;
    GradeConditon condition;
  } kConditions[] = {
      {0, 0, {10, 6, 8, 0, 0}},       {1, 1, {10, 6, 8, 0, 7}},       {2, 2, {10, 6, 8, 9, 7}},
      {3, 5, {12, 7, 10, 10, 8}},     {6, 8, {14, 8, 12, 12, 10}},    {9, 12, {16, 10, 14, 14, 11}},
      {13, 15, {18, 11, 15, 16, 12}}, {16, 19, {19, 12, 16, 17, 13}}, {20, 21, {20, 14, 18, 17, 13}},
      {22, 24, {20, 15, 20, 17, 13}}, {25, 25, {20, 15, 0, 17, 13}},  {26, 26, {20, 0, 0, 17, 13}},
      {108, 108, {20, 0, 0, 0, 15}},  {109, 117, {20, 0, 0, 0, 0}},
  };
  for (const auto& row : kConditions)
    if (grade >= row.from && grade <= row.to) return row.condition;
  Log::Info(u"GetGradeConditon error grade is: %1"_s.arg(grade));
  return {};
}

// Certification matters for grade 26 alone. That grade doesn't use its row in the table here: the
// fourth figure is 0, where the row has 17.
UIHelper::GradeConditon UIHelper::GetGradeConditon(int grade, int renzheng) {
  if (grade != 26) return GetGradeConditon(grade);
  Log::Info(renzheng >= 1 ? u"D9B"_s : u"D9C"_s);
  return {20, 0, 0, 0, renzheng >= 1 ? 15 : 13};  // a certified ninth dan needs more losses to fall
}

QString UIHelper::AddRound(QString record, int basicRound, QChar result) {
  if (record.size() < basicRound) return record + result;
  // Drops the oldest result and puts the new one at the end of the round; what lies beyond
  // basicRound stays behind it. basicRound must be at least 1, because mid takes a length of -1 as
  // "to the end".
  return record.mid(1, basicRound - 1) + result + record.mid(basicRound);
}

int UIHelper::GetUpDownNum(const QString& record, int basicRound, int maxLimit, QChar type) {
  const QString recent = record.right(basicRound);
  // 0 stands both for a grade without such a limit and for a limit already reached, so the caller
  // can't tell them apart.
  if (maxLimit == 0 || GetCharCount(recent, type) >= maxLimit) return 0;
  // Record "WLWL", round 4, limit 3 for W: "LWLW" still has two, "WLWW" has three, so the answer
  // is 2. After maxLimit additions the newest results are all of the type, so the bound suffices
  // while the limit is no larger than the round.
  return NeededResults(recent, basicRound, maxLimit, type, maxLimit + 1);
}

int UIHelper::GetUpDownTwoGrade(const QString& record, int basicRound, int gradeTwo, QChar type) {
  if (gradeTwo == 0) return 0;
  // Tries only as many results as still fit, so none is pushed out. With a round of 20 and 14
  // results, 10 of them wins, 14 wins need 4 more; 17 can't be reached in the 6 places left and
  // gives 0, as a full record does.
  return NeededResults(record, basicRound, gradeTwo, type, basicRound - static_cast<int>(record.size()));
}

QString UIHelper::GetHandicapString(int handicap) {
  if (handicap < 0) return u"--"_s;
  if (handicap < 2) return handicap == 0 ? u"分先"_s : u"让先"_s;
  return u"让%1子"_s.arg(handicap);
}

QString UIHelper::GetGameStatus(int round) {
  return round <= 50 ? u"布局"_s : round <= 150 ? u"中盘"_s : u"官子"_s;
}

QString UIHelper::GetGameType(int type) {
  static constexpr CodeText kTypes[] = {{1, "升降级"}, {2, "友谊赛"}, {4, "直播"}, {6, "大赛"}};
  return Lookup(kTypes, type, "");
}

QString UIHelper::GetRoomStatus(int status) {
  // The two lists number the states differently: 1 is 布局 here but 未开局 in the old one. The flag in
  // AppData picks the list, so a status must come from the matching source.
  static constexpr CodeText kNew[] = {{1, "布局"},   {2, "中盘"},   {3, "官子"},
                                      {4, "已结束"}, {5, "未开始"}, {6, "复盘"}};
  static constexpr CodeText kOld[] = {{1, "未开局"}, {2, "对局中"}, {3, "已结束"}, {4, "已结束"},
                                      {11, "布局"},  {12, "中盘"},  {13, "官子"},  {14, "复盘"}};
  return AppData::Inst().IsNewBroardCastUser ? Lookup(kNew, status, "--") : Lookup(kOld, status, "--");
}

QString UIHelper::GetCountryName(int country) {
  static constexpr CodeText kCountries[] = {{86, "中国"},      {82, "韩国"},      {81, "日本"},
                                            {83, "中国台北"},  {7, "俄罗斯"},     {1, "美国"},
                                            {852, "中国香港"}, {853, "中国澳门"}, {20000, "EGF"}};
  return Lookup(kCountries, country, "");
}

bool UIHelper::IsChina(int country) {
  return country == 86 || (country != 0 && IsHomeCountry(country));
}

bool UIHelper::UseNickName(int SelfCountry, int PlayerCountry) {
  return SelfCountry == PlayerCountry || IsHomeCountry(PlayerCountry);
}

QString UIHelper::GetNickOrUserName(int PlayerCountry, const QString& userName, const QString& nickName) {
  // An empty userName falls back to the nickname even for a player from elsewhere; an empty
  // nickname is returned as it is.
  const bool nick = UseNickName(OutsideFacts::Inst().selfCountry(), PlayerCountry) || userName.isEmpty();
  return nick ? nickName : userName;
}

// Counts UTF-16 units, not characters: "9路" is 3 wide, and a character outside the basic plane,
// stored as two units, counts 4.
int UIHelper::TrueLength(const QString& text) {
  int width = 0;
  for (const QChar unit : text) width += unit.unicode() > 0x7F ? 2 : 1;
  return width;
}

QString UIHelper::GetTruthString(QString text, int maxTrueLength, const QString& strPad) {
  if (maxTrueLength < 1) return {};
  if (TrueLength(text) <= maxTrueLength) return text;
  text.truncate(maxTrueLength);  // no unit is narrower than 1
  while (text.size() > 1 && TrueLength(text) > maxTrueLength) text.chop(1);
  // strPad comes on top of the width: "中文字" limited to 4 becomes "中文" plus strPad. At least one
  // unit is kept, so a limit of 1 gives "中" alone, too wide and without strPad.
  return TrueLength(text) > maxTrueLength ? text : text + strPad;
}

QString UIHelper::PadRightTrueLen(const QString& text, int maxTrueLength, QChar chrPad, bool blnCutTail) {
  return Pad(text, maxTrueLength, chrPad, blnCutTail, PadSide::Right);
}

QString UIHelper::PadLeftTrueLen(const QString& text, int maxTrueLength, QChar chrPad, bool blnCutTail) {
  return Pad(text, maxTrueLength, chrPad, blnCutTail, PadSide::Left);
}

QString UIHelper::FormatMoneyWithComma(qint64 money, bool withPlusSign) {
  QString digits = QString::number(Size(money));
  // Goes from the right, so the places still to come don't shift: 1234567 becomes "1234,567" and
  // then "1,234,567". Stopping at 0 avoids a leading comma, and the sign is added afterwards so
  // that it isn't counted as a digit.
  for (qsizetype place = digits.size() - 3; place > 0; place -= 3) digits.insert(place, ',');
  return Sign(money, withPlusSign) + digits;
}

QString UIHelper::FormatMoneyWithSuffix(qint64 money, bool withPlusSign) {
  const quint64 size = Size(money);
  const QString sign = Sign(money, withPlusSign);
  if (size <= 999999) return sign + QString::number(size);
  // The size of the smallest qint64 is one more than a qint64 can hold, so it is capped before
  // LongReserveDigits, which takes a signed count.
  const qint64 count = static_cast<qint64>(std::min<quint64>(size, std::numeric_limits<qint64>::max()));
  if (size <= 99999999) return sign + LongReserveDigits(count, 4, 1) + u"万"_s;
  // 1234567 took the branch above and became "123.4万"; 1234567890 gives "12.34亿" here. From
  // 100000000000 on one decimal is left, which keeps the text short.
  return sign + LongReserveDigits(count, 8, size <= 99999999999 ? 2 : 1) + u"亿"_s;
}

QString UIHelper::LongReserveDigits(qint64 count, int power, int reservedDigits) {
  qint64 unit = 1;
  for (int i = 0; i < power; ++i) unit *= 10;
  const QString whole = QString::number(count / unit);
  if (reservedDigits <= 0) return whole;
  // Cuts and doesn't round. Filling up to power digits keeps the zeros after the point: 1000500
  // with power 4 leaves 500, read as "0500", so one digit gives "100.0" and not "100.5".
  return whole + '.' +
         QString::number(std::abs(count % unit)).rightJustified(power, '0').left(reservedDigits);
}

// The steps are those of FormatMoneyWithSuffix, so colour and suffix change together for positive
// amounts. The sign isn't removed here: any negative amount gets the first colour.
QColor UIHelper::FormatMoneyColor(qint64 money) {
  return money <= 999999     ? QColor(13, 75, 42)
         : money <= 99999999 ? QColor(37, 106, 130)
                             : QColor(213, 105, 0);
}

QString UIHelper::GetChineseKomi(double stones) {
  return GetChineseKomiNoZi(stones) + LanguageManager::Inst().GetText("Gaming_Rule_Zi");
}

QString UIHelper::GetChineseKomiNoZi(double stones) {
  const Komi komi = SplitKomi(stones);
  // A whole part of 0 is left out before a fraction, so 0.5 reads "1/2" and 3.75 reads "3又3/4",
  // while 0 itself stays "0".
  return *komi.fraction ? GetNum(komi.whole) + QLatin1String(komi.fraction) : QString::number(komi.whole);
}

QString UIHelper::GetNum(int whole) {
  return whole == 0 ? QString() : QString::number(whole) + u"又"_s;
}

QString UIHelper::GetAttestationSprite(int status, int grade, int ai, int gender, int za6) {
  // For an AI player gender and za6 play no part.
  return ai > 0 ? AiBadgeName(status, grade) : BadgeName(status, gender, grade, za6);
}

QString UIHelper::AuthenticationSpriteName(int occupation, int gender, int grade_old, int za6) {
  return BadgeName(occupation, gender, grade_old, za6);
}

QString UIHelper::OrderedAuthenticationSpriteName(int order, int gender, int grade_old, int za6, bool isAi) {
  // Order 2 stands for status 5, for example. An order outside 1 to 5 becomes status 0, which
  // leaves the za6 badge or none, and for an AI player the general one.
  const int status = order >= 1 && order <= 5 ? kStatusByOrder[order] : 0;
  return GetAttestationSprite(status, grade_old, isAi ? 1 : 0, gender, za6);
}

int UIHelper::GetOrderAttType(int status) {
  // The way back through the same table: status 5 is found at place 2. An unknown status gives 0,
  // the same as status 0.
  const auto found = std::find(std::begin(kStatusByOrder), std::end(kStatusByOrder), status);
  return found == std::end(kStatusByOrder) ? 0 : static_cast<int>(found - std::begin(kStatusByOrder));
}

QString UIHelper::GetAttestationSP(int status, bool isAi) {
  // Takes neither gender nor grade, so these are fixed pictures, unlike the choice in BadgeName.
  static constexpr CodeText kPlayers[] = {
      {1, "P1"}, {2, "huangguan2"}, {3, "a"}, {4, "huangguan4"}, {5, "huangguan3"}};
  static constexpr CodeText kAis[] = {{1, "ai12"}, {2, "ai1"}, {3, "ai3"}, {4, "ai1"}, {5, "ai2"}};
  return isAi ? Lookup(kAis, status, "") : Lookup(kPlayers, status, "");
}

QString UIHelper::ChatFaceOldToNew(QString text) {
  if (!text.contains('/')) return text;
  for (const ChatFaces::Face& face : ChatFaces::All()) {
    // Without this a face with no picture would turn its code into an empty tag.
    if (face.Sprite().isEmpty()) continue;
    const QString tag = "<sprite=" + face.Sprite() + '>';
    // Codes are replaced in the table's order, so a code that begins with another has to stand
    // before it, or the shorter one would take its first part.
    text.replace(face.shortcut, tag);
    // Also takes the form with a quote after the slash: for "/wx" that is /"wx.
    text.replace("/\"" + face.shortcut.mid(1), tag);
  }
  return text;
}

QString UIHelper::ChatFaceNewToOld(QString text) {
  if (!text.contains('<')) return text;
  // When several codes share a picture, the first in the table comes back. The quoted form isn't
  // restored either: /"wx returns as "/wx".
  for (const ChatFaces::Face& face : ChatFaces::All())
    if (!face.Sprite().isEmpty()) text.replace("<sprite=" + face.Sprite() + '>', face.shortcut);
  return text;
}

QString UIHelper::GetSpriteFromList(const QString& name, const QStringList& sprites) {
  if (sprites.isEmpty()) Log::RLog(MT::LoadResources, u"图片集有误"_s, LogLevel::Error);
  // Compares the file name up to its first dot and ignores the folder, so "faces/a.png" matches
  // "a". The first match is returned with its whole path.
  for (const QString& sprite : sprites)
    if (sprite.section('/', -1).section('.', 0, 0) == name) return sprite;
  return {};
}

int UIHelper::GetByteArrayLenth(const QByteArray& bytes) {
  const qsizetype end = bytes.indexOf('\0');
  return static_cast<int>(end < 0 ? bytes.size() : end);
}

QByteArray UIHelper::FliterInvalidString(const QByteArray& bytes, int len) {
  // This is also the length of the result; a len above 0 counts even past a NUL or beyond the end
  // of bytes.
  const int size = len > 0 ? len : GetByteArrayLenth(bytes);
  const int end = std::min<int>(size, bytes.size());
  QByteArray filtered;
  for (int i = 0; i < end;) {
    const uchar byte = bytes[i];
    // The lead byte alone decides how far to jump: a sequence of four bytes becomes one space,
    // while two- and three-byte ones, Chinese included, pass unchanged byte by byte.
    const int skip = byte >= 0xFC ? 6 : byte >= 0xF8 ? 5 : byte >= 0xF0 ? 4 : 1;  // long UTF-8 sequences
    // Only the s is replaced, so "a%sb" becomes "a% b" and keeps its length.
    const bool format = byte == 's' && i > 0 && bytes[i - 1] == '%';
    filtered += skip > 1 || format ? ' ' : bytes[i];
    i += skip;
  }
  // Skipped sequences shorten the text, so NULs fill it up to size: "ab" and a four-byte sequence
  // give three bytes and three NULs.
  return filtered.leftJustified(size, '\0');
}

// The text holds a backslash and an n as two characters; each such pair becomes one real line
// break.
QString UIHelper::TranlateStringEnter(const QString& text) {
  return QString(text).replace(u"\\n"_s, u"\n"_s);
}

// Unwanted characters are dropped and not replaced, so "a/b:c" and "abc" give the same name, and a
// text made only of them gives an empty one. The dot goes too, so add a file's extension
// afterwards.
QString UIHelper::ReFileName(const QString& text) {
  static const QString kForbidden = u" []^-_*×―()（）$%~!#@…&￥—+=<>《》！?？:：`·、。，；,.;\"‘’“”/\\|"_s;
  QString name;
  for (const QChar unit : text.trimmed())
    if (unit.unicode() >= 32 && !kForbidden.contains(unit)) name += unit;
  return name;
}
