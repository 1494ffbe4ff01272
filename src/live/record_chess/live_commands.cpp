/*
 * Builds the requests for rooms in which a real game is recorded, and sends them to the
 * record-chess server. Each request is filled by its own method, then SendRecordChess adds the uid
 * and hands it to the gateway. Nothing waits here, since LiveNetEvents takes the replies. What is
 * left behind for those replies is the awaited press and the room's connect status.
 */
#include "live/record_chess/live_commands.h"

#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"

namespace chess = proto::record_chess;

namespace {

// The context returns with the reply. It matters for entering, where a context marks a second look
// at a room and not a first entry.
template <class Request>
void SendRecordChess(int messageId, qint64 uid, Request& request, RequestContext context = nullptr) {
  request.set_uid(uid);
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::RECORD_CHESS_SVR, ChannelMgr::kAnyServer,
                                       ChannelMgr::kTimeOut, std::move(context));
}

// The clock is never run: the game has its own, beside the real board.
template <class Request>
Request RoomRequest(const StartRecordMessage& room) {
  Request request;
  request.set_room_name(room.GameName.toStdString());
  request.set_black_name(room.BlackPlayerName.toStdString());
  request.set_white_name(room.WhitePlayerName.toStdString());
  chess::GameRule& rule = *request.mutable_game_rule();
  rule.set_handicap(room.GameCondition);
  // Every value but 1 counts as Chinese. The komi below is worked out from this flag and the
  // handicap, so both are set first.
  rule.set_chinese_rule(room.GameRule != 1);
  rule.set_komi(LiveCommands::Komi(rule.chinese_rule(), rule.handicap()));
  rule.set_total_time(3600);
  rule.set_countdown_time(30);
  rule.set_countdown_count(3);
  return request;
}

}  // namespace

int LiveCommands::Komi(bool chineseRule, int handicap) {
  // An even game gets 3.75 or 6.5 points. With a handicap of 3, Chinese rules give 150, while a
  // handicap of 1, or Japanese rules, give 0.
  if (handicap == 0) return chineseRule ? 375 : 650;
  return chineseRule && handicap >= 2 ? 50 * handicap : 0;
}

void LiveCommands::CreateLiveRoomEx(qint64 uid, const StartRecordMessage& room) {
  // Notes the press, so that HasBegunToPlay can tell later whether an answer may still open a
  // page.
  awaited.emplace();
  auto request = RoomRequest<chess::CreateRecordChessRoomRequest>(room);
  request.set_is_live(room.IsLive);
  request.set_is_video_flag(room.IsVideo);
  request.set_video_phone_number(room.warningNumber.toStdString());
  request.set_live_delay(room.liveDelay);
  SendRecordChess(chess::RECORD_CHESS_CREATE_ROOM, uid, request);
}

void LiveCommands::ModifyRoomInfo(qint64 uid, const StartRecordMessage& room, const RoomKey& key) {
  auto request = RoomRequest<chess::ModifyRecordChessRoomInfoRequest>(room);
  *request.mutable_room_key() = key;
  SendRecordChess(chess::RECORD_CHESS_MODIFY_INFO, uid, request);
}

void LiveCommands::GetRoomList(qint64 uid) {
  awaited.emplace();
  chess::GetRecordChessRoomRequest request;
  SendRecordChess(chess::RECORD_CHESS_GET_ROOM, uid, request);
}

void LiveCommands::EnterRoom(qint64 uid, const RoomKey& key) {
  // Must come before the send: an enter reply that finds another status is ignored.
  RoomManage::Inst().GetCurRecordBookRoom()->setConnectStatus(kEntering);
  chess::EnterRecordChessRoomRequest request;
  *request.mutable_room_key() = key;
  SendRecordChess(chess::RECORD_CHESS_ENTER_ROOM, uid, request);
}

// Leaves the connect status alone, and its context keeps the reply from opening the room anew.
void LiveCommands::EnterAgain(qint64 uid, const RoomKey& key, const QString& mark) {
  chess::EnterRecordChessRoomRequest request;
  *request.mutable_room_key() = key;
  SendRecordChess(chess::RECORD_CHESS_ENTER_ROOM, uid, request, std::make_shared<QString>(mark));
}

void LiveCommands::UpdateChess(qint64 uid, const RoomKey& key,
                               const std::vector<proto::game::SetPieceNotify>& moves, const QString& mark) {
  chess::UpdateRecordChessRequest request;
  *request.mutable_room_key() = key;
  request.mutable_set_pieces()->Add(moves.begin(), moves.end());
  SendRecordChess(chess::RECORD_CHESS_UPDATE_CHESS, uid, request, std::make_shared<QString>(mark));
}

void LiveCommands::SetLiveResult(qint64 uid, const RoomKey& key, int winner, int points, int endType) {
  Log::Info(MT::Live, u"<color=orange>Send RecordChessMessageID.RECORD_CHESS_SET_RESULT</color>"_s);
  chess::SetRecordChessResultRequest request;
  *request.mutable_room_key() = key;
  // A winner or end type outside its enum is left unset in the message.
  if (proto::game::StoneColor_IsValid(winner))
    request.set_winner(static_cast<proto::game::StoneColor>(winner));
  request.set_points(points);
  if (chess::EndType_IsValid(endType)) request.set_end_type(static_cast<chess::EndType>(endType));
  SendRecordChess(chess::RECORD_CHESS_SET_RESULT, uid, request);
}
