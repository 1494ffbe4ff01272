/*
 * Keeps the player in the chat rooms that his pages want and passes lines between the chat servers
 * and those pages. Entering takes two answers: a look-up names the room's server, then that server
 * lets him in. wanted_, RoomKeySvrInfoDict and inside_ record how far each room has come, and
 * heartbeats or a new connection start the unfinished part again. Notices become ChatInfo records
 * that are fired on Msgs, with the latest lobby lines kept. Sent lines are followed through
 * LostLines until they are seen, and clicked links are sorted by kind and opened.
 */
#include "chat/room/chat_manage.h"

#include <QRegularExpression>
#include <QUrl>

#include <algorithm>
#include <utility>

#include "chat/chat_slots.h"
#include "chat/lost_lines.h"
#include "chat/room/check_illigal_word.h"
#include "chat/room/new_game_chat_commands.h"
#include "chat/room/peer_text.h"
#include "engine/literals.h"
#include "foundation/config/common_info_url_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/common_tool.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "net/messages/error.pb.h"
#include "platform/device.h"
#include "platform/native_utils_wrapper.h"
#include "platform/profile.h"
#include "protocol/transit/messages/transit.pb.h"
#include "state/user_info_data.h"
#include "ui/common/ui_browser_view.h"
#include "ui/ui_manager.h"

// Closes the question of OfferTrendAgain: once the player's own variation has arrived, sending it
// again would double it.
static const QString kOwnTrendArrived = u"OwnTrendArrived"_s;

void ChatManage::Init() {
  Msgs::Inst().Reg(kLinkClicked, this, &ChatManage::OnChatMsgClick);
  // A server forgets who was in its rooms with the connection, and still answers his heartbeats.
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, this, [this](const Args&) { LookUpAgain(); });
  connect(&Session::Inst(), &Session::LoggedOut, this, &ChatManage::Forget);
}

void ChatManage::Forget() {
  wanted_.clear();
  inside_.clear();
  // The heartbeat list is built from this map, so it has to be emptied before RefreshSvrInfo runs.
  // Leaving requests are not sent here.
  RoomKeySvrInfoDict.clear();
  RefreshSvrInfo();
  ClearRecordChatInfo();
  lobbyLines_.clear();
}

// --- Rooms ---

ChatManage::RoomKey ChatManage::LobbyKey() {
  // A key of four zeros stands for the lobby; MessageNotify tells lobby lines from room lines by
  // the same test.
  return CommonTool::GetRoomKey(0, 0, 0, 0);
}

void ChatManage::LoginNewChat(const RoomKey& roomKey) {
  Log::Info(MT::Chat, u"NewChatManager LoginNewChatSvr"_s);
  // Has to come before the insert, because LogoutNewChat also takes the room out of wanted_.
  if (RoomKeySvrInfoDict.contains(roomKey)) LogoutNewChat(roomKey);
  wanted_.insert(roomKey);
  NewGameChatCommands::GetChatSvrInfoByRoomKeyReq(roomKey);
}

void ChatManage::LogoutNewChat(const RoomKey& roomKey) {
  // The request needs the server, which Clearsvr_info forgets in the next step.
  NewGameChatCommands::LeaveRoomReq(roomKey, GetChatSvrInfoByRoomKey(roomKey));
  Clearsvr_info(roomKey);
}

ChatManage::Seat ChatManage::TakeSeat(const RoomKey& roomKey) {
  // The map holds weak pointers, so the pages alone own a seat. The room is left when the last of
  // them gives it up, not when the first one closes.
  std::weak_ptr<const RoomKey>& shared = seats_[roomKey];
  Seat seat = shared.lock();
  // A page can still hold its seat after log-out or after the room was closed, both of which take
  // the room out of wanted_. In that case a full login is needed although the seat exists.
  if (seat && wanted_.contains(roomKey))
    NewGameChatCommands::GetChatSvrInfoByRoomKeyReq(roomKey);  // entering again brings its top message
  else
    LoginNewChat(roomKey);
  if (!seat) shared = seat = std::make_shared<RoomKey>(roomKey);
  return seat;
}

