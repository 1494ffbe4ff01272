/*
 * Takes the replies of the record-chess server and brings the record room, the stored moves and
 * the screens in line with them. Process sends a reply either to OnLookedAgain, for a second look
 * at a room, or through a table to the handler of its message. Two copies of a game can exist, the
 * one stored here and the server's, and marks of move lists help decide which one goes on. Shared
 * state is the current record room, LiveCommands with its awaited press and mustLook flag, and
 * what RecordBookCommand keeps. Init must run first, since it registers Process.
 */
#include "live/record_chess/live_net_events.h"

#include <google/protobuf/util/message_differencer.h>

#include "board/rooms/room_manage.h"
#include "engine/frame_loop.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "live/messages/record_chess.pb.h"
#include "live/record_chess/live_commands.h"
#include "live/record_chess/record_book_command.h"
#include "live/record_chess/video_notation_info_manager.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "net/native/nexa_service.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "ui/tips/failure.h"
#include "ui/ui_manager.h"

namespace chess = proto::record_chess;

namespace {

// A reply without an error code is not taken for success, though error_code() alone would give
// just a default.
template <class Reply>
bool IsGranted(const Reply& reply) {
  return reply.has_error_code() && reply.error_code() == 0;
}

LiveRoom& RecordRoom() {
  return *RoomManage::Inst().GetCurRecordBookRoom();
}

GameUserInfoPtr RecordedPlayer(const std::string& name, StoneColor color) {
  auto player = std::make_shared<proto::game::GameUserInfo>();
  player->set_uid(0);
  player->set_nickname(name);
  player->set_globalname(name);
  player->set_avatar(0);
  player->set_stone_color(static_cast<int>(color));
  return player;
}

GameRule RecordedRule(const chess::GameRule& sent) {
  GameRule rule;
  rule.setBoardSize(sent.boardsize() == BS_9 || sent.boardsize() == BS_13 ? sent.boardsize() : BS_19);
  rule.setHandicap(sent.handicap());
  rule.setChineseRule(!sent.has_chinese_rule() || sent.chinese_rule());
  rule.setChessRule(sent.chinese_rule() ? ChessRule::CHINA : ChessRule::JAPAN);
  rule.setTotalTime(sent.total_time());
  rule.setCountdownTime(sent.countdown_time());
  rule.setCountdownCount(sent.countdown_count());
  rule.setAllowRetract(sent.allow_retract());
  rule.SetAllowJudgeSituation(sent.allow_judge_situation());
  rule.setAutoGuessFirst(sent.auto_guess_first());
  rule.setAllowDraw(sent.allow_draw());
  rule.setBetamount(sent.bet_amount());
  rule.setAiLevel(sent.ailevel());
  rule.SetGameType(static_cast<GameType>(sent.game_type()));
  // The server's komi wins. Without one, a handicap game gets 0 and an even one 375 or 650. That
  // choice reads the rule's Chinese flag, so the flag has to be set before.
  rule.setKomi(sent.has_komi() ? sent.komi() : sent.handicap() != 0 ? 0 : rule.chineseRule() ? 375 : 650);
  return rule;
}

// The same room may come as another object, so the keys are compared by their fields and not by
// pointer.
bool IsOpen(const proto::game::RoomKey& key) {
  const LiveRoom& room = RecordRoom();
  return room.roomKey && room.Game().IsInGame() &&
         google::protobuf::util::MessageDifferencer::Equals(*room.roomKey, key);
}

void OnKeptRoomCreated(const chess::CreateRecordChessRoomResponse& reply) {
  if (IsOpen(reply.room_key())) return;  // said twice
  if (IsGranted(reply)) {
    XmlSetting::Inst().SetLiveOperateArray({});
    // The mark of an empty list, so that comparing with the server starts from no moves.
    RecordBookCommand::StartFrom(RecordBookCommand::MarkOf(std::vector<proto::game::SetPieceNotify>()));
    RecordRoom().operatearray.Reset();
  }
  Msgs::Inst().Fire(RecordChessMsg::RECORD_CHESS_CREATE_ROOM,
                    MakeArgs(std::make_shared<const chess::CreateRecordChessRoomResponse>(reply)));
}

// Fills the entered room from one of the two lists. The stored one is replayed if the server's may
// have come from this device, or if this device holds moves the server lacks; otherwise the
// server's list is taken over.
void ReplayMoves(LiveRoom& room, const chess::EnterRecordChessRoomResponse& reply) {
  Log::Info(MT::Live, u"RecordChessMessageID.RECORD_CHESS_ENTER_ROOM,解析记谱序列:"_s +
                          XmlSetting::Inst().LiveOperateArray);
  const auto stored = RecordBookCommand::Stored(reply.room_key());
  const std::vector theirs(reply.set_pieces().begin(), reply.set_pieces().end());
  const bool isOurs = RecordBookCommand::MayBeOurs(RecordBookCommand::MarkOf(theirs));
  if (stored && (isOurs || RecordBookCommand::HasUnsent(reply.room_key(), theirs))) {
    for (const SetOperate& action : *stored) {
      if (action.type == EMOperateType::OT_SKIPROUND)
        room.OnSkipRound(reply.uid());
      else
        room.SetPieceRemote(action.set_piece, reply.uid(), false, 0);
    }
    // When both sides have moves of their own, sending waits until the server's list has been
    // looked at.
    LiveCommands::Inst().mustLook = !isOurs;
    return RecordBookCommand::Keep(room);  // the server may have missed the last of them
  }
  RecordBookCommand::TakeOver(room, theirs);
}

// False unless the service has taken a result whose answer was lost, or another device has ended the game.
template <class Reply>
bool EndIfOver(const Reply& reply) {
  if (reply.error_code() != chess::RE_MRC_ROOM_NO_EXIST) return false;
  const auto stored = RecordBookCommand::Stored(reply.room_key());
  // A refusal brings no moves, so the stored list is compared with an empty one.
  const bool mayLackMoves = RecordBookCommand::HasUnsent(reply.room_key(), {});
  if (stored) RecordBookCommand::StartFrom({});  // nothing more can be sent there
  const bool isOpen = IsOpen(reply.room_key());
  if (isOpen) RecordRoom().Game().SetStatus(GameStatus::GS_UNKNOW);  // how it ended is told by its record
  QString text = u"这盘棋已经结束，棋谱在“我的记谱”里"_s;
  if (mayLackMoves) text += u"。本机记到第%1手，请核对棋谱是否完整"_s.arg(stored->size());
  // A room that is not open and lacks nothing ends without a word to the player.
  if (isOpen || mayLackMoves) UIManager::Inst().ShowCommonTipSmall(text);
  return true;
}

// The link was made anew, or an answer is missing. What this device has goes to the server again, unless the
// player has gone on with the game on another one: then that goes on, or he is asked.
void OnEnteredAgain(const chess::EnterRecordChessRoomResponse& reply, const QString* markThen) {
  if (!IsGranted(reply)) return void(EndIfOver(reply));
  const QString mark = RecordBookCommand::MarkOf(reply.set_pieces());
  // With the room not open here, or a server list that may stem from this device, nobody has to be
  // asked and the stored moves are offered again.
  if (!IsOpen(reply.room_key()) || RecordBookCommand::MayBeOurs(mark))
    return RecordBookCommand::SendStored(reply.room_key(), mark);
  // What was put since is newer than this answer, and has asked for another.
  if (!markThen || !RecordBookCommand::IsNewest(*markThen)) return;
  const std::vector theirs(reply.set_pieces().begin(), reply.set_pieces().end());
  if (!RecordBookCommand::HasUnsent(reply.room_key(), theirs))
    return RecordBookCommand::TakeOver(RecordRoom(), theirs);
  // Both lists hold moves of their own. The flag holds back sending while the player chooses.
  LiveCommands::Inst().mustLook = true;
  FrameLoop::Inst().Cancel(&ChannelMgr::Inst(), u"LookForMissing"_s);  // or he would be asked twice
  Msgs::Inst().Fire(RecordChessMsg::RECORD_CHESS_TWO_LISTS,
                    MakeArgs(std::make_shared<const chess::EnterRecordChessRoomResponse>(reply)));
}

// The player has begun a game of his own since he asked for a room.
bool HasBegunToPlay() {
  const auto& awaited = LiveCommands::Inst().awaited;
  return awaited && !awaited->MayOpen();
}

void OnKeptRoomEntered(const chess::EnterRecordChessRoomResponse& reply) {
  // An answer that is said twice knows nothing of the moves since.
  if (HasBegunToPlay() || RecordRoom().ConnectStatus() != LiveCommands::kEntering) return;
  VideoNotationInfoManager& video = VideoNotationInfoManager::Inst();
  video.VideoFlag = reply.is_video_flag();
  video.phoneNumber = QString::fromStdString(reply.video_phone_number());
  UIManager& ui = UIManager::Inst();
  if (!IsGranted(reply)) {
    const QString closed = u"房间已关闭或不存在，请退出房间"_s;
    NEXAService::Inst().dispatcher->Dispatch(LegacyVespra::MTID_SC_KICK_ROOM_PLAYER, closed);
    return ui.ShowCommonTipSmall(closed);
  }
  const auto explainer = std::make_shared<proto::game::GameUserInfo>();
  explainer->set_uid(reply.uid());
  const GameRule rule = RecordedRule(reply.game_rule());
  video.RangNum = rule.handicap();

  LiveRoom& room = RecordRoom();
  // BeginGame comes first, since the lines below fill in the game it begins.
  room.BeginGame(RecordedPlayer(reply.black_name(), StoneColor::SC_BLACK),
                 RecordedPlayer(reply.white_name(), StoneColor::SC_WHITE), explainer, rule,
                 reply.room_key().room_id(), 1);
  room.m_IsliveDelay = reply.live_delay();
  room.m_IsRecordLiveing = reply.is_live();
  room.roomKey = std::make_shared<proto::game::RoomKey>(reply.room_key());
  Game& game = room.Game();
  game._gameName = QString::fromStdString(reply.room_name());
  game._gameCode = reply.has_chess_id() ? QString::number(reply.chess_id()) : QString();
  game.createtime = reply.room_key().create_time();
  room.GetGameTime().SetGameState(RoomGameStatus::RGS_PLAY);
  game.SetStatus(GameStatus::GS_LAYOUT);
  // Ends the wait that EnterRoom began. From here a repeated answer is stopped by the check at the
  // top.
  room.setConnectStatus(0);
  // Needs the room's key, rule and status in place, and runs before the screen is shown so that
  // the moves are already on the board.
  ReplayMoves(room, reply);

  ui.ShowUI(video.VideoFlag ? UIType::UIGamingRecordBook_Video : UIType::UIGamingRecordBook,
            MakeArgs(video.VideoFlag));
  ui.HideUI(UIType::UIRecordSetting);
}

void OnRoomModified(const chess::ModifyRecordChessRoomInfoResponse& reply) {
  // Told to listeners when the reply has no code, so that it is not mistaken for 0, which means
  // success.
  constexpr int kNoCode = -100;
  if (IsGranted(reply)) {
    LiveRoom& room = RecordRoom();
    room.Game()._gameName = QString::fromStdString(reply.room_name());
    room.UpdatePlayerInfo(RecordedPlayer(reply.black_name(), StoneColor::SC_BLACK),
                          RecordedPlayer(reply.white_name(), StoneColor::SC_WHITE), nullptr);
  }
  Msgs::Inst().Fire(RecordChessMsg::RECORD_CHESS_MODIFY_INFO,
                    MakeArgs(reply.has_error_code() ? reply.error_code() : kNoCode));
}

void OnKeptRoomList(const chess::GetRecordChessRoomResponse& reply) {
  if (HasBegunToPlay()) return;
  Msgs::Inst().Fire(RecordChessMsg::RECORD_CHESS_GET_ROOM,
                    MakeArgs(std::make_shared<const chess::GetRecordChessRoomResponse>(reply)));
}

// A granted reply needs nothing here, because OnMovesAnswered has already dealt with its mark.
void OnMovesTaken(const chess::UpdateRecordChessResponse& reply) {
  if (!IsGranted(reply) && !EndIfOver(reply))
    Log::Warn(MT::Live, u" UpdateRecordChessResponse errorCode :%1"_s.arg(reply.error_code()));
}

void OnResultSet(const chess::SetRecordChessResultResponse& reply) {
  // End type 2 gives reason 1, and a missing type uses the first entry, 0. The table covers types
  // 0 to 5, so a new end type needs an entry too.
  constexpr int kWinReasons[] = {0, 3, 1, 3, 3, 4};  // by the end's type
  Log::Info(MT::Live, u"<color=orange>从服务器收到 RecordChessMessageID.RECORD_CHESS_SET_RESULT</color>"_s);
  // Comes before the general refusal, which would show an error code for a game that has simply
  // ended.
  if (EndIfOver(reply)) return;
  if (!IsGranted(reply))
    return UIManager::Inst().ShowCommonTipSmall(u"判定胜负失败，错误码：%1"_s.arg(reply.error_code()));
  RecordRoom().OnGameResult(static_cast<StoneColor>(reply.winner()), reply.points(),
                            kWinReasons[reply.has_end_type() ? reply.end_type() : 0], {});
  const LiveResultResponse result{0, static_cast<quint32>(reply.uid()), reply.room_key().room_id(),
                                  reply.winner(), reply.points()};
  Msgs::Inst().Fire(RecordChessMsg::MTID_SC_SET_LIVE_RESULT, MakeArgs(result));
}

ReplyTable RecordChessReplies() {
  ReplyTable table;
  table.On(chess::RECORD_CHESS_CREATE_ROOM, OnKeptRoomCreated);
  table.On(chess::RECORD_CHESS_ENTER_ROOM, OnKeptRoomEntered);
  table.On(chess::RECORD_CHESS_MODIFY_INFO, OnRoomModified);
  table.On(chess::RECORD_CHESS_GET_ROOM, OnKeptRoomList);
  table.On(chess::RECORD_CHESS_UPDATE_CHESS, OnMovesTaken);
  table.On(chess::RECORD_CHESS_SET_RESULT, OnResultSet);
  // Static, so that the lambda for the result below can call it without a capture.
  static const auto tell = [] { TellFailure(u"连接记谱服务超时，请稍后重试"_s); };
  for (const int id :
       {chess::RECORD_CHESS_ENTER_ROOM, chess::RECORD_CHESS_MODIFY_INFO, chess::RECORD_CHESS_GET_ROOM})
    table.OnTimeOut(id, tell);
  // These two may have been done all the same.
  table.OnTimeOut(chess::RECORD_CHESS_CREATE_ROOM, [] {
    // Fired without a reply, which tells the listener that the outcome is unknown.
    if (!HasBegunToPlay()) Msgs::Inst().Fire(RecordChessMsg::RECORD_CHESS_CREATE_ROOM);
  });
  table.OnTimeOut(chess::RECORD_CHESS_SET_RESULT, [] {
    tell();
    // The result may have been taken although its answer was lost. Looking again finds that out: a
    // room that is gone leads to EndIfOver.
    if (const LiveRoom& room = RecordRoom(); room.roomKey && room.Game().IsInGame())
      RecordBookCommand::LookAgain(*room.roomKey);
  });
  return table;
}

}  // namespace

