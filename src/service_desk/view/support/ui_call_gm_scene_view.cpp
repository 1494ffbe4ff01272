/*
 * Lets moderators follow many conversations at once, with one of them open. Each uid in
 * _SessionList has its messages and a row in sessions, both made by AddSession. Incoming messages
 * go into the list of their conversation; the open one also shows them, while the others raise
 * their unread number. That number is the count of messages minus ReadIndex, so code that adds to
 * a list must also decide whether ReadIndex moves. Names and heads come later from the profile
 * service and are then filled in.
 */
#include "service_desk/view/support/ui_call_gm_scene_view.h"

#include "foundation/msgs.h"
#include "http/pictures/image_loader.h"
#include "players/profile/profile_service.h"
#include "service_desk/moderator/gm_commands.h"
#include "service_desk/support/support_outbox.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

// A page with fewer than this also tells that nothing older is left.
constexpr int _GetCount = 20;  // messages of one page

void UICallGMSceneView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageCallGM);
}

void CallGMSceneControl::Start() {
  sessions->OnPress(this, [this](int index) { GetChat(sessions->Value(index, u"uid"_s).toLongLong()); });
  Msgs::Inst().Reg(CallGMSceneMsg::SC_ADD_SESSION, this, [this](const Args& args) {
    const auto uids = Arg<QList<qint64>>(args, 0);
    for (auto uid = uids.rbegin(); uid != uids.rend(); ++uid) AddSession(*uid);
  });
  PCGMCommand::Inst().CheckHaveGMMessage();
}

// --- Names and heads ---

const CallGMSceneControl::GMPlayerInfo& CallGMSceneControl::InfoOf(qint64 uid) {
  GMPlayerInfo& info = _UidPlayerInfo[uid];
  // The head marks an entry as already asked for. It is set before the request, so further calls
  // while the profile is on its way don't ask again. The returned reference stays good, as a
  // std::map doesn't move its entries.
  if (info.head) return info;
  info = {QString::number(uid), new UIImage(this)};
  ProfileService::Inst().GetUserInfo(info.name, DstEnum::uid, this, [this, uid](const UserPtr& player) {
    ImageLoader::Inst().SetPlayerHead(*player, _UidPlayerInfo[uid].head);
    ShowName(uid, player->userName);
  });
  return info;
}

void CallGMSceneControl::ShowName(qint64 uid, const QString& name) {
  _UidPlayerInfo[uid].name = name;
  // A sender may be a moderator, who has no row among the conversations.
  if (_SessionList.contains(uid)) sessions->SetValue(RowOf(uid), u"name"_s, name);
  if (uid == _CurSession) SetPartner(name);
  // Each row holds its own copy of the name, so all are searched. Heads need no such walk, since
  // the rows share one UIImage per uid.
  for (int row = 0; row < mLoopListView->Count(); ++row)
    if (mLoopListView->Value(row, u"sender"_s).toLongLong() == uid)
      mLoopListView->SetValue(row, u"title"_s, name);
}

// All moderators speak from the same side.
void CallGMSceneControl::NameSender(const GMMessageDto& message, QVariantMap& row) {
  const GMPlayerInfo& sender = InfoOf(message.sender_uid);
  // In the conversation of player 1001, a message from 1001 gives false and one from 2002 gives
  // true, whichever moderator that is. OnRowPressed opens no menu on rows marked this way.
  row[u"own"_s] = message.sender_uid != message.session_uid;
  row[u"title"_s] = sender.name;
  row[u"head"_s] = QVariant::fromValue(sender.head);
}

// --- The list of conversations ---

void CallGMSceneControl::AddSession(qint64 uid) {
  // Zero stands for no open conversation and can't be a key. A uid that is already listed is
  // passed over, so the same list of sessions may come repeatedly.
  if (uid == 0 || !_SessionList.try_emplace(uid).second) return;
  const GMPlayerInfo& player = InfoOf(uid);
  sessions->Add({{"uid", QString::number(uid)},
                 {"name", player.name},
                 {"head", QVariant::fromValue(player.head)},
                 {"unread", 0},
                 {"open", false}});
  PCGMCommand::Inst().GetUnreadMessage(uid);
}

void CallGMSceneControl::CheackUnreadMessageNumber(qint64 uid) {
  const GMMessageList& list = _SessionList[uid];
  // With 12 messages and a ReadIndex of 9 this is 3, and the conversation moves to the top. The
  // uid must already be in _SessionList, or the lookup above would add it without a row.
  const int unread = list.Count() - list.ReadIndex;
  sessions->SetValue(RowOf(uid), u"unread"_s, unread);
  if (unread > 0) sessions->Move(RowOf(uid), 0);
}