void ChatManage::GiveUpSeat(Seat seat) {
  // A count of 1 means that the parameter is the last owner. The caller has to move its seat in:
  // with a copy left behind the count would be 2 and the room would not be left.
  if (seat && seat.use_count() == 1) LogoutNewChat(*seat);
}

ChatManage::ChatSvrInfo ChatManage::GetChatSvrInfoByRoomKey(const RoomKey& roomKey) const {
  if (const auto found = RoomKeySvrInfoDict.find(roomKey); found != RoomKeySvrInfoDict.end())
    return found->second;
  // Both fields are set, not just left at their default, so the server info that goes out with a
  // request has them present. Lines sent before the look-up is answered carry this one.
  ChatSvrInfo none;
  none.set_server_type(0);
  none.set_server_id(0);
  return none;
}

void ChatManage::Clearsvr_info(const RoomKey& roomKey) {
  // The room has to leave wanted_ too, or the next HeartBeat would ask for its server and enter it
  // again.
  wanted_.erase(roomKey);
  inside_.erase(roomKey);
  RoomKeySvrInfoDict.erase(roomKey);
  RefreshSvrInfo();
}

void ChatManage::RefreshSvrInfo() {
  // Built anew so that a server without rooms drops out. Two rooms on the same server share one
  // entry and so one heartbeat.
  SvrInfoHeartBeatDict.clear();
  for (const auto& [room, server] : RoomKeySvrInfoDict) SvrInfoHeartBeatDict[server] = 0;
}

void ChatManage::HeartBeat() {
  for (const auto& [server, sequence] : SvrInfoHeartBeatDict)
    NewGameChatCommands::HeartBeatReq(sequence, server);
  for (const RoomKey& room : wanted_)  // an answer on the way into it was lost
    if (!inside_.contains(room)) NewGameChatCommands::GetChatSvrInfoByRoomKeyReq(room);
}

void ChatManage::HeartBeatTimeOut() {
  Log::Warn(MT::Chat, u"NewChatManage HeartBeatTimeOut"_s);
  LookUpAgain();
}

void ChatManage::LookUpAgain() {
  // Until a room is entered again, SendChatInfo sends an entry request ahead of a line and
  // HeartBeat repeats the look-up. The server info stays, so lines can still be addressed to the
  // last known server meanwhile.
  inside_.clear();
  for (const RoomKey& room : wanted_) NewGameChatCommands::GetChatSvrInfoByRoomKeyReq(room);
}

void ChatManage::GetChatSvrInfoByRoomKeyRsp(const proto::chat_mgr::GetChatSvrInfoByRoomKeyResponse& reply) {
  if (!reply.has_result() || reply.result() != 0)
    return Log::Error(MT::Chat, u" GetChatSvrInfoByRoomKeyRsp : rsp.errocde: %1"_s.arg(reply.result()));
  if (!wanted_.contains(reply.room_key())) return;  // left meanwhile
  // Stored before the entry request, since EnterRoomRsp accepts the player as inside just for
  // rooms that have a server here.
  RoomKeySvrInfoDict[reply.room_key()] = reply.svr_info();
  RefreshSvrInfo();
  NewGameChatCommands::EnterRoomReq(reply.room_key(), reply.svr_info());
}

void ChatManage::EnterRoomRsp(const proto::chat::EnterRoomResponse& reply) {
  if (reply.result() != 0)
    return Log::Error(MT::Chat, u" EnterRoomRsp : rsp.errocde: %1"_s.arg(reply.result()));
  if (RoomKeySvrInfoDict.contains(reply.room_key()))  // else nobody beats for him there
    inside_.insert(reply.room_key());
  // Entering a room again brings this message again, which TakeSeat relies on when a second page
  // opens the same room.
  if (reply.top_msg().empty()) return;
  Msgs::Inst().Fire(kTopMsg,
                    MakeArgs(PeerText(reply.top_msg()), CommonTool::GetRoomKeyString(reply.room_key())));
}

