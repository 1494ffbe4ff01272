/*
 * Runs the player's side of the support chat on top of a list that is kept on the device. Start
 * shows the kept messages first and then asks the server for unread ones, the newest page and
 * whatever lies in a gap. The answers arrive in AddUnreadChat and AddHistoryChat, which drop what
 * the list already holds, add the rest to list and rows, and save. Sending goes through
 * KeptSupportChat, whose Settled signal later updates the row.
 */
#include "service_desk/view/support/ui_call_gm_by_user.h"

#include "foundation/log.h"
#include "foundation/session.h"
#include "platform/native_utils_wrapper.h"
#include "players/avatars/storage_permission.h"
#include "service_desk/moderator/gm_commands.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

constexpr int kPage = 15;  // messages

void UICallGMByUser::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageCallGM);
}

void UICallGMControllerByUser::Start() {
  // Set before anything else, because the requests and the check in AddUnreadChat go by it.
  session_ = Session::Inst().uid;
  const QString receiver = UIType::UICallGMByUser, chosen = u"GoShowPhoto"_s;
  NativeUtilsWrapper::RegisterReceiver(receiver, chosen, this,
                                       [this](const QString& path) { HandleFile(path); });
  btnOpenFolder->OnClick(this, [this, receiver, chosen] {
    WithStorage(this, u"请在手机-设置-应用/权限中打开存储权限，才能选择照片"_s,
                [=] { NativeUtilsWrapper::GetPhotoOrVideoPathFromGallery(receiver, chosen, u"GoCancel"_s); });
  });
  connect(&KeptSupportChat::Inst(), &KeptSupportChat::Settled, this, &UICallGMControllerByUser::ShowState);
  for (const GMMessageDto& message : Kept()) ShowMessage(message);
  GetMissedChat();
  OfferLost();
  OfferKeyboard();
}

void UICallGMControllerByUser::GetMissedChat() {
  PCGMCommand::Inst().GetUnreadMessage(session_);
  // What was written or read on another device isn't among the unread ones.
  PCGMCommand::Inst().GetHistoryMessage(session_, 0, kPage);
  FillGap();
}

void UICallGMControllerByUser::FillGap() {
  // Zero means there is no gap. Otherwise the number is the offset from the newest message at
  // which the next page starts.
  if (const int after = Kept().CountAfterGap()) PCGMCommand::Inst().GetHistoryMessage(session_, after, kPage);
}

void UICallGMControllerByUser::OnDisable() {
  PCGMCommand::Inst().CheckHaveGMMessage();  // for the main page's red point
}

void UICallGMControllerByUser::AddUnreadChat(const Messages& messages) {
  // The test for empty has to come first, as back() needs an element.
  if (messages.empty() || messages.back().session_uid != session_) return;
  for (const GMMessageDto& message : messages) {
    if (Kept().Recognise(message)) continue;
    Kept().push_back(message);
    ShowMessage(message);
  }
  KeptSupportChat::Inst().Save();
  // Marks the batch as read up to its last message, even if each one was already held.
  PCGMCommand::Inst().CheckReadGMMessage(session_, messages.back().seq);
}

void UICallGMControllerByUser::GetHistoryChat() {
  isPageAsked_ = true;
  PCGMCommand::Inst().GetHistoryMessage(session_, Kept().CountAtServer(), kPage);
}

// A player gets one page of earlier messages each time he opens the chat. The newest ones also come unasked.
void UICallGMControllerByUser::AddHistoryChat(const Messages& messages) {
  // The exchange stands on the left so that the mark is cleared by whichever page arrives. An
  // unasked page of 15 leaves the button, one of 14 hides it because nothing older is left.
  if (std::exchange(isPageAsked_, false) || messages.size() < kPage) btnEarlier->Hide();
  const Messages fresh = TakeNew(Kept(), messages);
  for (const GMMessageDto& message : fresh) {
    // One index serves both the kept list and the rows, so the two must hold the same messages in
    // the same order.
    const int place = Kept().PlaceOf(message);
    Kept().insert(Kept().begin() + place, message);
    ShowMessage(message, place);
  }
  KeptSupportChat::Inst().Save();
  // Asking again only after something new came in ends the chain; a page of known messages would
  // otherwise lead to the same request for ever.
  if (!fresh.empty()) FillGap();
}

bool UICallGMControllerByUser::SendMessage(const QString& text) {
  ShowMessage(KeptSupportChat::Inst().SendText(text));
  // True in every case, so the input is cleared; a failure shows up later as a mark on the row.
  return true;
}

void UICallGMControllerByUser::HandleFile(const QString& path) {
  Log::Debug(MT::Chat, u"检查文件是否存在Selected Folder: "_s + path);
  const MediaKind kind = VideoHelp::ClassFile(path);
  // Only a true from this check lets the file go on to SendFile.
  if (!VideoHelp::IsFileExceedMaxSize(kind, VideoHelp::GetFileSize(path))) return;
  ShowMessage(KeptSupportChat::Inst().SendFile(path, kind));
  mLoopListView->ToLatest();
}
