#include "service_desk/view/support/ui_call_gm_by_user.h"

#include "foundation/log.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "platform/native_utils_wrapper.h"
#include "players/avatars/storage_permission.h"
#include "service_desk/moderator/gm_commands.h"
#include "service_desk/support/media_manager.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

void UICallGMByUser::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageCallGM);
}

void UICallGMControllerByUser::Start() {
  session_ = Session::Inst().uid;
  const QString receiver = UIType::UICallGMByUser, chosen = u"GoShowPhoto"_s;
  NativeUtilsWrapper::RegisterReceiver(receiver, chosen, this,
                                       [this](const QString& path) { HandleFile(path); });
  btnOpenFolder->OnClick(this, [this, receiver, chosen] {
    WithStorage(this, u"请在手机-设置-应用/权限中打开存储权限，才能选择照片"_s,
                [=] { NativeUtilsWrapper::GetPhotoOrVideoPathFromGallery(receiver, chosen, u"GoCancel"_s); });
  });
  LoadChat();
  PCGMCommand::Inst().GetUnreadMessage(session_);
}

void UICallGMControllerByUser::OnDisable() {
  PCGMCommand::Inst().CheckHaveGMMessage();  // for the main page's red point
}

void UICallGMControllerByUser::LoadChat() {
  MessageList.FromJson(XmlSetting::Inst().GMChatData);
  std::erase_if(MessageList, [this](const GMMessageDto& message) { return message.session_uid != session_; });
  for (const GMMessageDto& message : MessageList) ShowMessage(message);
}

// With every change: what the server counts as read must not be lost with the process.
void UICallGMControllerByUser::SaveChat() {
  XmlSetting::Inst().SetGMChatData(MessageList.ToJsonString());
}

void UICallGMControllerByUser::Append(const GMMessageDto& message) {
  MessageList.push_back(message);
  ShowMessage(message);
  SaveChat();
}

void UICallGMControllerByUser::AddUnreadChat(const Messages& messages) {
  if (messages.empty() || messages.back().session_uid != session_) return;
  for (const GMMessageDto& message : messages)
    if (!MessageList.Holds(message)) Append(message);
  PCGMCommand::Inst().CheckReadGMMessage(session_, messages.back().seq);
}

void UICallGMControllerByUser::GetHistoryChat() {
  constexpr int kPage = 15;
  PCGMCommand::Inst().GetHistoryMessage(session_, MessageList.Count(), kPage);
}

// A player gets one page each time he opens the chat.
void UICallGMControllerByUser::AddHistoryChat(const Messages& messages) {
  if (!btnEarlier->Visible()) return;
  btnEarlier->Hide();
  for (auto message = messages.rbegin(); message != messages.rend(); ++message) {
    if (MessageList.Holds(*message)) continue;
    MessageList.insert(MessageList.begin(), *message);
    ShowMessage(*message, true);
  }
  SaveChat();
}

bool UICallGMControllerByUser::SendMessage(const QString& text) {
  Append(GMMessageDto::Own(session_, text, 0));
  PCGMCommand::Inst().SendGmMessage(session_, text, 0);
  return true;
}

void UICallGMControllerByUser::HandleFile(const QString& path) {
  Log::Debug(MT::Chat, u"检查文件是否存在Selected Folder: "_s + path);
  const MediaKind kind = VideoHelp::ClassFile(path);
  if (!VideoHelp::IsFileExceedMaxSize(kind, VideoHelp::GetFileSize(path))) return;
  GMMessageDto message =
      GMMessageDto::Own(session_, FileData{.type = kind, .LocalPath = path, .md5 = u" "_s}.ToJson(), kind);
  message.videoPath = path;
  // First, because reading a large file holds up the frames for which the bubble's video would be waiting.
  MediaManager::Inst().UploadMediaReq(path, session_);
  Append(message);
  mLoopListView->ToLatest();
}