void ChatManage::LeaveRoomRsp(const proto::chat::LeaveRoomResponse& reply) {
  if (reply.result() != 0) Log::Error(MT::Chat, u" LeaveRoomRequest : rsp.errocde: %1"_s.arg(reply.result()));
}

void ChatManage::RoomCloseNotify(const proto::chat::RoomCloseNotify& notify) {
  // Also takes the room out of wanted_, so nothing tries to enter a closed room again.
  if (notify.has_room_key()) Clearsvr_info(notify.room_key());
}

void ChatManage::HeartBeatRsp(const proto::chat::HeartBeatResponse& reply) {
  if (reply.result() == 0) return;
  Log::Error(
      MT::Chat,
      u" HeartBeatReq : rsp.errocde: %1rsp.local_seq: %2"_s.arg(reply.result()).arg(reply.local_seq()));
}

// --- Sending ---

void ChatManage::SendChatInfo(const QString& text, const RoomKey& roomKey) {
  // A match is reported and logged, but doesn't stop the line from going out.
  if (CheckIlligalWord::Inst().ContentChecked(text)) {
    ChatSlots::Inst().complainOfAdvertisement(text);
    Log::Info(MT::Chat, u"ADINFO"_s + text);
  }
  // The server hears it only from inside, and a page has just been opened.
  const ChatSvrInfo server = GetChatSvrInfoByRoomKey(roomKey);
  if (wanted_.contains(roomKey) && !inside_.contains(roomKey))
    NewGameChatCommands::EnterRoomReq(roomKey, server);
  NewGameChatCommands::SendMessageReq(text, roomKey, server, proto::chat::TYPE_TEXT);
}

void ChatManage::SendTrendInfo(const proto::SetPieceBranch& branch, const RoomKey& roomKey) {
  // Without a connection the request isn't tried at all; the player is asked at once.
  if (!ChannelMgr::Inst().FGWChannelIsConnected()) return OfferTrendAgain(branch, roomKey);
  NewGameChatCommands::SendRefBanchReq(branch, roomKey, GetChatSvrInfoByRoomKey(roomKey),
                                       proto::chat::TYPE_REF_BRANCH);
}

// The trial that it was made in has ended by now, so it is kept nowhere else.
void ChatManage::OfferTrendAgain(const proto::SetPieceBranch& branch, const RoomKey& roomKey) {
  if (!wanted_.contains(roomKey)) return;  // left meanwhile
  // The action holds copies of the branch and the key, since the question stays open after this
  // call. Accepting it goes through SendTrendInfo again, so without a connection the question
  // simply returns.
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = u"网络错误，变化图可能没有发出，是否重新发送？"_s,
       .actionCommit = [this, branch, roomKey] { SendTrendInfo(branch, roomKey); },
       .closeEvent = kOwnTrendArrived});
}

void ChatManage::OnLineAnswered(const SentLine& line, int result) {
  // Its notice tells that it was said, also when the answer gets lost.
  if (!LostLines::Inst().TakeUnseen(line.id) || result == 0) return;
  // A muted player gets no second attempt and the line isn't kept with an error; the place where
  // he wrote is told of the refusal.
  if (result == proto::error::NEC_CHAT_MUTED)
    return emit LostLines::Inst().Refused(LostLines::PlaceOf(line.room));
  // A line can be faster than its player, who enters his rooms anew after a cut link.
  if (result == proto::error::NEC_CHAT_ROOM_NOT_FOUND && wanted_.contains(line.room) && !line.isRepeated) {
    const ChatSvrInfo server = GetChatSvrInfoByRoomKey(line.room);
    NewGameChatCommands::EnterRoomReq(line.room, server);
    return line.variation ? NewGameChatCommands::SendRefBanchReq(*line.variation, line.room, server,
                                                                 proto::chat::TYPE_REF_BRANCH, true)
                          : NewGameChatCommands::SendMessageReq(line.text, line.room, server,
                                                                proto::chat::TYPE_TEXT, true);
  }
  // An answer that got lost may have said that he is muted, so the server is asked; MuteNotifly
  // shows the reply if there is an end time.
  if (result == FgwNetEvents::OverTime) GetMuteInfo();  // perhaps that was the answer
  // A variation can't be kept as text, so it is offered in a question, while a written line goes
  // to LostLines. The two messages there differ because after a timeout the line may have been
  // said, but after another result it was turned down.
  if (line.variation) return OfferTrendAgain(*line.variation, line.room);
  LostLines::Inst().Keep({LostLines::PlaceOf(line.room), line.text}, result == FgwNetEvents::OverTime
                                                                         ? u"网络错误，请稍后重试"_s
                                                                         : u"消息没有发出，请稍后重试"_s);
}

