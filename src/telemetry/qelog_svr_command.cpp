#include "telemetry/qelog_svr_command.h"

#include "foundation/log.h"

void QelogSvrCommand::ReportSnsFlowParams(int type, int subType, const QString& reserve1,
                                          const QString& reserve2, const QString& reserve3) {
  Log::Info(QStringLiteral("SnsFlow type: %1 sub type: %2 %3 %4 %5")
                .arg(type)
                .arg(subType)
                .arg(reserve1, reserve2, reserve3));
}
