/*
 * Runs the lobby's chat: it enters the lobby room, shows its lines and sends new ones. RegEvent
 * replays the lines ChatManage has kept through the same ClassChatItem that takes live ones, which
 * keeps curLobbyChatList and the rows in step. Lines that arrive while the reader is further up
 * are counted on a button, and UpdateRowToLatest clears that count. Typed text passes the checks
 * in OnWordInput before it is sent.
 */
#include "chat/view/talks/lobby_chat_panel.h"

#include "chat/lost_lines.h"
#include "chat/room/chat_manage.h"
#include "chat/room/head_address.h"
#include "chat/view/talks/chat_bubbles.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"
#include "platform/profile.h"
#include "players/profile/profile_service.h"

constexpr size_t kLobbyLinesKept = ChatManage::kLobbyLinesKept;
constexpr int kLobbyLineBytes = 150;

LobbyChatPanel::LobbyChatPanel(QObject* parent) : ChatPanel(parent) {
  ButtonUnRead->Hide();
  ButtonUnRead->OnClick(this, &LobbyChatPanel::UpdateRowToLatest);
  mLoopListView->OnPress(this, &LobbyChatPanel::OnRowPressed);
  connect(mLoopListView, &ChatRows::scrolledUpChanged, this, [this] {
    // Scrolling down by hand clears the count just as the button does. UpdateRowToLatest hides the
    // button before it scrolls, so the change of position it causes doesn't start this again.
    if (!mLoopListView->ScrolledUp() && ButtonUnRead->Visible()) UpdateRowToLatest();
  });
}

// After a reconnection ChatManage enters the rooms again by itself.
void LobbyChatPanel::RegEvent() {
  Msgs::Inst().Reg(ChatItemMsg::ADD_LOBBY_CHAT_to_List, this, &LobbyChatPanel::ClassChatItem);
  Msgs::Inst().Reg(ChatManage::kTopMsg, this, &LobbyChatPanel::SetTopMsg);
  for (const ChatInfoPtr& line : ChatManage::Inst().LobbyLines()) ClassChatItem(MakeArgs(line));
  OfferLost();
}

QString LobbyChatPanel::Place() const {
  return LostLines::PlaceOf(ChatManage::LobbyKey());
}

void LobbyChatPanel::Start() {
  LoginChat();
  // Quick words are offered to moderators only. They go straight to the server, so the checks of
  // OnWordInput don't apply and a half-typed line stays in the input.
  OfferQuickWords(IsModerator(),
                  [this](const QString& word) { SendMessagetoSrv(UIHelper::ChatFaceNewToOld(word)); });
}

void LobbyChatPanel::OnApplicationPause(bool paused) {
  // Coming back from a pause enters the lobby again, as the connection to the room may not have
  // lasted.
  if (!paused) LoginChat();
}

void LobbyChatPanel::LoginChat() {
  ChatManage::Inst().LoginNewChat(ChatManage::LobbyKey());
}

void LobbyChatPanel::SetTopMsg(const Args& args) {
  if (args.size() < 2 || Arg<QString>(args, 1) == CommonTool::GetRoomKeyString(ChatManage::LobbyKey()))
    topMsg->SetTopMsg(Arg<QString>(args, 0));
}

// --- Sending ---

void LobbyChatPanel::OnWordInput(const QString& input) {
  if (IsRefusing()) return;
  const QString text = TrimEnd(input);
  if (text.isEmpty()) return Refuse(u"不能发送空白消息"_s);
  // The limit counts UTF-8 bytes of the input before trimming. A common Chinese character takes
  // three, so 150 bytes hold 50 of them, or 150 plain Latin letters.
  if (input.toUtf8().size() > kLobbyLineBytes && !IsModerator()) return Refuse(u"您输入的字数已超限！"_s);
  // The trimmed text is compared, so adding spaces at the end doesn't make a repeated line new.
  if (text == lastSaid && !IsModerator()) return Refuse(u"不能重复发言"_s);
  if (ChatFaceView::CountEmojis(input) > kMostFaces) return Refuse(u"最多输入3个表情"_s);
  if (IsOffline()) return;
  SendMessagetoSrv(UIHelper::ChatFaceNewToOld(text));
  // This is set only once the line has gone out, so a line held back by the offline check can be
  // tried again.
  lastSaid = text;
  inputField->SetText({});
  OfferKeyboard();
}

void LobbyChatPanel::SendMessagetoSrv(const QString& text) {
  Log::Debug(MT::Chat, u"发送大厅消息 给服务器"_s + text);
  ChatManage::Inst().SendChatInfo(text, ChatManage::LobbyKey());
}