void ChatManage::SendMessageRsp(const proto::chat::SendMessageResponse& reply) {
  // Fetches the end and the reason of the mute for the player; the line itself is dealt with in
  // OnLineAnswered.
  if (reply.result() == proto::error::NEC_CHAT_MUTED) GetMuteInfo();
}

void ChatManage::GetMuteInfo() {
  NewGameChatCommands::GetMuteInfoReq();
}

void ChatManage::MuteNotifly(const proto::chat_mgr::GetMuteInfoResponse& reply) {
  // Without an end there is no mute to tell of, as when the question was asked merely after a
  // timeout.
  if (!reply.has_end_timestamp()) return;
  const QString end = ToolTimeHelper::GetDateTime(reply.end_timestamp()).toString(u"yyyy-MM-dd HH:mm:ss");
  UIManager::Inst().ShowCommonTipSmall(u"您已被封言至%1, 封言原因：%2"_s.arg(end, PeerText(reply.reason())));
}

// --- Lines ---

constexpr int kLongestLine = 4000;  // as much as a moderator can write

static ChatInfoPtr LineOfNotify(const proto::chat::MessageNotify& notify) {
  const proto::chat::ChatInfo& chat = notify.chat_info();
  auto line = std::make_shared<ChatInfo>();
  // The limit is passed here and in MessageNotify alike, so that the text compared by LostLines is
  // cut at the same place as the one shown.
  line->msg_content = PeerText(chat.content(), kLongestLine);
  ChatPlayerInfo& sender = line->m_chatPlayerInfo;
  sender.dwUid = chat.sender_uid();
  sender.userName = PeerName(chat.local_name());
  sender.grade = chat.user_grade();
  sender.gender = chat.gender();
  sender.VIP_type = static_cast<ChatPlayerInfo::VipType>(chat.vip_level());
  sender.spHonor = ChatManage::CalculateHonorSpriteName(notify);
  return line;
}

void ChatManage::MessageNotify(const proto::chat::MessageNotify& notify) {
  const RoomKey& key = notify.room_key();
  // The lobby's key consists of zeros, so a field that is missing has to be told from one that is
  // 0. Otherwise an incomplete key would pass for the lobby.
  if (!key.has_server_type() || !key.has_server_id() || !key.has_room_id() || !key.has_create_time()) return;
  if (!notify.chat_info().has_vip_level()) return;
  // Done before the line is sorted further: the notice proves that the server took it, even if
  // NotifyToChatInfo then drops it for a missing field.
  if (notify.chat_info().sender_uid() == UserInfoData::Inst().Self->uid)
    LostLines::Inst().OnSaid(LostLines::PlaceOf(key), PeerText(notify.chat_info().content(), kLongestLine));
  const bool isLobby = !key.server_type() && !key.server_id() && !key.room_id() && !key.create_time();
  isLobby ? ReceiveLobbyMessage(notify) : NotifyToChatInfo(notify);
}

