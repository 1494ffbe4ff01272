/*
 * Ties the keys of the adapter's dispatcher to what is done about them, in two layers set up by
 * GlobalRoot::Init. MapBindings binds commands to request keys and relays notices and view events,
 * payload unchanged, to the keys where they are handled. Mediate then carries results to
 * GlobalView, to the message system or to a dialog. A report from GlobalView, for example, goes
 * from ReportingReq to ReportingReqCmd, and the command bound there hands a record to the adapter.
 * Payloads travel as QVariant, so sender and receiver have to agree on the exact type.
 */
#include "app/global_context.h"

#include <QNetworkInterface>

#include "app/global_events.h"
#include "app/global_view.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "game/invitations/invite_relay.h"
#include "http/cgi/cgi_maker.h"
#include "login/login_context.h"
#include "login/update/version_control_mgr.h"
#include "net/native/nexa_service.h"
#include "players/profile/profile_service.h"
#include "ui/tips/message_box.h"

namespace {

using Command = GlobalCommandEvent;
using Notice = NEXAMessageEvnet;
using NEXAMessage::VantaToNEXA;

// GlobalView dispatches on this same object, which is how its events reach the bindings below.
Dispatcher& Context() {
  return *NEXAService::Inst().dispatcher;
}

// Decodes the adapter's record into a NotifyCallPlayer. Mediate passes the result to
// GlobalView::NotifyCallPlayerRsp, where the type decides whether the text is shown at once, so
// both fields have to survive the conversion.
void NotifyCallPlayerCommand(const QVariant& data) {
  const auto record = data.value<NativeRecord>();
  const NotifyCallPlayer call{static_cast<qint16>(record.Int("type")),
                              QString::fromUtf8(record.Bytes("notifyMsg"))};
  Log::Info(u"NotifyCallPlayerCommand%1"_s.arg(call.type));
  Log::Info(u"NotifyCallPlayerCommand msg"_s + call.notifyMsg);
  Context().Dispatch(Command::NotifyCallPlayerRsp, QVariant::fromValue(call));
}

void NotifyInviteFriendRspCommand(const QVariant& notice) {
  Log::Info(u"OnNotifyTransToClientMsg cmd"_s);
  Context().Dispatch(Command::NotifyTransToClientMsg, notice);
}

void GetPersonInfoCommand(const QVariant&) {
  ProfileService::Inst().RequestUpdateSelfInfo();
}

void UnLockToReLoginMainsvrReqCommand(const QVariant& boardSize) {
  // The board size is optional: GlobalView sends this request without data after a locked room,
  // and the size chosen before then stays as it is.
  if (boardSize.isValid()) AppData::Inst().m_SelectBoardSize = boardSize.toInt();
  NEXAService::Inst().SendCommand(VantaToNEXA::UnLockToReLoginMainsvr);
}

void FetchPCPlayerInfoReqCommand(const QVariant& data) {
  constexpr qint64 kLastDesktopPlayer = 1'000'000'000;
  const auto person = data.value<PCPersonReq>();
  // The limit itself is still included; for a greater number no request is made and no reply is
  // dispatched from here.
  if (person.uin <= kLastDesktopPlayer)
    CGIMaker::WWWFetchPCPlayerInfo(person.uin, person.name, person.ClientType);
}

void ReportingDataReqCommand(const QVariant& data) {
  const auto report = data.value<RsportingData>();
  Log::Info(u"RsportingData is SnsType%1SnsSubType%2"_s.arg(report.SnsType).arg(report.SnsSubType));
  // A count of zero or less is logged but not sent.
  if (report.RsportCount < 1) return;
  NEXAService::Inst().OnNEXAMessage(
      CGIMaker::ReportingDataMake(report.SnsType, report.SnsSubType, report.RsportCount));
}

// Packs a report into the adapter's record, whose text is held to 128 bytes of UTF-8.
// GlobalView::ReportMonitor gets here through ReportMsg and ReportMsgCmg.
void ReportMsgCommand(const QVariant& data) {
  constexpr int kRoom = 128;
  const auto report = data.value<ReportMsgReq>();
  QByteArray text = report.strMsg.toUtf8();
  // The cut moves back while the first byte left out continues a character. With 43 characters of
  // three bytes, 129 bytes in all, end starts at 128, steps over the continuation bytes 128 and
  // 127 and stops at 126, the lead byte of the last character: 42 whole characters remain. A text
  // that fits is not touched, as end equals its size.
  int end = std::min<int>(text.size(), kRoom);
  while (end < text.size() && (text[end] & 0xC0) == 0x80) --end;  // not within a character
  NativeRecord record(NEXAMessage::U2T_ReportMsg);
  // nTransLen and the bytes in szTransBuff both come from end; they have to change together, or
  // the length would no longer match the text.
  record.Set("cmdId", static_cast<int>(VantaToNEXA::CS_NEXA_REPORTMSG))
      .Set("state", report.nState)
      .Set("eventType", report.nEventType)
      .Set("eventID", report.nEventId)
      .Set("nRetCode", report.nRetCode)
      .Set("nTransLen", end)
      .SetBytes("szTransBuff", text.left(end));
  NEXAService::Inst().OnNEXAMessage(record);
}

void RegisterPlayerInfo(const QVariant& data) {
  const auto who = data.value<RegisterPlayerInfoStruct>();
  CGIMaker::RegisterPlayerInfo(who.openid, who.accessToken, who.accounttype, who.clicenttype, who.name,
                               who.faceid, who.uin, who.gameuin);
}

}  // namespace

