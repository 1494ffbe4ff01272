/*
 * Asks the server what recording by camera costs, pays for a use and reports a recording. The
 * commands only send; the answers come later through Process, which picks a handler by message id.
 * A price or a paid use is then fired as a message for the rest of the program, while a failed or
 * unreadable reply fires neither.
 */
#include "records/keeping/video_smart_record_chess.h"

#include "engine/gaps.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "live/broadcast/live_info_mgr.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/constcfg.pb.h"
#include "players/profile/profile_service.h"
#include "records/messages/videosmartrecordchesssvr.pb.h"
#include "state/user_info_data.h"
#include "ui/tips/failure.h"

namespace vsrc = VideoSmartRecordChessSvr;

namespace {

// Self must be set before a command is sent, since each of them takes the sender's uid from here.
const User& Recorder() {
  return *UserInfoData::Inst().Self;
}

// Takes any request that has a uid and fills it in, so the commands set just their own fields.
// That is why the request comes by non-const reference.
template <class Request>
void SendNewFgwMessage(int messageId, Request& request) {
  request.set_uid(Recorder().uid);
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_VIDEO_SMART_RECORD_CHESS_SVR);
}

void OnVideoCharged(int result, const QByteArray& body) {
  Log::Info(u"申请使用并扣金币"_s);
  UIManager& ui = UIManager::Inst();
  // Hidden before any check, so that no way out of this function leaves the ring turning.
  ui.HideLoadRing();
  // A use that was paid for and led to no room isn't paid again.
  if (result == FgwNetEvents::OverTime) return ui.ShowCommonTipSmall(u"没有收到回复，请再试一次"_s);
  // Comes after the timeout, which is also a non-zero result but has its own text. The body is
  // decoded only once the request itself has succeeded, and it can still bring an error code of
  // its own.
  if (result != 0) return ui.ShowCommonTipSmall(u"请求失败！%1"_s.arg(result));
  const auto reply = NetMessage::DecodeProto<vsrc::UseVideoFeatureResponse>(body);
  if (!reply) return;
  if (reply->error_code() != 0)
    return ui.ShowCommonTipSmall(u"金币不足，请补充金币后再试。%1"_s.arg(reply->error_code()));
  ProfileService::Inst().RequestUpdateSelfInfo();  // the coins that are left
  Msgs::Inst().Fire(VideoSmartRecordChessNetEvent::VSRC_REQUEST_USE_VIDEO_FEATURE);
}

void OnVideoPrice(const QByteArray& body) {
  const auto reply = NetMessage::DecodeProto<vsrc::AskVideoNeedMoneyResponse>(body);
  if (!reply) return;
  Log::Info(u"确认付费回调%1_%2"_s.arg(reply->uid()).arg(reply->need_money()));
  // Sent as qint64, the type of kWhiteListed and kFirstUse: a listener has to expect -1 or 0 here
  // in place of a price.
  Msgs::Inst().Fire(VideoSmartRecordChessNetEvent::VSRC_REQUEST_ASK_ISNEED_USE_MONEY,
                    MakeArgs(qint64(reply->need_money())));
}

}  // namespace

void VideoSmartRecordChessCommand::AskVideoNeedMoneyRequest() {
  Log::Info(u"请求视频记谱费用%1"_s.arg(Recorder().uid));
  vsrc::AskVideoNeedMoneyRequest request;
  request.set_grade(Recorder().grade_old);
  SendNewFgwMessage(vsrc::VSRC_REQUEST_ASK_ISNEED_USE_MONEY, request);
}

void VideoSmartRecordChessCommand::UseVideoFeatureRequest() {
  Log::Info(u"请求开启视频记谱界面并扣费%1"_s.arg(Recorder().uid));
  vsrc::UseVideoFeatureRequest request;
  request.set_macaddress("");
  request.set_clienttype(User::clientType());
  SendNewFgwMessage(vsrc::VSRC_REQUEST_USE_VIDEO_FEATURE, request);
}

void VideoSmartRecordChessCommand::UpReportVSRCSituationRequest() {
  vsrc::UpReportVSRCSituationRequest request;
  request.set_type(User::clientType());
  // These three are fixed, so the report fits only a paid recording of a live game, and PCRoomID
  // must already hold that game's room.
  request.set_is_video(1);
  request.set_is_live(1);
  request.set_is_pay(1);
  request.set_chessid(LiveInfo::PCRoomID);
  SendNewFgwMessage(vsrc::VSRC_REPORT_VIDEO_RECORD_SITUATION, request);
}

void VideoSmartRecordChessNetEvent::Process(int result, int messageId, const QByteArray& body) {
  const QString name = QString::fromStdString(vsrc::VsrcsvrMessageID_Name(messageId));
  Log::Info(
      u"VideoSmartRecordChessNetEvent Process msgID: %1 proto: %2 result : %3"_s.arg(messageId).arg(name).arg(
          result));
  // There is no return here, so an unknown message is logged and then goes on to NoHandler.
  if (messageId == vsrc::VSRC_UNKNOWN) Log::Error(u"未知错误"_s);
  // Passed on whatever the result, because OnVideoCharged has to hide the ring and word the
  // failures itself. A failed price request goes to TellFailure instead.
  if (messageId == vsrc::VSRC_REQUEST_USE_VIDEO_FEATURE) return OnVideoCharged(result, body);
  // An answer to UpReportVSRCSituationRequest under its own message id would end here too, as only
  // price and payment have handlers.
  if (messageId != vsrc::VSRC_REQUEST_ASK_ISNEED_USE_MONEY)
    return gaps::NoHandler(u"message %1"_s.arg(messageId));
  result == 0 ? OnVideoPrice(body) : TellFailure();
}
