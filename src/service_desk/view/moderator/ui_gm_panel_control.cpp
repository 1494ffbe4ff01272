/*
 * Carries what the moderators' panel asks of the server and what comes back. A regular request
 * keeps the list of complaints current; pressing one looks up its room, and it is cleared once
 * that room's tab reports itself open or the look-up finds the room closed. Rows are filled from
 * held_ in the same order, so a row's index is also the index into held_. Punishments take a
 * separate path, on which the kind decides which command is sent and whether players are notified.
 */
#include "service_desk/view/moderator/ui_gm_panel_control.h"

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "live/broadcast/broadcast_command.h"
#include "live/broadcast/broadcast_service.h"
#include "service_desk/moderator/punishment_kinds.h"
#include "service_desk/view/moderator/judge_item.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/ui_manager.h"

static proto::game::RoomKey EveryRoom() {
  proto::game::RoomKey key;
  key.set_server_type(0);
  key.set_server_id(0);
  key.set_room_id(0);
  key.set_create_time(0);
  return key;
}

// A room's number is given again to later games.
static bool IsSameGame(const proto::game::RoomKey& a, const proto::game::RoomKey& b) {
  return a.room_id() == b.room_id() && a.create_time() == b.create_time();
}

void UIGMPanelControl::Init(const Args& args) {
  if (HasArg<GMPanelInitDto>(args, 0)) room_ = Arg<GMPanelInitDto>(args, 0).RoomKey;
  if (room_ && room_->server_type() == 0 && room_->room_id() == 0) room_.reset();  // the lobby
}

void UIGMPanelControl::RegEvent() {
  togWholeRoom->SetIsOn(true);
  complaints->SetKey(u"id"_s);
  complaints->OnPress(this, [this](int index) { OpenComplaint(index); });
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(GMPanelMsg::SC_GET_COMPLAINTLIST, this, &UIGMPanelControl::OnComplaints);
  msgs.Reg(eEventType::LIVE_SVR_GET_SVR_INFO_BY_SHARE_INFO, this, &UIGMPanelControl::OnRoomFound);
  msgs.Reg(GMPanelMsg::CV_ROOM_OPENED, this, &UIGMPanelControl::OnRoomOpened);
  msgs.Reg(eEventType::PC_UI_REFRESH_GM_PAGE, this, [this](const Args&) { room_.reset(); });
}

// Also while another tab is in front: a new call must be heard.
void UIGMPanelControl::Start() {
  PCGMCommand::Inst().PanQiRequest();
  FrameLoop::Inst().Every(this, 2, [] { PCGMCommand::Inst().PanQiRequest(); });
}

// --- Complaints ---

void UIGMPanelControl::OnComplaints(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::gm::GmGetComplaintListResponse>>(args, 0);
  const size_t before = held_.size();
  held_.assign(reply->complaints().begin(), reply->complaints().end());
  std::erase_if(held_, [this](const auto& complaint) { return cleared_.contains(complaint.id()); });
  // Counted after the cleared ones are gone. If 5 and 9 are held and a late list brings 5, 7 and
  // 9, with 7 already cleared, the count stays at 2 and nothing sounds.
  if (held_.size() > before) ShareSounds::Inst().PlaySound(u"Audio/JipuError"_s, true);
  ShowComplaints();
}

void UIGMPanelControl::ShowComplaints() {
  std::vector<QVariantMap> rows;
  for (const auto& complaint : held_) rows.push_back(JudgeItem::iniItem(complaint));
  complaints->Fill(rows);
}

void UIGMPanelControl::OpenComplaint(int index) {
  if (index < 0 || index >= complaints->Count()) return;
  // A copy, because ClearComplaint erases from held_ while it still reads the complaint it was
  // given.
  const proto::gm::Complaint complaint = held_[index];
  // A row that is not readable leads into no room; the press just clears it, and it alone.
  if (!complaints->Value(index, u"isReadable"_s).toBool()) return ClearComplaint(complaint, false);
  bool& isLookingUp = BroadcastService::Inst().IsGMEnterLive;
  // The answer is matched to opened_, so a second press during a look-up would tie the first
  // room's answer to another complaint.
  if (opened_ && isLookingUp) return;
  opened_ = complaint;
  isLookingUp = true;
  BroadcastCommand::Inst().GetBroadcastSvrInofBySharInfo(complaint.room_key());
}

void UIGMPanelControl::ClearComplaint(const proto::gm::Complaint& complaint, bool wholeRoom) {
  std::vector<qint64> ids;
  std::erase_if(held_, [&](const proto::gm::Complaint& other) {
    // With wholeRoom, pressing complaint 5 also takes 8 if both are about the same game; a
    // complaint about a later game with the same room number stays.
    const bool goes =
        other.id() == complaint.id() || (wholeRoom && IsSameGame(other.room_key(), complaint.room_key()));
    if (goes) ids.push_back(other.id());
    return goes;
  });
  cleared_.insert(ids.begin(), ids.end());
  PCGMCommand::Inst().DelComplaint(ids);
  ShowComplaints();
}

void UIGMPanelControl::OnRoomFound(const Args& args) {
  const auto found =
      Arg<std::shared_ptr<const proto::broadcast_svr_mgr::GetBroadCastSvrInfoByShareResponse>>(args, 0);
  if (!found || !opened_ || !BroadcastService::Inst().IsGMEnterLive) return;  // somebody else's look-up
  // Here the complaint stays in opened_, and OnRoomOpened settles it.
  if (found->result() == 0) return BroadcastCommand::Inst().EnterBroadcastRoom(*found, true);
  // The exchange empties opened_ before the call, so the next press is free to open another. The
  // old value lives until the statement ends, long enough for the reference passed on.
  ClearComplaint(*std::exchange(opened_, {}), togWholeRoom->IsOn());
  UIManager::Inst().ShowFloatOnTip(u"这个房间已经关闭"_s);
}

// Not before he is there, or a cut link would lose the call.
void UIGMPanelControl::OnRoomOpened(const Args& args) {
  const auto room = Arg<std::shared_ptr<const proto::game::RoomKey>>(args, 0);
  if (opened_ && room && IsSameGame(opened_->room_key(), *room))
    ClearComplaint(*std::exchange(opened_, {}), togWholeRoom->IsOn());
}

// --- Punishments ---

void UIGMPanelControl::MakePlayer(const PunishPlayerDto& punishment) {
  const PunishmentKind& kind = PunishmentKinds().at(punishment.type);
  // A notice to all rooms takes the place of the room where the player was met. With neither, no
  // notice goes out, but the punishment is still given.
  const auto room = punishment.AllRoomNotify ? std::optional(EveryRoom()) : room_;
  PCGMCommand& command = PCGMCommand::Inst();
  if (room && kind.notice != proto::gm::GPT_UNKNOWN)
    command.PunishNotifyRequest(kind.notice, punishment.uid, punishment.time, *room, punishment.name);
  (command.*kind.give)(punishment.reason, punishment.time, punishment.uid, room);
}

void UIGMPanelControl::UnMakePlayer(qint64 uid, int kind) {
  (PCGMCommand::Inst().*PunishmentKinds().at(kind).lift)(uid);
}
