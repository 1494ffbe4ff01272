#pragma once

#include <QString>

// Takes the records of what the player does. They go to the log.
class QelogSvrCommand {
 public:
  enum USER_EPORTED {
    EPORTED_PASSTHROUGH = 122,
    EPORTED_LADRANDOM = 124,
    EPORTED_LADBANK = 125,
    EPORTED_IMMERSE_ENTER = 126
  };
  static void ReportSnsFlowParams(int type, int subType, const QString& reserve1 = {},
                                  const QString& reserve2 = {}, const QString& reserve3 = {});
};