void ChatManage::ReceiveLobbyMessage(const proto::chat::MessageNotify& notify) {
  const proto::chat::ChatInfo& chat = notify.chat_info();
  // The type stays Unknown and the room stays 0, which marks it as a lobby line.
  const ChatInfoPtr line = LineOfNotify(notify);
  line->m_chatPlayerInfo.avatarid = chat.avatar();
  // A sender without a picture gets the text "null", not an empty address.
  line->m_chatPlayerInfo.avatar_url = chat.avatar_url().empty() ? u"null"_s : PeerText(chat.avatar_url());
  AddLobbyLine(line);
}

void ChatManage::AddLobbyLine(const ChatInfoPtr& line) {
  // Each call adds one line and at the limit drops the oldest, which is at the front, so the size
  // stops at kLobbyLinesKept.
  if (lobbyLines_.size() == kLobbyLinesKept) lobbyLines_.erase(lobbyLines_.begin());
  lobbyLines_.push_back(line);
  Msgs::Inst().Fire(ChatItemMsg::ADD_LOBBY_CHAT_to_List, MakeArgs(line));
}

void ChatManage::NotifyToChatInfo(const proto::chat::MessageNotify& notify) {
  const proto::chat::ChatInfo& chat = notify.chat_info();
  // A notice that lacks one of these fields is dropped without a log entry.
  if (!chat.has_sender_uid() || !chat.has_user_grade() || !chat.has_country() || !chat.has_client_type() ||
      !chat.has_chat_type())
    return;
  const ChatInfoPtr line = LineOfNotify(notify);
  line->SetRoom(notify.room_key());
  // The type alone doesn't bring a variation; its moves are copied further down, if the notice has
  // them.
  line->iType = ConvertChatType(chat.chat_type());
  line->branch_type = chat.branch_type();
  line->branch_num = chat.branch_num();
  line->is_permanent = chat.is_permanent();
  line->voice_seconds = chat.voice_time();
  if (chat.has_set_piece_branch())
    line->set_piece_branch =
        std::make_shared<proto::SetPieceBranch>(ConvertPieceBranch(chat.set_piece_branch()));
  ChatPlayerInfo& sender = line->m_chatPlayerInfo;
  sender.szNick = sender.userName;
  sender.country = chat.country();
  sender.iClientType = chat.client_type();
  sender.gm_visible = chat.is_gm_visible();
  sender.occupation = static_cast<ChatPlayerInfo::OccupationType>(chat.occupation());
  sender.isAI = chat.ai_certification();
  sender.isQu6 = chat.amateur_certification();
  // Has to follow the sender's fields above, as the colour depends on his uid, moderator flag,
  // title and card.
  line->CalculateChatContentColor();
  // Fired before the line is listed, to close a question about sending this variation again.
  if (line->IsOwn() && line->set_piece_branch) Msgs::Inst().Fire(kOwnTrendArrived);
  Msgs::Inst().Fire(ChatItemMsg::ADD_CHAT_to_List, MakeArgs(line));
}

QString ChatManage::CalculateHonorSpriteName(const proto::chat::MessageNotify& notify) {
  const proto::chat::ChatInfo& chat = notify.chat_info();
  // The badge depends on all four values, so without one of them there is no badge, which is
  // better than one worked out from defaults.
  if (!chat.has_occupation() || !chat.has_gender() || !chat.has_user_grade() ||
      !chat.has_amateur_certification())
    return {};
  return UIHelper::AuthenticationSpriteName(chat.occupation(), chat.gender(), chat.user_grade(),
                                            chat.amateur_certification());
}

ChatInfo::Type ChatManage::ConvertChatType(int type) {
  // Any type other than voice and variation is shown as plain words, including types this client
  // doesn't know.
  return type == proto::chat::TYPE_VOICE        ? ChatInfo::Type::Voice
         : type == proto::chat::TYPE_REF_BRANCH ? ChatInfo::Type::RefBranch
                                                : ChatInfo::Type::Word;
}

