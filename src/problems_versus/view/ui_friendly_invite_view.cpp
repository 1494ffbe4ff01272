/*
 * Runs the room in which a battle's players gather: it shows who has come, counts down to the
 * start and sends out invitations. friendInvitType, set in OnShow, separates this use from the
 * plain choice of a messenger. OnShow and the LADInviteRefresh event both lead to Refresh, which
 * redraws the places from LADInviteData and starts the countdown. CountDown then asks the server
 * for the battle, or cancels if nobody came. OnHide stops the timer and leaves the room.
 */
#include "problems_versus/view/ui_friendly_invite_view.h"

#include <QGuiApplication>

#include "engine/frame_loop.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/display/ui_helper.h"
#include "game/talk.h"
#include "http/pictures/image_loader.h"
#include "login/update/share_service.h"
#include "problems_versus/matching/lad_invite_data.h"
#include "problems_versus/matching/lad_svr_command.h"
#include "state/user_info_data.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/tips/tidy_up.h"

namespace {

constexpr int kInvitePlaces = 4;
const QString kStartTimer = u"start"_s;

// The player's own entry is in the list too, so company begins at two.
bool HasCompany() {
  return LADInviteData::Inst().RoomPlayerInfoList.size() > 1;
}

}  // namespace

void UIFriendlyInviteView::Create() {
  // Refresh takes these places by index without a check, so all of them must exist before it first
  // runs.
  for (int i = 0; i < kInvitePlaces; ++i) itemPlayer->Add(new InviteSlot);
  ParloInvite->OnClick(this, [this] { Invite(u"Parlo"_s); });
  SennetInvite->OnClick(this, [this] { Invite(u"Sennet"_s); });
  btnBegin->OnClick(this, &UIFriendlyInviteView::OnBegin);
  btnCancel->OnClick(this, &UIFriendlyInviteView::OnCancel);
  btnCancelOther->OnClick(this, [this] { Close(); });
  if (qGuiApp)
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
      // Asks when the application loses the front, while OnApplicationPause asks when it comes
      // back. AskStatus ignores both unless a battle room is open.
      if (state == Qt::ApplicationInactive) AskStatus();
    });
  UIBase::Create();
}

void UIFriendlyInviteView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(eEventType::LADInviteRefresh, this, &UIFriendlyInviteView::Refresh);
}

void UIFriendlyInviteView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageFriendlyInvite);
}

void UIFriendlyInviteView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  LADInviteData& room = LADInviteData::Inst();
  room.UIViewPageId = PageId();
  friendInvitType = Arg<Kind>(args, 0);
  LADobj->SetVisible(friendInvitType == Kind::LADGame);
  // An invitation to a plain game carries only its kind and ends here. The size test also covers
  // the reads of arguments 1 and 2 below.
  if (friendInvitType != Kind::LADGame || args.size() < 3) return;

  // Who is alone counts as host, whatever HostOrGuest says, and so gets the buttons to begin and
  // cancel. A guest gets only the one to leave.
  const bool isHost = !HasCompany() || room.HostOrGuest == LADInviteData::Host;
  btnCancel->SetVisible(isHost);
  btnBegin->SetVisible(isHost);
  btnCancelOther->SetVisible(!isHost);
  titleLevel = Arg<QString>(args, 1);
  LADTitle->SetText(titleLevel + u'-' + Arg<QString>(args, 2));
  // Cleared before Refresh, which would return without starting the timer if an earlier room had
  // run out of time.
  IsOverTime = false;
  Refresh();
  UIManager::Inst().ShowFloatOnTip(u" 房间已开好，赶快邀请好友来战吧！"_s, FloatOnTips::BackStyle::Green,
                                   FloatOnTips::Centre, 1);
}

void UIFriendlyInviteView::OnHide() {
  UIBase::OnHide();
  if (friendInvitType != Kind::LADGame) return;
  FrameLoop::Inst().Cancel(this, kStartTimer);
  // From here on a late Refresh returns at its first test and cannot restart the timer just
  // cancelled.
  friendInvitType = Kind::None;
  LADSvrCommand::Inst().ExitInviteRoomRequest();
  LADInviteData::Inst().IsInInviteRoom = false;
}

void UIFriendlyInviteView::OnApplicationPause(bool paused) {
  if (!paused) AskStatus();
}

void UIFriendlyInviteView::AskStatus() {
  if (friendInvitType == Kind::LADGame) LADSvrCommand::Inst().QueryStatuesRequest();
}

// --- the room ---

