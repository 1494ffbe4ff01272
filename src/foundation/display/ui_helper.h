#pragma once

#include <QByteArray>
#include <QColor>
#include <QString>
#include <QStringList>

#include <optional>

#include "engine/literals.h"

// How the service's codes, amounts and names become what a player sees.
class UIHelper {
 public:
  // A grade's promotion and demotion rule: of the last `basic` rated games so many must be won or lost.
  struct GradeConditon {
    int basic = 0, up2 = 0, up1 = 0, down1 = 0, down2 = 0;
    bool operator==(const GradeConditon&) const = default;
  };
  enum class GameType {
    GT_UNKNOWN,
    GT_PROMOTION,
    GT_FRIENDLY,
    GT_MATCH,
    GT_LIVE,
    GT_EXPLAIN,
    GT_TOURNAMENT,
    GT_AUTOMATCH
  };

  // Grades and results. A grade code: -7..17 kyu, 18..35 dan, 100..117 professional, 200..202 AI levels.
  static QString GetGradeString(int grade);
  static QString GetGradeString(std::optional<int> grade) { return GetGradeString(grade.value_or(kNoGrade)); }
  static QString GetCapitalNum(int number);
  static QString GetProCapitalNum(int number);
  static int GetGradeInt(int grade);  // the number shown beside 级 or 段
  static QString GetOccupationString(int kind);
  static GradeConditon GetGradeConditon(int grade);
  static GradeConditon GetGradeConditon(int grade, int renzheng);
  static int GetRecentWin(const QString& record) { return GetCharCount(record, '+'); }
  static int GetRecentLost(const QString& record) { return GetCharCount(record, '-'); }
  static QString AddRound(QString record, int basicRound, QChar result);
  static int GetCharCount(const QString& record, QChar result) {
    return static_cast<int>(record.count(result));
  }
  // How many more results of the type are needed; 0 when none are or it can't be reached.
  static int GetUpDownNum(const QString& record, int basicRound, int maxLimit, QChar type);
  static int GetUpDownTwoGrade(const QString& record, int basicRound, int gradeTwo, QChar type);

  // Games and rooms
  static QString GetHandicapString(int handicap);
  static QString GetGameStatus(int round);
  static QString GetGameType(int type);
  static QString GetRoomStatus(int status);
  static QString GetCountryName(int country);
  static bool IsChina(int country);

  // Names. The display width counts 2 for each UTF-16 unit above U+007F, else 1.
  static bool UseNickName(int SelfCountry, int PlayerCountry);
  static QString GetNickOrUserName(int PlayerCountry, const QString& userName, const QString& nickName);
  static int TrueLength(const QString& text);
  static QString GetTruthString(QString text, int maxTrueLength, const QString& strPad);
  static QString GetNickName(const QString& text, int length) {
    return GetTruthString(text, length, u"..."_s);
  }
  static QString PadRightTrueLen(const QString& text, int maxTrueLength, QChar chrPad, bool blnCutTail);
  static QString PadLeftTrueLen(const QString& text, int maxTrueLength, QChar chrPad, bool blnCutTail);

  // Money
  static QString FormatMoneyWithComma(qint64 money, bool withPlusSign);
  static QString FormatMoneyWithSuffix(qint64 money, bool withPlusSign);
  static QString LongReserveDigits(qint64 count, int power, int reservedDigits);  // cut, never rounded
  static QColor FormatMoneyColor(qint64 money);

  // Komi, in hundredths of a stone or in stones
  static QString GetChineseKomi(int komi) { return GetChineseKomi(komi / 100.0); }
  static QString GetChineseKomi(double stones);
  static QString GetChineseKomiNoZi(double stones);
  static QString GetNum(int whole);

  // Names of the badge pictures
  static QString GetAttestationSprite(int status, int grade, int ai, int gender, int za6);
  static QString AuthenticationSpriteName(int occupation, int gender, int grade_old, int za6);
  static QString OrderedAuthenticationSpriteName(int order, int gender, int grade_old, int za6, bool isAi);
  static int GetOrderAttType(int status);
  static QString GetAttestationSP(int status, bool isAi);

  // Chat faces: short codes such as "/wx" on the wire, sprite tags on the screen
  static QString ChatFaceOldToNew(QString text);
  static QString ChatFaceNewToOld(QString text);

  // A sprite list holds pictures such as "Shop/coin"; a sprite's name is the part after the folder.
  static QString GetSpriteFromList(const QString& name, const QStringList& sprites);  // empty when none
  template <class Image>
  static void SetImageSpriteFromList(Image* image, const QString& name, const QStringList& sprites,
                                     bool hideIsNull) {
    const QString sprite = GetSpriteFromList(name, sprites);
    image->SetVisible(!hideIsNull || !sprite.isEmpty());
    if (image->Visible()) image->SetSprite(sprite);
  }

  // Byte buffers and file names
  static int GetByteArrayLenth(const QByteArray& bytes);  // up to the first zero
  static QByteArray FliterInvalidString(const QByteArray& bytes, int len = 0);
  static QString TranlateStringEnter(const QString& text);
  static QString ReFileName(const QString& text);

 private:
  static constexpr int kNoGrade = -100;
};
