#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/sdk_record.h"

namespace TARN {

// What every result of the unified account layer begins with. ToString is for log lines; a record's secrets
// stay out.
struct TARNRecord : SdkRecord {
  virtual QString ToString() const;

 protected:
  QString Lines() const;  // the record's own properties
};

struct TARNBaseResult : TARNRecord {
  int MethodId = 0;  // a TARNMethodID
  int RetCode = 0;   // a TARNErrorCode
  QString RetMsg;
  int ThirdCode = 0;
  QString ThirdMsg, ExtraJson;
  SDK_RECORD(TARNBaseResult, TARNRecord, PROP(MethodId, "methodId"), PROP(RetCode, "retCode"),
             PROP(RetMsg, "retMsg"), PROP(ThirdCode, "thirdCode"), PROP(ThirdMsg, "thirdMsg"),
             PROP(ExtraJson, "extraJson"))

  QString ToString() const override;

 protected:
  virtual QString BaseEnd() const { return u",\n"_s; }
};

}  // namespace TARN
