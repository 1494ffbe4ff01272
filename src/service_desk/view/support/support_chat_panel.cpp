/*
 * Turns the support chat's events and button presses into calls of the virtual methods that each
 * side of the conversation fills in, and turns messages into rows of the list. Lists from the
 * server are put oldest first before a side gets them. A side keeps its own GMMessageList and
 * calls ShowMessage, TakeNew and ShowState to bring the rows in line with it. Players of picture
 * and video rows belong to players_, which is replaced whenever the chat is cleared.
 */
#include "service_desk/view/support/support_chat_panel.h"

#include "chat/view/talks/chat_bubbles.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/moderator/gm_events.h"
#include "service_desk/support/video_help.h"
#include "service_desk/view/support/chat_video_player.h"
#include "ui/ui_manager.h"

// The server lists the newest first.
static std::vector<GMMessageDto> OldestFirst(const Args& args) {
  const auto& listed = Arg<std::shared_ptr<const proto::gm::GmChatGetMessageResponse>>(args, 0)->messages();
  std::vector<GMMessageDto> messages;
  std::transform(listed.rbegin(), listed.rend(), std::back_inserter(messages),
                 GMMessageDto::ConvertGmChatMessage);
  return messages;
}

void SupportChatPanel::RegEvent() {
  mLoopListView->SetFollowEnd(true);
  mLoopListView->OnPress(this, &SupportChatPanel::OnRowPressed);
  // Pulling down presses the button, so both ways to older messages run the same handler below.
  mLoopListView->OnPullDown(this, [this] {
    Log::Info(MT::Chat, u"---------------------------到顶了--------------"_s);
    btnEarlier->Press();
  });
  btnEarlier->OnClick(this, [this] {
    mLoopListView->ToEarliest();
    GetHistoryChat();
  });
  OfferQuickWords(true, [this](const QString& word) { SendMessage(UIHelper::ChatFaceNewToOld(word)); });
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(eEventType::OnFGWChannelConnected, this, [this](const Args&) { GetMissedChat(); });
  msgs.Reg(CallGMSceneMsg::SC_GET_UNREADCHAT, this,
           [this](const Args& args) { AddUnreadChat(OldestFirst(args)); });
  msgs.Reg(CallGMSceneMsg::SC_ADD_HISTORYCHAT, this,
           [this](const Args& args) { AddHistoryChat(OldestFirst(args)); });
  msgs.Reg(CallGMSceneMsg::SC_ADD_CHAT, this, [this](const Args& args) {
    AddChat(GMMessageDto::ConvertGmChatMessage(
        Arg<std::shared_ptr<const proto::gm::GmChatMessageNotify>>(args, 0)->message()));
  });
}

void SupportChatPanel::OnBtnSendClick() {
  const QString text = UIHelper::ChatFaceNewToOld(inputField->Text());
  if (text.trimmed().isEmpty()) return Log::Debug(MT::Chat, u"不能发送空信息"_s);
  Log::Debug(MT::Chat, u"发送信息"_s);
  // The input is cleared only after a side has taken the text; on false the words stay there. The
  // blank test looks at a trimmed copy, so " hi " goes out with its spaces.
  if (!SendMessage(text)) return;
  inputField->SetText({});
  ResetToInit();
  mLoopListView->ToLatest();
  OfferKeyboard();
}

void SupportChatPanel::ShowMessage(const GMMessageDto& message, int place) {
  QVariantMap row = PrivateChatItem::SetItemUI(message, heads_);
  row[u"sender"_s] = message.sender_uid;
  row[u"id"_s] = message.id;
  row[u"failed"_s] = message.state == GMMessageDto::Failed;
  NameSender(message, row);
  // Media rows carry empty content, so the moderator menu gets an empty text for them.
  row[u"content"_s] = message.msg_type == 0 ? message.content : QString();
  if (message.msg_type != 0) {
    auto* player = new ChatVideoPlayer(players_.get());
    player->Show(message);
    // This comes on top of the player's own SetPlaying handler. That one returns at once for a
    // picture and this one does nothing for a video, so one press has one effect.
    player->BtnSlef->OnClick(player, [player] {
      if (VideoHelp::ClassFile(player->Path()) == kPictureMedia)
        UIManager::Inst().ShowUI(UIType::UIShowVideo, MakeArgs(player->Path()));
    });
    row[u"player"_s] = QVariant::fromValue(player);
  }
  mLoopListView->Insert(place, row);
}

void SupportChatPanel::ShowState(const GMMessageDto& message) {
  // A message without an id is passed over; otherwise the mark could land on another row whose id
  // is 0 too.
  if (const int row = mLoopListView->IndexOf(u"id"_s, message.id); message.id && row >= 0)
    mLoopListView->SetValue(row, u"failed"_s, message.state == GMMessageDto::Failed);
}

// All are compared before any is put in: an own message only gets its number here.
SupportChatPanel::Messages SupportChatPanel::TakeNew(GMMessageList& list, const Messages& messages) {
  Messages fresh;
  // Walking from the back gives the newest first: of 5, 6, 7 with 6 already held, the result is 7,
  // 5. Callers ask for the place of each one again after the insertion before it.
  for (auto message = messages.rbegin(); message != messages.rend(); ++message) {
    if (const GMMessageDto* held = list.Recognise(*message))
      ShowState(*held);
    else
      fresh.push_back(*message);
  }
  return fresh;
}

void SupportChatPanel::ClearChat() {
  mLoopListView->Clear();
  // A fresh owner is in place at once, so ShowMessage can add players for the next conversation
  // before the old ones are deleted.
  std::exchange(players_, std::make_unique<QObject>()).release()->deleteLater();  // after their rows
}

void SupportChatPanel::OnRowPressed(int index, const QString& what) {
  const QVariantMap row = mLoopListView->Row(index);
  if (!IsModerator() || row[u"own"_s].toBool()) return;
  const qint64 sender = row[u"sender"_s].toLongLong();
  what == u"name" ? OpenProfile(sender) : ShowModeratorMenu(sender, row[u"content"_s].toString());
}
