/*
 * Runs the input side of a chat: sending, the pickers, the menu, and the return of lines that were
 * lost. LostLines stores those lines by Place(), with faces in their old notation, while the field
 * holds the new one, so text is converted on each crossing. offered_ names the stored line now
 * standing in the field, and touched_ holds one taken out of the store because it was edited.
 * Changes of the field's text arrive in OnFieldChanged, which keeps these two in step with the
 * store, so code that fills or empties the field has to set offered_ first.
 */
#include "chat/view/input/chat_panel.h"

#include <algorithm>
#include <utility>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "net/gateway/channel_mgr.h"
#include "platform/profile.h"
#include "players/profile/profile_service.h"
#include "service_desk/moderator/gm_quick_menu.h"
#include "state/user_info_data.h"
#include "ui/tips/failure.h"
#include "ui/tips/tidy_up.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

ChatPanel::ChatPanel(QObject* parent) : UIControllerBase(parent) {
  btnQuickWord->btnQuickWord->Hide();
  btnQuickWord->btnQuickWord->OnClick(this, [this] { faceView->Hide(); });
  btnSend->OnClick(this, [this] {
    const bool isEmpty = inputField->Text().isEmpty();
    OnBtnSendClick();
    // Text that is still there means nothing was sent, for example while offline, and then the
    // button stays ready for another try.
    if (!isEmpty && inputField->Text().isEmpty()) btnSend->Await(0);  // a double click sends one line
  });
  btnFace->OnClick(this, &ChatPanel::OnBtnFaceClick);
  inputField->OnSubmit(this, [this](const QString& text) {
    if (!text.isEmpty()) OnBtnSendClick();
  });
  connect(inputField, &UIInput::focusedChanged, this, [this] {
    if (inputField->Focused()) ResetToInit();
  });
  connect(inputField, &UIInput::textChanged, this, &ChatPanel::OnFieldChanged);
  connect(&LostLines::Inst(), &LostLines::Changed, this, [this](const QString& place) {
    if (place != Place()) return;
    // lastSaid is cleared only if this very line is among the lost ones; a change to another line
    // leaves it alone.
    if (LostLines::Inst().Has(place, UIHelper::ChatFaceNewToOld(lastSaid))) lastSaid.clear();
    OfferLost();
  });
  connect(&LostLines::Inst(), &LostLines::Refused, this, [this](const QString& place) {
    if (place == Place()) lastSaid.clear();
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

bool ChatPanel::IsOffline() {
  const bool isOffline = !ChannelMgr::Inst().FGWChannelIsConnected();
  if (isOffline) TellFailure();
  return isOffline;
}

void ChatPanel::OfferLost() {
  const QString lost = LostLines::Inst().First(Place());
  if (!offered_.isEmpty() && !LostLines::Inst().Has(Place(), offered_)) {  // it had been said after all
    // Cleared before the field is, or OnFieldChanged would try to take a line that the store no
    // longer has.
    offered_.clear();
    inputField->SetText({});
  }
  if (lost.isEmpty() || !inputField->Text().isEmpty()) return;
  // Set before the text, so that OnFieldChanged finds the two equal and leaves the line in the
  // store.
  offered_ = lost;
  inputField->SetText(UIHelper::ChatFaceOldToNew(lost));
}

void ChatPanel::OnFieldChanged() {
  const QString text = inputField->Text();
  // With "hi" offered, typing "hi!" moves the line from the store to touched_; deleting the "!"
  // puts it back below and marks it as offered again.
  if (!offered_.isEmpty() && text != UIHelper::ChatFaceOldToNew(offered_))
    touched_ = LostLines::Inst().Take(Place(), std::exchange(offered_, {}));
  if (text.isEmpty()) {
    touched_.reset();
    // Deferred because the send button checks right after OnBtnSendClick whether the field is
    // empty; a lost line put in at once would look like a message that wasn't sent.
    FrameLoop::Inst().After(
        this, 0, [this] { OfferLost(); }, u"lost"_s);
  } else if (touched_ && text == UIHelper::ChatFaceOldToNew(touched_->text)) {
    // Copied, since reset() destroys the line inside touched_.
    const LostLines::Line line = *touched_;
    touched_.reset();
    offered_ = line.text;
    LostLines::Inst().Keep(line);
  }
}

void ChatPanel::OnNewPlace(bool keepsTyped) {
  // Place() must already name the new chat here; place_ still holds the old one, and is empty on
  // the first call, when KeepTyped stores nothing.
  const QString before = std::exchange(place_, Place());
  const bool wasOffered = !std::exchange(offered_, {}).isEmpty();
  touched_.reset();
  if (!wasOffered && !keepsTyped) KeepTyped(before);
  // An offered line is removed even if typed text comes along: it is still in the store under its
  // old place and will be offered there again.
  if (wasOffered || !keepsTyped) inputField->SetText({});
  OfferLost();
}

void ChatPanel::HandOnText() {
  // An offered line is in the store already and needn't be kept a second time.
  if (offered_.isEmpty()) KeepTyped(Place());
}

void ChatPanel::KeepTyped(const QString& place) {
  const QString text = UIHelper::ChatFaceNewToOld(inputField->Text());
  if (!text.isEmpty() && !place.isEmpty()) LostLines::Inst().Keep({place, text, LostLines::kNeverSent});
}

std::optional<LostLines::Line> ChatPanel::TakeLost(const QString& content) {
  // Forgotten here, so that emptying the field after sending doesn't take the same line again.
  if (offered_ == content) offered_.clear();
  return LostLines::Inst().Take(Place(), content);
}

void ChatPanel::Refuse(const QString& why) {
  onShowTip = true;
  UIManager::Inst().ShowCommonTipSmall(
      {.content = why, .actionCommit = TidyUp{Guarded(this, [this] { onShowTip = false; })}});
}

// A game's screens close all tips when they need the room, and then nobody confirms ours.
bool ChatPanel::IsRefusing() {
  // The flag drops once no common tip is in use; any such tip, not just ours, keeps it up.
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
  // The menu closes in any case, but a uid of zero or less has no profile to open.
  if (uid > 0) ProfileService::Inst().ShowUserInfoPanel(QString::number(uid), DstEnum::uid);
}

void ChatPanel::ShowModeratorMenu(qint64 uid, const QString& reason,
                                  const std::optional<proto::game::RoomKey>& room) {
  if (uid > 0)
    GMQuickMenu::ShowGMQuickMenu(QMenu, {room, reason, QString::number(uid)}, mLoopListView->Pointer());
}