void CallGMSceneControl::GetChat(qint64 uid) {
  if (_CurSession) sessions->SetValue(RowOf(_CurSession), u"open"_s, false);
  // Must come before GetHistoryChat, which asks for the conversation named here.
  _CurSession = uid;
  ClearChat();
  SetPartner(sessions->Value(RowOf(uid), u"name"_s).toString());
  sessions->SetValue(RowOf(uid), u"open"_s, true);
  // The last page of the previous conversation may have hidden it.
  btnEarlier->Show();
  GMMessageList& list = _SessionList[uid];
  list.empty() ? GetHistoryChat() : PCGMCommand::Inst().CheckReadGMMessage(uid, list.back().seq);
  // Moved before the count is taken, so the row shows 0 unread.
  list.ReadIndex = list.Count();
  CheackUnreadMessageNumber(uid);
  for (const GMMessageDto& message : list) ShowMessage(message);
  mLoopListView->ToLatest();
  OnNewPlace(false);
  OfferKeyboard();
}

// --- Messages ---

void CallGMSceneControl::AddUnreadChat(const Messages& messages) {
  // AddChat would otherwise start a conversation for a uid that isn't listed.
  for (const GMMessageDto& message : messages)
    if (_SessionList.contains(message.session_uid)) AddChat(message);
}

void CallGMSceneControl::AddChat(const GMMessageDto& message) {
  const qint64 uid = message.session_uid;
  if (!_SessionList.contains(uid)) return AddSession(uid);  // it comes again among the unread ones
  GMMessageList& list = _SessionList[uid];
  // The same message can come both as a notice and among the unread ones.
  if (list.Recognise(message)) return;
  list.push_back(message);
  // ReadIndex stays behind here, which makes the message count as unread.
  if (uid != _CurSession) return CheackUnreadMessageNumber(uid);
  list.ReadIndex = list.Count();
  ShowMessage(message);
}

void CallGMSceneControl::GetHistoryChat() {
  if (_CurSession)
    PCGMCommand::Inst().GetHistoryMessage(_CurSession, _SessionList[_CurSession].CountAtServer(), _GetCount);
}

void CallGMSceneControl::GetMissedChat() {
  for (const auto& [uid, list] : _SessionList) {
    PCGMCommand::Inst().GetUnreadMessage(uid);
    // What another moderator has said or answered isn't among the unread ones.
    if (uid == _CurSession || !list.empty()) PCGMCommand::Inst().GetHistoryMessage(uid, 0, _GetCount);
  }
  PCGMCommand::Inst().CheckHaveGMMessage();
}

// The newest page also comes after a cut link. What is missing there hasn't been read, unlike what is older.
void CallGMSceneControl::AddHistoryChat(const Messages& messages) {
  // An empty page names no conversation and is taken as the answer for the open one. If none is
  // open, the lookup of 0 below finds nothing.
  const qint64 uid = messages.empty() ? _CurSession : messages.front().session_uid;
  const bool isOpen = uid == _CurSession;
  if (isOpen) btnEarlier->SetVisible(messages.size() >= _GetCount);
  const auto session = _SessionList.find(uid);
  if (session == _SessionList.end()) return;
  GMMessageList& list = session->second;
  const int unread = list.Count() - list.ReadIndex;
  const Messages fresh = TakeNew(list, messages);
  for (const GMMessageDto& message : fresh) {
    const int place = list.PlaceOf(message);
    list.insert(list.begin() + place, message);
    // Decides whether a message counts as read. With 10 held and all read, one put in at 4 moves
    // ReadIndex to 11 and leaves 0 unread; one put in at 10 leaves it, giving 1 unread. Place 0
    // covers older messages when nothing has been read yet. This relies on the newest coming
    // first: each older one then lands at 0 again, while in the other order the second would land
    // at 1 and count as unread.
    if (isOpen || place == 0 || place < list.ReadIndex) ++list.ReadIndex;
    if (isOpen) ShowMessage(message, place);
  }
  if (list.Count() - list.ReadIndex != unread) CheackUnreadMessageNumber(uid);
  // Goes on page by page until the gap is closed or a page brings nothing new.
  if (const int after = list.CountAfterGap(); after && !fresh.empty())
    PCGMCommand::Inst().GetHistoryMessage(uid, after, _GetCount);
}

bool CallGMSceneControl::SendMessage(const QString& text) {
  if (!_CurSession) return false;
  GMMessageList& list = _SessionList[_CurSession];
  GMMessageDto message = GMMessageDto::Own(_CurSession, text, 0);
  // What failed may have arrived all the same: written once more, it can have the number of that.
  const auto failed = std::ranges::find_if(list, [&](const GMMessageDto& held) {
    return held.state == GMMessageDto::Failed && held.content == text;
  });
  // If the last number is 40, a new text gets 41; if the same text failed before as 37, it takes
  // 37 again.
  message.seq = failed == list.end() ? list.LastNumber() + 1 : failed->seq;
  list.push_back(message);
  list.ReadIndex = list.Count();
  ShowMessage(message);
  // Uid and id are copied because another conversation may be open when the answer comes. The
  // result is still noted in the right list, and ShowState then finds no row to change. The
  // message has to stay in its list until then, as the result of Find is used directly.
  const auto settle = [self = QPointer(this), uid = _CurSession, id = message.id](bool isSent) {
    if (!self) return;
    GMMessageDto& written = *self->_SessionList[uid].Find(id);
    written.Settle(isSent);
    self->ShowState(written);
  };
  // Sent last, so that the answer finds the message in the list and on the screen.
  SupportOutbox::Inst().Send(_CurSession, text, 0, settle);
  return true;
}