// The two messages have the same fields under the same numbers.
proto::SetPieceBranch ChatManage::ConvertPieceBranch(const proto::chat::SetPieceBranch& branch) {
  proto::SetPieceBranch copy;
  // The partial forms accept a message that lacks required fields, where the plain ones would
  // report an error.
  copy.ParsePartialFromString(branch.SerializePartialAsString());
  return copy;
}

ChatInfoPtr ChatManage::GetSystemChatInfoByRoomKey(const RoomKey& roomKey, const QString& content) {
  auto line = std::make_shared<ChatInfo>();
  // These defaults suit a plain system line; Announcement_notifyReq replaces the type afterwards.
  // The colour isn't calculated and stays DEFAULT_COLOR.
  line->iType = ChatInfo::Type::Reming;
  line->SetRoom(roomKey);
  line->m_chatPlayerInfo.dwUid = ChatPlayerInfo::kSystem;
  line->msg_content = content;
  return line;
}

static ChatInfo::Type KindOfAnnouncement(proto::chat::AnnouncementType type) {
  switch (type) {
    case proto::chat::AT_GM_PUNISH:
    case proto::chat::AT_GM_JUDGE:
    case proto::chat::AT_WARNING:
      return ChatInfo::Type::AnnounceAndWarning;
    case proto::chat::AT_IMPORTANT:
      return ChatInfo::Type::ImportantAndError;
    case proto::chat::AT_BROADCAST:
      return ChatInfo::Type::AT_Broadcast;
    case proto::chat::AT_TOP:
      return ChatInfo::Type::AT_Top;
    // Kinds without a look of their own become ordinary system lines. AT_POP_UP doesn't get this
    // far, since the caller has already shown it.
    default:
      return ChatInfo::Type::Reming;
  }
}

void ChatManage::Announcement_notifyReq(const proto::chat::AnnouncementNotify& notify) {
  // A type that is newer than this client is parsed as an unknown field.
  if (!notify.has_type() && notify.unknown_fields().empty()) return;
  // A pop-up is shown once as a tip and enters neither a room's list nor the lobby's.
  if (notify.type() == proto::chat::AT_POP_UP)
    return UIManager::Inst().ShowCommonTipSmall(PeerText(notify.content()));
  const ChatInfoPtr line = GetSystemChatInfoByRoomKey(notify.room_key(), PeerText(notify.content()));
  line->iType = KindOfAnnouncement(notify.type());
  // A punishment has its text in a message of its own, which replaces the general content, and the
  // line bears the name of the punished player.
  if (notify.type() == proto::chat::AT_GM_PUNISH) {
    line->msg_content = PeerText(notify.gm_punish_notify().content());
    line->m_chatPlayerInfo.userName = PeerName(notify.gm_punish_notify().punish_name());
  }
  AnnouncementNotifyToClassRoom(line);
}

void ChatManage::AnnouncementNotifyToClassRoom(const ChatInfoPtr& info) {
  // An announcement with a room goes to that room alone. Without one, the second argument shows it
  // in every room, and it is kept with the lobby lines as well.
  if (info->HasRoom()) return Msgs::Inst().Fire(ChatItemMsg::ADD_CHAT_to_List, MakeArgs(info));
  Msgs::Inst().Fire(ChatItemMsg::ADD_CHAT_to_List, MakeArgs(info, true));
  AddLobbyLine(info);
}

void ChatManage::AddGameToLiveChatRecord(const RoomKey& roomKey, const ChatLines& lines) {
  constexpr std::ptrdiff_t kHandedOver = 20;
  recordRoomkey = roomKey;
  // Takes the newest 20 from the end: of 50 lines those at 30 to 49. The minimum keeps the start
  // inside a shorter list, so 5 lines are taken over whole.
  gameToLiveChatRecord.assign(lines.end() - std::min(kHandedOver, std::ssize(lines)), lines.end());
}