void InitHallCommand() {
  Context().Dispatch(HallCommandEvent::MailNumReq);
}

QString UpLoadLogToSvrCommond::GetIP() {
  const auto addresses = QNetworkInterface::allAddresses();
  // last() must not be called on an empty list, so a machine without addresses gives an empty
  // string.
  return addresses.isEmpty() ? QString() : addresses.last().toString();
}

void GlobalRoot::Init() {
  MapBindings();
  Mediate();
}

void GlobalRoot::MapBindings() {
  // Commands are plain function pointers; a lambda can be bound here only if it captures nothing.
  // The root is passed along as the owner of the binding.
  const auto bind = [this](auto key, void (*command)(const QVariant&)) { Context().Add(key, this, command); };
  bind(Notice::OnNotifyCallPlayer, NotifyCallPlayerCommand);
  bind(Notice::OnNEXANotifyTransToClientMsg, NotifyInviteFriendRspCommand);
  // This command takes the struct and not a QVariant, so the payload is unpacked first.
  bind(Command::MsgTransToClientReq,
       [](const QVariant& data) { InviteFriendplayRequestCommand(data.value<V2NMsgTransToClient>()); });
  bind(Notice::GetPersonInfo, GetPersonInfoCommand);
  bind(Notice::DownloadCfgIni, LoginContext::DownloadCfgIniCommand);
  bind(Command::UnLockToReLoginMainsvrReqCmd, UnLockToReLoginMainsvrReqCommand);
  bind(Command::FetchPCPlayerInfoReqCmd, FetchPCPlayerInfoReqCommand);
  bind(Command::ReportingReqCmd, ReportingDataReqCommand);
  bind(Command::ReportMsgCmg, ReportMsgCommand);
  bind(RegisterCommandEvent::RegisterPlayerInfoReq, RegisterPlayerInfo);

  // Passes a payload on under another key. The target and the log line are captured by value,
  // since the handler outlives this call; for the log line that means only the pointer, so it has
  // to be a string literal. A relay must not lead back to its own key, directly or through others,
  // or it would dispatch without end.
  const auto relay = [this](auto from, auto to, const char* logLine = nullptr) {
    Context().Add(from, this, [to, logLine](const QVariant& data) {
      if (logLine) Log::Info(QString::fromLatin1(logLine));
      Context().Dispatch(to, data);
    });
  };
  relay(NEXAMessage::NEXAToVanta::SC_Notify_Broadcast_KickOut, Command::Kickout);
  relay(Notice::OnNEXARoomLocked, GameCommandEvent::RoomLockedRsp);
  relay(Notice::OnNEXACheckUserInfo, Command::CheckUserInfoRsp);
  relay(Notice::OnCGIRegisterPlayerInfo, RegisterCommandEvent::RegisterPlayerInfoRsq);
  relay(Notice::OnCGICheckRegisterName, RegisterCommandEvent::CheckRegisterNameRsp);
  relay(Notice::OnCGICheckAutoRegisterName, RegisterCommandEvent::CheckAutoRegisterNameRsp);
  // From here on the events raised by views are turned into command keys. A new request needs both
  // a relay here and something added for the command key, or it ends unheard.
  relay(GlobalViewEvent::FetchLiveChessReq, Command::FetchLiveChessReq);
  relay(GlobalViewEvent::MsgTransToClientReq, Command::MsgTransToClientReq);
  relay(GlobalViewEvent::UnLockToReLoginMainsvrReq, Command::UnLockToReLoginMainsvrReqCmd);
  relay(GlobalViewEvent::FetchPlayerChessReqViewEvent, Command::FetchPlayerChessReqCmd);
  relay(GlobalViewEvent::FetchPCPlayerInfoReqViewEvent, Command::FetchPCPlayerInfoReqCmd);
  relay(GlobalViewEvent::ReportingReq, Command::ReportingReqCmd);
  relay(GlobalViewEvent::ReportMsg, Command::ReportMsgCmg);
  relay(GlobalViewEvent::LoginPlatformCmdReq, Command::GlobalPlatformCmd);
  relay(Command::UploadLogToSvr, Command::UploadLogToSvrCmd);
  relay(RegisterViewEvent::RegisterPlayerInfoViewEvent, RegisterCommandEvent::RegisterPlayerInfoReq,
        "OnRegisterPlayerInfoReqCmd");
  relay(RegisterViewEvent::CheckRegisterName, RegisterCommandEvent::CheckRegisterNameReq,
        "OnCheckRegisterNameReqCmd");
  relay(RegisterViewEvent::CheckAutoRegisterName, RegisterCommandEvent::CheckAutoRegisterNameReq,
        "OnCheckRegisterNameReqCmd");
}