// --- Lines that come ---

void LobbyChatPanel::ClassChatItem(const Args& args) {
  const auto line = Arg<ChatInfoPtr>(args, 0);
  if (!line) return;
  if (line->iType == ChatInfo::Type::AT_Top) return topMsg->SetTopMsg(line->msg_content);
  const bool isNotice = line->m_chatPlayerInfo.dwUid <= 0;
  if (isNotice && line->msg_content.isEmpty()) return;
  // This has to come before the row is built, since it may fill in the head that the row shows.
  if (!isNotice && !line->IsOwn()) DoneOldAvatar(line->m_chatPlayerInfo);
  // Lines are added one at a time and the oldest goes first, so the size can't step past the limit
  // and comparing for equality is enough.
  if (curLobbyChatList.size() == kLobbyLinesKept) {
    curLobbyChatList.erase(curLobbyChatList.begin());
    mLoopListView->Remove(0);
  }
  curLobbyChatList.push_back(line);
  mLoopListView->Add(isNotice ? SetLobbyNotice(*line) : LobbyChatItem::SetItemUI(*line, heads_));

  // While the panel is inactive nothing is counted, because OnEnable jumps to the newest line
  // anyway.
  if (!IsActiveNow()) return;
  if (!mLoopListView->ScrolledUp() || line->IsOwn()) return UpdateRowToLatest();
  ++_unReadNum;
  ButtonUnRead->SetText(UnReadNum() + u"条消息"_s);
  ButtonUnRead->Show();
}

// The caller tells a notice by its missing sender and not by its type, so any type can arrive
// here; those that are neither broadcast nor reminder are labelled as announcements.
QVariantMap LobbyChatPanel::SetLobbyNotice(const ChatInfo& line) {
  const bool isBroadcast = line.iType == ChatInfo::Type::AT_Broadcast;
  const bool isReminder = line.iType == ChatInfo::Type::Reming;
  const bool linked = ChatControl::HasLink(line.msg_content);
  return {{u"mark"_s, isBroadcast  ? u"广播"_s
                      : isReminder ? u"消息"_s
                                   : u"公告"_s},
          {u"tone"_s, isBroadcast  ? u"red"_s
                      : isReminder ? u"blue"_s
                                   : u"yellow"_s},
          {u"text"_s, ChatControl::NoticeText(line.msg_content)},
          {u"color"_s, linked ? ChatControl::kLinkColor.name() : QString()},
          {u"linked"_s, linked}};
}

// A line may come without its sender's head: the profile has it.
void LobbyChatPanel::DoneOldAvatar(ChatPlayerInfo& sender) {
  if (sender.avatarid != 0) return;
  // The first line from a sender adds an empty entry and starts the request. A second line before
  // the answer finds that entry still empty and asks nothing; a third one after it takes the head
  // from the entry.
  const auto [entry, isFirst] = userAvatarDict.try_emplace(sender.dwUid);
  if (const auto& known = entry->second) {
    sender.avatarid = known->id;
    sender.avatar_url = known->url;
  }
  if (!isFirst) return;
  ProfileService::Inst().GetUserInfo(
      QString::number(sender.dwUid), DstEnum::uid, this, [this](const UserPtr& player) {
        userAvatarDict[player->uid] = Avatar{player->avatarid, HeadAddress(*player)};
        // Rows already drawn share this player's image, so loading into it updates them without
        // rebuilding the list.
        heads_.Show(player->uid, player->avatarid, HeadAddress(*player));
      });
}

void LobbyChatPanel::UpdateRowToLatest() {
  _unReadNum = 0;
  ButtonUnRead->Hide();
  mLoopListView->ToLatest();
}

QString LobbyChatPanel::UnReadNum() const {
  return _unReadNum < 99 ? QString::number(_unReadNum) : u"99+"_s;
}

void LobbyChatPanel::OnRowPressed(int index, const QString& what) {
  const ChatInfoPtr line = curLobbyChatList[index];
  const qint64 sender = line->m_chatPlayerInfo.dwUid;
  if (what == u"name") return OpenProfile(sender);
  // Only lines without a player as sender open links; a link typed by a player does nothing when
  // pressed.
  if (what == u"link" && sender <= 0) return ChatControl::OpenLink(line->msg_content);
  if (what == u"menu" || (what == u"hold" && AppRoot::IsPCUI()))
    ShowModeratorMenu(sender, line->msg_content, ChatManage::LobbyKey());
}