ChatLines ChatManage::GetRecordChatInfo(const RoomKey& roomKey) {
  if (!recordRoomkey || CommonTool::GetRoomKeyString(*recordRoomkey) != CommonTool::GetRoomKeyString(roomKey))
    return {};
  // The lines are handed over once: the key is reset and the list is left empty. A call for
  // another room returns before this and leaves them for the right one.
  recordRoomkey.reset();
  return std::exchange(gameToLiveChatRecord, {});
}

// --- Links ---

ChatAnnounceType ChatManage::GetChatMsgAT(const QString& content, QString& result) {
  static const QRegularExpression kQuoted(u"\"([^\"]*)\""_s);
  result.clear();
  if (!content.contains(u"<link=")) return ChatAnnounceType::Text;
  // Takes the first quoted text. If there is none the value is empty, but split still gives one
  // empty piece, so pieces[0] exists and the result is Text.
  const QString value = kQuoted.match(content).captured(1);
  QStringList pieces = value.split(u':');
  if (pieces[0] == u"https" || pieces[0] == u"http") {
    // The whole value is used instead of a piece, because the address has colons of its own.
    result = value;
    return ChatAnnounceType::Link;
  }
  if (pieces[0] == u"room" && pieces.size() >= 5) {
    pieces[1].remove(u'/');
    result = pieces.mid(1, 4).join(u'_');
    return ChatAnnounceType::Room;
  }
  if (pieces[0] == u"news" && pieces.size() >= 2) {
    result = pieces[1];
    return ChatAnnounceType::News;
  }
  return ChatAnnounceType::Text;
}

static std::optional<proto::game::RoomKey> RoomOfLink(const QString& target) {
  const QStringList parts = target.split(u'_');
  if (parts.size() != 4) return std::nullopt;
  // Each conversion reports whether it worked, as toInt also gives 0 for text that is no number.
  // So 1_2_3_4 is a room, while 1_2_x_4 gives nothing.
  bool read[4];
  const auto key = CommonTool::GetRoomKey(parts[0].toInt(&read[0]), parts[1].toInt(&read[1]),
                                          parts[2].toInt(&read[2]), parts[3].toLongLong(&read[3]));
  return std::ranges::count(read, false) == 0 ? std::optional(key) : std::nullopt;
}

static QString NewsAddress(const QString& id) {
  const QString host = CommonInfoUrlManager::Inst().GetCommonInfoXmlUrl("//Root/GameUrl/NewContextUrl",
                                                                        Endpoints::Text(Endpoint::NewsHost));
  // The id comes out of a chat line, so it is encoded: an & in it becomes %26 and can't add a
  // parameter. Both values go into one arg call, which doesn't look for placeholders in the text
  // it has just put in.
  return host + u"/vivoreriv/about?id=%1&type=1&systemversion=%2"_s.arg(
                    QString::fromLatin1(QUrl::toPercentEncoding(id)), Device::Version());
}

static void OpenLinkInBrowser(const QString& url) {
  // The tip is for a failed start of the browser; whether the page loads is not known here.
  if (!NativeUtilsWrapper::OpenURLWithExteralExplore(url))
    UIManager::Inst().ShowCommonTipSmall(u"网页无法打开，请检查系统的默认浏览器"_s);
}

void ChatManage::OnChatMsgClick(const Args& args) {
  // The arguments are the kind and the target in the forms that GetChatMsgAT gives: a news id,
  // four numbers joined by underscores, or a whole address.
  const auto target = Arg<QString>(args, 1);
  switch (Arg<ChatAnnounceType>(args, 0)) {
    case ChatAnnounceType::News:
      if (AppRoot::IsMobilePlat()) return UIBrowserView::OpenURL(NewsAddress(target));
      return OpenLinkInBrowser(NewsAddress(target));
    case ChatAnnounceType::Room:
      // A target that isn't four numbers is ignored without a message.
      if (const auto room = RoomOfLink(target)) ChatSlots::Inst().watchRoom(*room);
      return;
    case ChatAnnounceType::Link:
      return OpenLinkInBrowser(target);
    case ChatAnnounceType::Text:
      return;
  }
}
