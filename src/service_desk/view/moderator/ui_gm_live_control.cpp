/*
 * Polls the server for one room's log, turns its entries into chat lines, and passes a moderator's
 * choice of winner on to the server. A request asks for entries from _Startindex on, and its
 * answer moves that index forward, so the next request continues where the last one ended.
 * answerDue_ ties the two together: it holds a time while a request is out and zero otherwise.
 */
#include "service_desk/view/moderator/ui_gm_live_control.h"

#include "chat/room/chat_info.h"
#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "live/broadcast/live_events.h"
#include "service_desk/moderator/gm_commands.h"
#include "ui/ui_manager.h"

void UIGMLiveControl::RegEventsOnInitAfter() {
  LiveControllerBase::RegEventsOnInitAfter();
  if (const QString room = CommonTool::GetRoomKeyString(_roomKey); std::exchange(loggedRoom_, room) != room) {
    _Startindex = 0;  // the tab has been called into another game
    answerDue_ = 0;
    _needChat = true;
    _chatInit = false;
  }
  Msgs::Inst().Reg(GMChatUICtrlMsgID::ReceiveSystemLog + CommonTool::GetRoomKeyString(_roomKey), this,
                   &UIGMLiveControl::ReceiveSystemLog);
  Msgs::Inst().Reg(RoomEvent(eEventType::OnGMJudgeWinner, _roomKey), this, &UIGMLiveControl::SendJudge);
}

void UIGMLiveControl::StartSetPiece(const proto::game::StartSetPieceNotify& notify) {
  LiveControllerBase::StartSetPiece(notify);
  if (!std::exchange(_chatInit, true)) AddLogLine(u"当前房间号："_s + CommonTool::GetRoomKeyString(_roomKey));
  GetRoomLog();
}

void UIGMLiveControl::LateUpdate() {
  LiveControllerBase::LateUpdate();
  if (_chatInit && FrameLoop::Inst().FrameCount() % Timestep == 0) GetRoomLog();
}

void UIGMLiveControl::GetRoomLog() {
  const double now = FrameLoop::Inst().Time();
  // While a request is out, later ticks are turned away here. Once kRoomLogTimeOut has passed
  // without an answer, the next tick asks again from the same index, so no entries are skipped.
  if (now < answerDue_) return;
  answerDue_ = now + PCGMCommand::kRoomLogTimeOut;
  PCGMCommand::Inst().GetRoomLog(_roomKey, 512, _Startindex);
}

void UIGMLiveControl::ReceiveSystemLog(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::gm::GmGetRoomLogResponse>>(args, 0);
  if (CommonTool::GetRoomKeyString(reply->room_key()) != loggedRoom_) return;
  if (std::exchange(answerDue_, 0) == 0) return;  // a second answer to the same question
  // Chat entries that are left out below count too: with an index of 40 and 12 entries, 3 of them
  // chat, the next request starts at 52.
  _Startindex += reply->log_list_size();
  for (const proto::gm::LogInfo& entry : reply->log_list())
    if (_needChat || !entry.is_chat()) AddLogLine(QString::fromStdString(entry.log_msg()).left(1000));
  _needChat = false;
}

void UIGMLiveControl::AddLogLine(const QString& text) {
  const auto line = std::make_shared<ChatInfo>();
  line->iType = ChatInfo::Type::GMViewSystemLog;
  line->SetRoom(_roomKey);
  line->msg_content = text;
  Msgs::Inst().Fire(ChatItemMsg::ADD_CHAT_to_List, MakeArgs(line));
}

void UIGMLiveControl::SendJudge(const Args& args) {
  constexpr int kByModerator = 9;
  if (IsEnd) return UIManager::Inst().ShowCommonTipSmall({.content = u"对局已结束，无法判棋"_s});
  PCGMCommand::Inst().JudgeGame(_roomKey, Arg<int>(args, 0), {}, {}, kByModerator);
}
