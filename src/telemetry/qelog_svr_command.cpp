#include "telemetry/qelog_svr_command.h"

#include "engine/literals.h"
#include "foundation/log.h"

void QelogSvrCommand::ReportSnsFlowParams(int type, int subType, const QString& reserve1,
                                          const QString& reserve2, const QString& reserve3) {
  Log::Info(
      u"SnsFlow type: %1 sub type: %2 %3 %4 %5"_s.arg(type).arg(subType).arg(reserve1, reserve2, reserve3));
}
