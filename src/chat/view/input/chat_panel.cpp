#include "chat/view/input/chat_panel.h"

#include <algorithm>

#include "chat/chat_slots.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "net/gateway/channel_mgr.h"
#include "platform/profile.h"
#include "players/profile/profile_service.h"
#include "service_desk/moderator/gm_quick_menu.h"
#include "state/user_info_data.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

ChatPanel::ChatPanel(QObject* parent) : UIControllerBase(parent) {
  btnQuickWord->btnQuickWord->Hide();
  btnQuickWord->btnQuickWord->OnClick(this, [this] { faceView->Hide(); });
  btnSend->OnClick(this, [this] { OnBtnSendClick(); });
  btnFace->OnClick(this, &ChatPanel::OnBtnFaceClick);
  inputField->OnSubmit(this, [this](const QString& text) {
    if (!text.isEmpty()) OnBtnSendClick();
  });
  connect(inputField, &UIInput::focusedChanged, this, [this] {
    if (inputField->Focused()) ResetToInit();
  });
}

void ChatPanel::Create() {
  UIControllerBase::Create();
  faceView->InitFace([this](int index) {
    OnFacePicked(index);
    faceView->Hide();
    OfferKeyboard();
  });
}

void ChatPanel::OnBtnFaceClick() {
  faceView->SetVisible(!faceView->Visible());
  btnQuickWord->Hide();
}

void ChatPanel::ResetToInit() {
  faceView->Hide();
  btnQuickWord->Hide();
}

void ChatPanel::OfferQuickWords(bool offer, std::function<void(const QString&)> send) {
  btnQuickWord->btnQuickWord->SetVisible(offer);
  if (offer) btnQuickWord->Init(std::move(send));
}

static void TellOffline() {
  UIManager::Inst().ShowFloatOnTip(u"网络错误，请稍后重试"_s);
}

bool ChatPanel::IsOffline() {
  const bool isOffline = !ChannelMgr::Inst().FGWChannelIsConnected();
  if (isOffline) TellOffline();
  return isOffline;
}

bool ChatPanel::GiveBackLost(const Args& args) {
  if (Arg<QString>(args, 0) != Place()) return false;
  TellOffline();
  if (inputField->Text().isEmpty())
    inputField->SetText(lost_ = UIHelper::ChatFaceOldToNew(Arg<QString>(args, 1)));
  return true;
}

void ChatPanel::DropIfSaid(const ChatInfo& line) {
  if (lost_.isEmpty() || !line.IsOwn() || UIHelper::ChatFaceOldToNew(line.msg_content) != lost_) return;
  if (inputField->Text() == lost_) inputField->SetText({});
  lost_.clear();
}

void ChatPanel::Refuse(const QString& why) {
  onShowTip = true;
  UIManager::Inst().ShowCommonTipSmall(
      {.content = why, .actionCommit = Guarded(this, [this] { onShowTip = false; })});
}

// A game's screens close all tips when they need the room, and then nobody confirms ours.
bool ChatPanel::IsRefusing() {
  return onShowTip &= std::ranges::any_of(UIManager::Inst().CommonTips(),
                                          [](const UICommonTipView* tip) { return tip->IsUsing; });
}

void ChatPanel::OfferKeyboard() {
  if (!AppRoot::IsMobilePlat()) inputField->Focus();
}

bool ChatPanel::IsModerator() {
  return UserInfoData::Inst().Self->IsGM;
}

QString ChatPanel::TrimEnd(QString text) {
  while (!text.isEmpty() && text.back().isSpace()) text.chop(1);
  return text;
}

void ChatPanel::OpenProfile(qint64 uid) {
  QMenu->HideMenu();
  if (uid > 0) ProfileService::Inst().ShowUserInfoPanel(QString::number(uid), DstEnum::uid);
}

void ChatPanel::ShowModeratorMenu(qint64 uid, const QString& reason,
                                  const std::optional<proto::game::RoomKey>& room) {
  if (uid > 0)
    GMQuickMenu::ShowGMQuickMenu(QMenu, {room, reason, QString::number(uid)}, mLoopListView->Pointer());
}
