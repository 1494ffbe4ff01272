/*
 * Keeps the player's support conversation in step with the settings and follows each of his own
 * messages until it is sent or has failed. A new message is put in the list and saved before it is
 * handed on, a text to the outbox and a file to the media manager. The answer comes back to Settle
 * with the message's id. Sending and settling reach the list through Messages(), which reloads it
 * when the session's uid has changed.
 */
#include "service_desk/support/kept_support_chat.h"

#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/moderator/gm_events.h"
#include "service_desk/support/media_manager.h"
#include "service_desk/support/support_outbox.h"

void KeptSupportChat::Init() {
  // With 0 here, the next sign-in no longer matches, and Messages() reads the settings again.
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { session_ = 0; });
  // Also while its page is closed, or what has arrived would be sent again.
  Msgs::Inst().Reg(CallGMSceneMsg::SC_ADD_HISTORYCHAT, this, [this](const Args& args) {
    for (const auto& listed :
         Arg<std::shared_ptr<const proto::gm::GmChatGetMessageResponse>>(args, 0)->messages())
      if (listed.session_uid() == Session::Inst().uid)
        Messages().Recognise(GMMessageDto::ConvertGmChatMessage(listed));
  });
}

GMMessageList& KeptSupportChat::Messages() {
  const qint64 self = Session::Inst().uid;
  if (session_ == self) return messages_;
  session_ = self;
  messages_.FromJson(XmlSetting::Inst().GMChatData);
  // The settings may still hold what another uid left there. The next Save() writes the list
  // without it.
  std::erase_if(messages_, [self](const GMMessageDto& message) { return message.session_uid != self; });
  return messages_;
}

void KeptSupportChat::Save() {
  XmlSetting::Inst().SetGMChatData(messages_.ToJsonString());
}

GMMessageDto KeptSupportChat::SendText(const QString& text) {
  const GMMessageDto message = Messages().emplace_back(GMMessageDto::Own(Session::Inst().uid, text, 0));
  Save();
  // The id is captured and not a pointer, since the list can grow or be reloaded before the
  // answer.
  SupportOutbox::Inst().Send(session_, text, 0, [this, id = message.id](bool isSent) { Settle(id, isSent); });
  return message;
}

GMMessageDto KeptSupportChat::SendFile(const QString& path, MediaKind kind) {
  const QString content = FileData{.type = kind, .LocalPath = path, .md5 = u" "_s}.ToJson();
  GMMessageDto message = GMMessageDto::Own(Session::Inst().uid, content, kind);
  message.videoPath = path;
  Messages().push_back(message);
  Save();
  // Where the server has it, for the day when it is gone from here.
  const auto note = [this, id = message.id](const FileData& stored) {
    if (GMMessageDto* kept = Messages().Find(id)) kept->content = stored.ToJson();
  };
  MediaManager::Inst().UploadMediaReq(
      path, session_, [this, id = message.id](bool isSent) { Settle(id, isSent); }, note);
  // Looked up again because UploadMediaReq can fail at once and settle the message before it
  // returns.
  return *Messages().Find(message.id);
}

void KeptSupportChat::Settle(int id, bool isSent) {
  // Null when the list has been reloaded without this message: then nothing is saved or signalled.
  GMMessageDto* message = Messages().Find(id);
  if (!message) return;
  message->Settle(isSent);
  Save();
  emit Settled(*message);
}