void GlobalRoot::Mediate() {
  // Data is deduced from the handler's signature, and value<Data>() gives a default-made object
  // when the payload holds a type that can't be converted, so a mismatch shows up as empty fields
  // and not as an error. The view is looked up when a notice arrives, not now, because
  // GlobalView::Init is itself what calls GlobalRoot::Inst().
  const auto show = [this]<class Data>(auto key, void (GlobalView::*handler)(const Data&)) {
    Context().Add(key, this,
                  [handler](const QVariant& data) { (GlobalView::Inst().*handler)(data.value<Data>()); });
  };
  show(Notice::OnClientExe, &GlobalView::OnClientExe);
  show(Notice::OnNEXAPunish, &GlobalView::OnNEXAPunish);
  show(Command::NotifyCallPlayerRsp, &GlobalView::NotifyCallPlayerRsp);
  show(Command::Kickout, &GlobalView::OnKickout);
  show(Command::RoomLockedRsp, &GlobalView::OnRoomLockedRspEvent);
  show(Command::OperateFriendRsp, &GlobalView::OnOperateFriendRsp);
  show(Command::EnterRoomFail, &GlobalView::EnterRoomFail);
  show(Command::LeaveRoomRsp, &GlobalView::ChildGuide);

  // Replies about registration leave the dispatcher here and go on as messages, with the reply as
  // their one argument.
  const auto announce = [this](RegisterCommandEvent key, eEventType event) {
    Context().Add(key, this, [event](const QVariant& reply) { Msgs::Inst().Fire(event, {reply}); });
  };
  announce(RegisterCommandEvent::RegisterPlayerInfoRsq, eEventType::MsgCGIRegisterPlayerInfo);
  announce(RegisterCommandEvent::CheckRegisterNameRsp, eEventType::OnCheckRegisterNameRsp);
  announce(RegisterCommandEvent::CheckAutoRegisterNameRsp, eEventType::OnCheckAutoRegisterNameRsp);

  // The login and the hall can both find a new version; the two keys open the same dialog.
  const auto offerUpdate = [](const QVariant&) { VersionControlMgr::Inst().ShowVersionUpdateDialog(); };
  Context().Add(LoginCommandEvent::VersionUpdateCmd, this, offerUpdate);
  Context().Add(HallCommandEvent::VersioncCanUpdateRsp, this, offerUpdate);
  Context().Add(Command::JoinRoomViewEvent, this,
                [](const QVariant& result) { GlobalView::OnJoinRoomViewEvent(result.toInt()); });
  Context().Add(Command::OnLoadRecordSceneCmd, this, [](const QVariant&) { MessageBox::DestroyRing(); });
  Context().Add(NEXADuty::PlayerStatus, this, [](const QVariant& status) {
    GlobalView::Inst().SetPlayerStatus(static_cast<PLAYER_STATUS>(status.toInt()));
  });
  // The order in the list counts: the open ID first, the access token second. value() gives an
  // empty string for an entry that isn't there, so a short list does no harm.
  Context().Add(NEXADuty::EncryptedTokens, this, [](const QVariant& tokens) {
    GlobalView::Inst().SetOpenIDRSA(tokens.toStringList().value(0));
    GlobalView::Inst().SetAccessTokenRSA(tokens.toStringList().value(1));
  });
}