void UIFriendlyInviteView::Refresh(const Args&) {
  if (friendInvitType != Kind::LADGame) return;
  const LADInviteData& room = LADInviteData::Inst();
  for (int i = 0; i < kInvitePlaces; ++i) {
    InviteSlot& slot = *itemPlayer->Object<InviteSlot>(i);
    // With two players, places 0 and 1 are filled and the pictures of 2 and 3 hidden. Entries
    // after the fourth are not drawn.
    slot.imageHead->SetVisible(i < room.RoomPlayerInfoList.size());
    if (!slot.imageHead->Visible()) continue;
    const gms::UserInfo& player = room.RoomPlayerInfoList[i];
    slot.textName->SetText(QString::fromStdString(player.nickname()));
    slot.textGrade->SetText(UIHelper::GetGradeString(int{player.grade()}));
    if (player.uid() == UserInfoData::Inst().Self->uid) {
      ImageLoader::GetSingleton().SetPlayerHead(*UserInfoData::Inst().Self, slot.imageHead);
    } else {
      ImageLoader::GetSingleton().SetPlayerHead(player.avatar(), QString::fromStdString(player.avatar_url()),
                                                slot.imageHead);
    }
  }
  textTitle->SetText(itemPlayer->Object<InviteSlot>(0)->textName->Text() + u"的房间"_s);
  // After the time has run out a refresh still redraws the places, but a new countdown would end
  // in a second request to start.
  if (IsOverTime) return;
  // A timer, since the start must also come while the room lies behind another tab.
  StartGameTimeLeft = std::min(room.RoomLeftTime, GameConfigMgr::Inst().LADStartGameLimitTime);
  // Starts from the smaller of the two limits: 40 seconds left in the room and a configured 30
  // give 30.
  FrameLoop::Inst().Every(
      this, 1, [this] { --StartGameTimeLeft, CountDown(); }, kStartTimer);
  // Follows the registration of the timer, because with a negative time left CountDown ends at
  // once and has to find the timer to cancel it.
  CountDown();
}

// Zero is still shown. From 3 the buttons read 3, 2, 1 and 0, and the fourth tick brings -1 and
// the decision.
void UIFriendlyInviteView::CountDown() {
  if (StartGameTimeLeft >= 0) {
    btnBegin->SetText(u"开始比赛(%1)"_s.arg(StartGameTimeLeft));
    btnCancel->SetText(u"取消比赛(%1)"_s.arg(StartGameTimeLeft));
    return;
  }
  IsOverTime = true;
  FrameLoop::Inst().Cancel(this, kStartTimer);
  // Close is handed to the tip, and the request to leave the room follows from OnHide.
  if (!HasCompany())
    return InfoTip(u"无人接受邀请，对战房间已取消"_s, TidyUp{Guarded(this, [this] { Close(); })});
  LADInviteData::Inst().IsInInviteRoom = false;
  LADSvrCommand::Inst().StartInviteRoomRequest();
}

void UIFriendlyInviteView::OnBegin() {
  if (!HasCompany()) return InfoTip(u"房间人数不足无法开始比赛"_s);
  LADSvrCommand::Inst().StartInviteRoomRequest();
}

// Nothing is sent from here. A confirmed dialog closes the view, and OnHide does the leaving.
void UIFriendlyInviteView::OnCancel() {
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = u"确定取消比赛吗？"_s,
                                        .actionCommit = Guarded(this, [this] { Close(); })});
}

void UIFriendlyInviteView::Invite(const QString& platform) {
  const bool parlo = platform == u"Parlo";
  if (friendInvitType == Kind::InnerGame) {
    UIManager::Inst().ShowUI(UIType::UIInviteGame, MakeArgs(parlo ? Kind::ParloPlat : Kind::XJPlat));
  } else if (friendInvitType == Kind::LADGame) {
    const User& self = *UserInfoData::Inst().Self;
    // All three values go in with one arg call, so a %2 inside a player's name stays plain text.
    // Parlo gets the level alone as the third value, the other messenger the whole title with
    // level and time.
    const QString title =
        (parlo ? u"【死活题对战】 %1 [%2] 邀你来战|%3"_s : u"【死活题对战】%1 [%2] 邀你来战|%3"_s)
            .arg(self.userName, UIHelper::GetGradeString(self.grade_old),
                 parlo ? titleLevel : LADTitle->Text());
    const LADInviteData& room = LADInviteData::Inst();
    ShareService::Inst().SendToGameInvite(title, LADTitle->Text(), room.MakeLADInviteUrl(),
                                          room.GetInviteUrlEncode(), platform);
  }
}
