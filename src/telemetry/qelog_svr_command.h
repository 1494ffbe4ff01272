#pragma once

#include <QByteArray>
#include <QString>

// Tells the operations log what the player does, one record an action. A record that is lost stays lost.
class QelogSvrCommand {
 public:
  enum USER_EPORTED {
    EPORTED_USER_PERSPNAL_CLICK = 10,
    EPORTED_USER_SETTING_CLICK = 20,
    EPORTED_SETTING_SOUND = 21,
    EPORTED_NUMBER_HAND_CLICK = 22,
    EPORTED_OPERATIO_SWITH = 23,
    EPORTED_TREND_CLICK = 30,
    EPORTED_COUNTER_CLICK = 31,
    EPORTED_GIVEUP_CLICK = 32,
    EPORTED_CHESSBOOKLIST_CLICK = 60,
    EPORTED_LIVE_CLICK = 61,
    EPORTED_CHESSBOOK_CLICK = 62,
    EPORTED_LIVETRY_CLICK = 63,
    EPORTED_SHAREORTREND = 89,  // also the result of reading a board from a photograph
    EPORTED_PASSTHROUGH = 122,
    EPORTED_LADRANDOM = 124,
    EPORTED_LADBANK = 125,
    EPORTED_IMMERSE_ENTER = 126,
    EPORTED_AIJUDGERESULT = 140,
    Paizhaoshuzi = 2100,
  };

  // A record has only the free texts that are given.
  static void ReportSnsFlowParams(int type, int subType);
  static void ReportSnsFlowParams(int type, int subType, const QString& reserve1);
  static void ReportSnsFlowParams(int type, int subType, const QString& reserve1, const QString& reserve2);
  static void ReportSnsFlowParams(int type, int subType, const QString& reserve1, const QString& reserve2,
                                  const QString& reserve3);
};

// The answers of the operations log, which are only noted.
struct QelogSvr {
  static void Process(int result, int messageId, const QByteArray& body);
};
