#include "service_desk/support/kept_support_chat.h"

#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "service_desk/support/media_manager.h"
#include "service_desk/support/support_outbox.h"

void KeptSupportChat::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { session_ = 0; });
}

GMMessageList& KeptSupportChat::Messages() {
  const qint64 self = Session::Inst().uid;
  if (session_ == self) return messages_;
  session_ = self;
  messages_.FromJson(XmlSetting::Inst().GMChatData);
  std::erase_if(messages_, [self](const GMMessageDto& message) { return message.session_uid != self; });
  return messages_;
}

void KeptSupportChat::Save() {
  XmlSetting::Inst().SetGMChatData(messages_.ToJsonString());
}

GMMessageDto KeptSupportChat::SendText(const QString& text) {
  const GMMessageDto message = Messages().emplace_back(GMMessageDto::Own(Session::Inst().uid, text, 0));
  Save();
  SupportOutbox::Inst().Send(session_, text, 0,
                             [this, message](bool isSent) { Settle(message.id, isSent, message.content); });
  return message;
}

GMMessageDto KeptSupportChat::SendFile(const QString& path, MediaKind kind) {
  const QString content = FileData{.type = kind, .LocalPath = path, .md5 = u" "_s}.ToJson();
  GMMessageDto message = GMMessageDto::Own(Session::Inst().uid, content, kind);
  message.videoPath = path;
  Messages().push_back(message);
  Save();
  MediaManager::Inst().UploadMediaReq(path, session_, [this, message](const FileData* stored, bool isSent) {
    Settle(message.id, isSent, stored ? stored->ToJson() : message.content);
  });
  return *Messages().Find(message.id);
}

void KeptSupportChat::Settle(int id, bool isSent, const QString& content) {
  GMMessageDto* message = Messages().Find(id);
  if (!message) return;
  message->state = isSent ? GMMessageDto::Sent : GMMessageDto::Failed;
  message->content = content;  // of a file: where the server has it, for the day when it is gone from here
  Save();
  emit Settled(*message);
}