// Once for all that went unanswered together.
static void LookForMissingSoon() {
  // The owner and the name are also used by Cancel in OnEnteredAgain, and have to stay the same in
  // both places.
  FrameLoop::Inst().After(&ChannelMgr::Inst(), 1, RecordBookCommand::LookForMissing, u"LookForMissing"_s);
}

static void OnMovesAnswered(const FgwReply& reply) {
  const auto mark = reply.context.As<QString>();
  const auto answer = NetMessage::DecodeProto<chess::UpdateRecordChessResponse>(reply.body);
  // A failed request leaves its moves unconfirmed and leads to a new look at what is missing.
  if (reply.result != 0) return LookForMissingSoon();
  // Confirms the list that went with this request, not what has been put since.
  if (mark && answer && IsGranted(*answer)) RecordBookCommand::Confirm(*mark);
}

static void OnLookedAgain(const FgwReply& reply) {
  const auto mark = reply.context.As<QString>();
  const auto room = NetMessage::DecodeProto<chess::EnterRecordChessRoomResponse>(reply.body);
  if (reply.result != 0) return LookForMissingSoon();
  // A late reply may carry no mark; OnEnteredAgain then gets null and takes over nothing.
  if (room) OnEnteredAgain(*room, mark.get());
}

void LiveNetEvents::Init() {
  FgwNetEvents& net = FgwNetEvents::Inst();
  net.SetHandler(ConstCfg::RECORD_CHESS_SVR, Process);
  net.WelcomeLate(ConstCfg::RECORD_CHESS_SVR, {chess::RECORD_CHESS_ENTER_ROOM});  // it opens nothing then
  QObject::connect(&Session::Inst(), &Session::SignedIn, &Session::Inst(), RecordBookCommand::LoadOwn);
  ChannelMgr& channels = ChannelMgr::Inst();
  QObject::connect(&channels, &ChannelMgr::OnlineStateChanged, &channels, [](ChannelType, ChannelStatus now) {
    // A break may hide moves from another device, so sending waits for a look. The look itself is
    // planned at every change of state.
    if (now == ChannelStatus::Disconnected) LiveCommands::Inst().mustLook = true;
    LookForMissingSoon();
  });
}

void LiveNetEvents::Process(const FgwReply& reply) {
  static const ReplyTable replies = RecordChessReplies();
  const QString name = QString::fromStdString(chess::RecordChessMessageID_Name(reply.messageId));
  Log::Info(MT::Live,
            u"VideoSmartRecordChessNetEvent Process msgID: %1 proto: %2 result : %3"_s.arg(reply.messageId)
                .arg(name)
                .arg(reply.result));
  // Two kinds of enter reply must not open the room: one with a context, which EnterAgain asked
  // for, and a late one. Neither reaches the table.
  if (reply.messageId == chess::RECORD_CHESS_ENTER_ROOM && (reply.context || reply.isLate))
    return OnLookedAgain(reply);
  // Not a return: the table still has to see this reply for its error code.
  if (reply.messageId == chess::RECORD_CHESS_UPDATE_CHESS) OnMovesAnswered(reply);
  replies.Handle(reply.result, reply.messageId, reply.body);
}
