/*
 * Sends one text by two ways, both through NEXAService: first as a support record built by
 * CGIMaker, then as a request message to the adapter. The size check comes before either, so a
 * refused text is neither logged nor sent. The support record may carry a shortened text, while
 * the adapter gets it whole.
 */
#include "hall/settings/feedback.h"

#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "http/cgi/cgi_maker.h"
#include "net/native/nexa_service.h"
#include "platform/device.h"
#include "state/user_info_data.h"

bool Feedback::SendFeedback(const QString& text) {
  constexpr int kForum = 1153;
  // The limit counts UTF-8 bytes, not characters: at three bytes for a common Chinese character,
  // 341 of them (1023 bytes) pass and 342 (1026) don't.
  if (text.toUtf8().size() > kMostBytes) return false;
  Log::Info(u"反馈文本="_s + text);
  SendApiroSupport(text);
  NEXAService::Inst().OnNEXAMessage(
      NativeRecord(NEXAMessage::U2TMsgSendFeedBackReq)
          .Set("cmdId", static_cast<int>(NEXAMessage::VantaToNEXA::SendFeedBack))
          .Set("nFid", kForum)
          .SetBytes("szContent", text.toUtf8())
          .SetText("szInfo", u"Android_"_s + Device::Version()));
  return true;
}

void Feedback::SendApiroSupport(const QString& text) {
  const LoginInfo& account = Session::Inst().info;
  const User& self = *UserInfoData::Inst().Self;
  ApiroSupport report;
  report.createTime = Clock::Inst().NowSeconds();
  report.t = QString::number(report.createTime);
  report.uin = QString::number(self.gameuin);
  report.commentId = report.uin + report.t;
  report.author = self.nickName;
  report.title = u"MIVO"_s;
  report.content = text;
  report.GameVersion = Device::Version();
  report.APNTypeStr = AppData::Inst().IsViaLocalAreaNetwork() ? u"Wifi"_s : u"Cell"_s;
  // An index outside the list gives the fallback: 0 is the first name, 1 the second, and 2 or -1
  // give PC.
  report.Platform = QStringList{u"IOS"_s, u"Andriod"_s}.value(account.ClientType, u"PC"_s);
  report.LandType = QStringList{u"Parlo"_s, u"Lumio"_s, u"Parlo"_s}.value(account.AccountType, u"Guest"_s);

  // Quotes and line breaks grow in JSON. A record that is filled to its last byte was cut, and can't be read.
  NativeRecord record = CGIMaker::apiroSupport(report);
  // Each round drops one character from the end and builds the record anew, until its last byte is
  // a zero or no text is left. A character stored as a surrogate pair loses both halves at once,
  // since half a pair can't be encoded.
  while (!record.Bytes("pData").endsWith('\0') && !report.content.isEmpty()) {
    report.content.chop(report.content.back().isLowSurrogate() ? 2 : 1);
    record = CGIMaker::apiroSupport(report);
  }
  NEXAService::Inst().OnNEXAMessage(record);
}
