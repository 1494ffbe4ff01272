// Rooms in which a player keeps the record of a real game (30064), and what doing it by camera costs (20008).
// Such a game is broadcast while it lasts, and ends up among its recorder's records.
#include <QDateTime>

#include "engine/literals.h"
#include "game/messages/game_result.pb.h"
#include "live/messages/record_chess.pb.h"
#include "records/messages/videosmartrecordchesssvr.pb.h"
#include "service/live/broadcasts.h"
#include "service/players/names.h"
#include "service/records/record_store.h"

namespace chess = proto::record_chess;

namespace {

using KeptRoom =
    chess::EnterRecordChessRoomResponse;  // what its recorder is told on entering is all there is
using proto::game::RoomKey;

// Holds no room itself: RoomOf decodes a copy from the `kept_games` row, the methods change that
// copy, and the change lasts only once Save has written it back. So an object can be built afresh
// for a request or a timer.
class KeptGames {
 public:
  explicit KeptGames(Service& service) : service_(service), store_(service.store()) {}

  std::optional<KeptRoom> RoomOf(qint64 uid) const;
  std::optional<KeptRoom> RoomOf(qint64 uid, const RoomKey& key) const;
  // Gives 0 or an error code; `key` is filled in once nothing can refuse the room any more.
  int Create(qint64 uid, const chess::CreateRecordChessRoomRequest& request, RoomKey* key);
  int Rename(KeptRoom& room, const std::string& title, const std::string& black, const std::string& white);
  int Update(KeptRoom& room, const chess::UpdateRecordChessRequest& request);
  void End(const KeptRoom& room, chess::EndType type, int winner, int points);
  void Save(const KeptRoom& room, bool anew = false);
  void Tend();

 private:
  bool IsForgotten(const KeptRoom& room) const;
  void Forget(const KeptRoom& room);
  GameRecord PutAmongRecords(const KeptRoom& room, chess::EndType type, int winner, int points);
  void Show(const KeptRoom& room, int moves, bool anew);
  void EndShow(const KeptRoom& room, const GameRecord& record);

  Service& service_;
  Store& store_;
};

// None when the rules refuse a move.
std::optional<GameRecord> RecordOfRoom(const KeptRoom& room) {
  const chess::GameRule& rule = room.game_rule();
  GameRecord record{.type = GameRecord::KeptByHand,
                    .title = QString::fromStdString(room.room_name()),
                    .black = {.name = QString::fromStdString(room.black_name())},
                    .white = {.name = QString::fromStdString(room.white_name())},
                    .recorder = room.uid(),
                    .handicap = rule.handicap(),
                    .chineseRule = rule.chinese_rule(),
                    .komi = rule.komi()};
  BoardData board;
  // The board places the handicap stones itself, and they are read back from its cells, which run
  // row by row: cell 60 is x = 60 % 19 = 3 and y = 60 / 19 = 3.
  board.Init(BS_19, record.handicap, nullptr, record.komi, record.chineseRule);
  const QString cells = board.GetCurBoardCellData();
  for (int at = 0; at < cells.size(); ++at)
    if (cells[at] == u'1') record.setup.push_back({at % BS_19, at / BS_19, StoneColor::SC_BLACK});
  // With a handicap of 1 there are no extra stones to answer, so Black still begins; from 2 on
  // White does.
  StoneColor next = record.handicap > 1 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
  for (const proto::game::SetPieceNotify& move : room.set_pieces()) {
    const auto color = static_cast<StoneColor>(move.color());
    // A negative x is no point on the board. One such move, or one of neither colour, refuses the
    // whole list.
    if (move.x() < 0 || (color != StoneColor::SC_BLACK && color != StoneColor::SC_WHITE)) return std::nullopt;
    // Two stones of one colour in a row mean that the other side passed: Black, Black is stored as
    // Black, a pass by White, Black. A first stone by the side that doesn't begin gets a pass
    // before it in the same way.
    if (color != next) record.moves.push_back(GoMove::Pass(next));  // the list has no passes
    record.moves.push_back({move.x(), move.y(), color});
    next = ChessUtil::GetOpponentStone(color);
  }
  // Replaying the whole game is what tests the moves against the rules. Update refuses a list for
  // which this gives nothing.
  return record.Position().Replay(&board) ? std::optional(record) : std::nullopt;
}

proto::game::StartSetPieceNotify StartOfRoom(const KeptRoom& room) {
  proto::game::StartSetPieceNotify start;
  start.set_chess_id(room.chess_id());
  proto::game::GameRule& rule = *start.mutable_rule();
  rule.set_boardsize(BS_19);
  rule.set_playing_type(room.game_rule().game_type());
  rule.set_handicap(room.game_rule().handicap());
  rule.set_komi(room.game_rule().komi());
  rule.set_chess_rule(room.game_rule().chinese_rule() ? 1 : 2);
  // Black has to come first: the colour is the number of users added so far, so 1 and then 2, as
  // in a record's winner.
  for (const std::string& name : {room.black_name(), room.white_name()}) {
    proto::game::GameUserInfo& player = *start.add_game_users();
    // The names are free text and belong to nobody's account.
    player.set_uid(0);
    player.set_avatar(Broadcast::kNoHead);
    player.set_nickname(name);
    player.set_globalname(name);
    player.set_grade(Broadcast::kNoGrade);
    player.set_stone_color(start.game_users_size());
  }
  return start;
}

std::optional<KeptRoom> KeptGames::RoomOf(qint64 uid) const {
  // A forgotten room isn't found here, as its uid is NULL. That is what lets its recorder open
  // another one.
  const auto row = store_.One("SELECT room FROM kept_games WHERE uid = ?", {uid});
  return row ? NetMessage::DecodeProto<KeptRoom>(row->Bytes("room")) : std::nullopt;
}

// Also one that was forgotten, unless its record has been deleted.
std::optional<KeptRoom> KeptGames::RoomOf(qint64 uid, const RoomKey& key) const {
  // The uid column can't tell whose a forgotten room is, so the owner is checked below against the
  // uid inside the stored room. A record of 0 is a forgotten room without moves, for which no
  // record was made; it can still be filled.
  const auto row = store_.One(
      "SELECT room FROM kept_games WHERE id = ? AND (uid OR record = 0 OR record IN (SELECT id FROM "
      "records))",
      {key.room_id()});
  const auto room = row ? NetMessage::DecodeProto<KeptRoom>(row->Bytes("room")) : std::nullopt;
  // The creation time must match too, so that a key with the right number but from another room
  // finds nothing.
  return room && room->uid() == uid && room->room_key().create_time() == key.create_time() ? room
                                                                                           : std::nullopt;
}

int KeptGames::Rename(KeptRoom& room, const std::string& title, const std::string& black,
                      const std::string& white) {
  // Only a reserved name counts as bad; the other faults that CheckName may report are let pass.
  const auto isBad = [this](const std::string& name) {
    return CheckName(service_.players(), QString::fromStdString(name), 0) == NameFault::Reserved;
  };
  // A player of the game can't carry the name of an account with an occupation. The title isn't
  // held to this.
  const auto isProfessional = [this](const std::string& name) {
    const Player* player = service_.players().FindByName(QString::fromStdString(name));
    return player && player->occupation != 0;
  };
  if (isBad(title)) return chess::RE_ROOMNAME_EXIST_SENSITIVEWORD;
  if (isBad(black)) return chess::RE_BLACKNAME_EXIST_SENSITIVEWORD;
  if (isBad(white)) return chess::RE_WHITENAME_EXIST_SENSITIVEWORD;
  if (isProfessional(black)) return chess::RE_BLACKNAME_EXIST_ILLEGALITY;
  if (isProfessional(white)) return chess::RE_WHITENAME_EXIST_ILLEGALITY;
  // All checks come before the first change, so a refusal leaves the room as it was. The caller
  // has to save the room afterwards.
  room.set_room_name(title);
  room.set_black_name(black);
  room.set_white_name(white);
  return 0;
}

int KeptGames::Create(qint64 uid, const chess::CreateRecordChessRoomRequest& request, RoomKey* key) {
  constexpr int kRecordChess = 8, kLongestDelay = 20;
  // One open room for a recorder; the UNIQUE uid of the table demands the same.
  if (RoomOf(uid)) return chess::RE_EXIST_MRC_ROOM;
  KeptRoom room;
  if (const int refusal = Rename(room, request.room_name(), request.black_name(), request.white_name()))
    return refusal;
  // Testing and spending the paid use are one statement: no changed row means that there was none.
  // It comes after the other refusals, because a bad name would otherwise cost the recorder his
  // use.
  if (request.is_video_flag() &&
      store_.Run("UPDATE video_notation SET paid = 0 WHERE uid = ? AND paid", {uid}) == 0)
    return chess::RE_NO_LIVE_PERMISSION;
  const qint64 now = QDateTime::currentSecsSinceEpoch();
  key->set_server_type(ConstCfg::RECORD_CHESS_SVR);
  key->set_server_id(1);
  // The row is made before the room is complete, since the room's key needs its id and Save only
  // updates a row that exists.
  key->set_room_id(static_cast<int>(store_.Insert("INSERT INTO kept_games (uid) VALUES (?)", {uid})));
  key->set_create_time(now);
  *room.mutable_room_key() = *key;
  room.set_uid(uid);
  // The room's number keeps games of the same second apart: second 5000 and room 1234 give
  // 5000234. Only rooms whose numbers differ by a multiple of 1000 could meet.
  room.set_chess_id(now * 1000 + key->room_id() % 1000);
  room.set_is_live(request.is_live());
  room.set_is_video_flag(request.is_video_flag());
  room.set_video_phone_number(QString::fromStdString(request.video_phone_number()).left(20).toStdString());
  // The delay is counted in moves, not in seconds: Save and Tend subtract it from the number of
  // stones.
  room.set_live_delay(std::clamp(request.live_delay(), 0, kLongestDelay));
  // The recorder's rules are taken over first, and then what he can't choose is overwritten: the
  // board's size, the type of game and a handicap outside 0 to 9.
  chess::GameRule& rule = *room.mutable_game_rule() = request.game_rule();
  rule.set_boardsize(BS_19);
  rule.set_game_type(kRecordChess);
  rule.set_handicap(std::clamp(rule.handicap(), 0, 9));
  // Besides storing the room, this opens its broadcast, still without moves.
  Save(room);
  return 0;
}

int KeptGames::Update(KeptRoom& room, const chess::UpdateRecordChessRequest& request) {
  constexpr int kRefusedMoves = -12;
  const auto same = [](const auto& a, const auto& b) {
    return a.x() == b.x() && a.y() == b.y() && a.color() == b.color();
  };
  // The request brings the whole list, not just the new moves. It goes on if the old list is its
  // beginning: A B followed by A B C does, but A C or a mere A doesn't, and then the watchers need
  // a rewrite. This must be compared before the old list is replaced.
  const bool goesOn =
      std::ranges::mismatch(room.set_pieces(), request.set_pieces(), same).in1 == room.set_pieces().end();
  *room.mutable_set_pieces() = request.set_pieces();
  // On a refusal the room has changed only in memory; what is stored keeps the last good list.
  if (std::cmp_greater(room.set_pieces_size(), GoPosition::kMostMoves) || !RecordOfRoom(room))
    return kRefusedMoves;
  Save(room, !goesOn);
  return 0;
}

void KeptGames::Save(const KeptRoom& room, bool anew) {
  store_.Run("UPDATE kept_games SET room = ? WHERE id = ?",
             {NetMessage::EncodeProto(room), room.room_key().room_id()});
  // A forgotten room has no broadcast to update. Forgetting it once more stores the completed game
  // under the record it already has.
  if (IsForgotten(room)) return Forget(room);
  // With 50 stones and a delay of 20 the watchers get 30. Below zero nothing is added.
  Show(room, room.set_pieces_size() - room.live_delay(), anew);
}

// `anew`: what the watchers have seen may no longer hold.
void KeptGames::Show(const KeptRoom& room, int moves, bool anew) {
  Broadcasts& broadcasts = Broadcasts::Of(service_);
  Broadcast* shown = broadcasts.Find(room.room_key());
  // There is none at the first save, nor after a restart, so whoever shows a room first also opens
  // its broadcast.
  if (!shown)
    shown = &broadcasts.Open(room.room_key(), proto::broadcast::ROOM_TYPE_PLAYER_LIVE,
                             QString::fromStdString(room.room_name()), StartOfRoom(room));
  shown->SetTitle(room.room_name());
  const auto fill = [&] {
    // Starts from what the broadcast already has, so calling Show again with the same number of
    // moves adds nothing.
    for (int move = shown->Stones(); move < moves; ++move)
      shown->Add(proto::game::GC_SET_PIECE_NOTIFY, room.set_pieces(move));
  };
  // A rewrite also gets a new start message, because the players' names are in it and may have
  // changed.
  anew ? shown->Rewrite(StartOfRoom(room), fill) : fill();
}

GameRecord KeptGames::PutAmongRecords(const KeptRoom& room, chess::EndType type, int winner, int points) {
  // The places must follow the order of EndType, whose value is used as the index.
  constexpr int kReasons[] = {0, 3, 1, 2, 9, 4};  // by the end's type
  // A list that can't be replayed gives an empty record, which isn't stored below.
  GameRecord record = RecordOfRoom(room).value_or(GameRecord());
  // For a room that was forgotten this is the record made then, so that Add gets its id; for
  // others it is 0.
  record.id = store_.Number("SELECT record FROM kept_games WHERE id = ?", {room.room_key().room_id()});
  record.winner = type == chess::RECORD_CHESS_END_DRAW ? 0 : winner;
  record.reason = kReasons[type];
  // A margin must not be negative, or it would be read as an Ending: -2 would mean a win on time,
  // and becomes 0 instead. The upper limit is the whole board, 361 points in hundredths. Points
  // sent with another kind of end are ignored.
  record.points = record.winner == 0                     ? 0
                  : type == chess::RECORD_CHESS_END_CALC ? std::clamp(points, 0, 36100)
                  : type == chess::RECORD_CHESS_END_OT   ? GameRecord::ByTime
                                                         : GameRecord::ByResignation;
  // A game without moves leaves no record, and its id stays as it was, which is 0 for a room that
  // had none.
  if (!record.moves.empty()) record.id = RecordStore(service_).Add(record);
  return record;
}

void KeptGames::End(const KeptRoom& room, chess::EndType type, int winner, int points) {
  // The row is deleted last: both the earlier record's id and the answer of IsForgotten are read
  // from it, and without it the room would count as forgotten and its broadcast would stay open.
  const GameRecord record = PutAmongRecords(room, type, winner, points);
  if (!IsForgotten(room)) EndShow(room, record);
  store_.Run("DELETE FROM kept_games WHERE id = ?", {room.room_key().room_id()});
}

void KeptGames::EndShow(const KeptRoom& room, const GameRecord& record) {
  // The game is over, so the moves held back by the delay are shown before the result. It also
  // makes sure that there is a broadcast for the Find below.
  Show(room, room.set_pieces_size(), false);
  proto::game::SetGameResultNotify result;
  result.set_winner(record.winner);
  result.set_points(record.points);
  result.set_reason(record.reason);
  Broadcasts::Of(service_).Find(room.room_key())->Add(proto::game::GC_SET_GAME_RESULT_NOTIFY, result);
  Broadcasts::Of(service_).CloseWhenLeft(room.room_key());
}

// A game that nobody has ended for hours is drawn, and makes room for the next. Its recorder can still
// complete the record: his device may have gone on without a link.
void KeptGames::Forget(const KeptRoom& room) {
  const GameRecord record = PutAmongRecords(room, chess::RECORD_CHESS_END_DRAW, 0, 0);
  // The broadcast is ended the first time only. This is asked before the update, which clears the
  // uid and thereby makes the room a forgotten one.
  if (!IsForgotten(room)) EndShow(room, record);
  // The room itself stays in the row, so that its recorder can still reach it by its key. Many
  // rows may have a NULL uid in spite of UNIQUE.
  store_.Run("UPDATE kept_games SET uid = NULL, record = ? WHERE id = ?",
             {record.id, room.room_key().room_id()});
}

bool KeptGames::IsForgotten(const KeptRoom& room) const {
  // Number reads a NULL uid as 0. A row that has been deleted counts as forgotten too.
  return !store_.Number("SELECT uid FROM kept_games WHERE id = ?", {room.room_key().room_id()});
}

// The others have their broadcasts, also after a restart.
void KeptGames::Tend() {
  // Eight hours from the room's creation; moves that arrive in the meantime don't extend them.
  constexpr qint64 kLongest = 8 * 3600;
  // Forgotten rooms have a NULL uid and are passed over, so a room is forgotten here once.
  for (const Store::Row& row : store_.Rows("SELECT room FROM kept_games WHERE uid")) {
    const auto room = NetMessage::DecodeProto<KeptRoom>(row.Bytes("room"));
    if (room && room->room_key().create_time() + kLongest < QDateTime::currentSecsSinceEpoch())
      Forget(*room);
    else if (room)
      Show(*room, room->set_pieces_size() - room->live_delay(), false);
  }
}

// A request about the caller's own room; `act` gives the error code.
template <class Request, class Response, class Act>
void OnOwnRoom(Service& service, int messageId, Act act) {
  service.On<Request, Response>(
      ConstCfg::RECORD_CHESS_SVR, messageId,
      [&service, act](const Call& call, const Request& request, Response& response) {
        // `act` gets a copy of the room, and has to save it itself if it changes it.
        KeptGames games(service);
        std::optional<KeptRoom> room = games.RoomOf(call.uid, request.room_key());
        // `act` runs before the code is set, and the uid and the key follow after it. So it may
        // replace the whole response, as entering a room does, without losing them.
        response.set_error_code(room ? act(games, *room, request, response)
                                     : static_cast<int>(chess::RE_MRC_ROOM_NO_EXIST));
        response.set_uid(call.uid);
        *response.mutable_room_key() = request.room_key();
      });
}

// The first use is free, and so is one that was paid for and led to no room.
qint64 VideoPrice(Store& store, const Player& player) {
  constexpr qint64 kPrice = 10000, kWhiteListed = -1;
  // No row means that the feature was never used: 0. Using it sets `paid`, which gives -1 until
  // Create spends it on a room by camera; from then on the row is there without `paid`, and the
  // next use costs 10000.
  const auto uses = store.One("SELECT paid FROM video_notation WHERE uid = ?", {player.uid});
  return player.IsModerator() || player.occupation != 0 || (uses && uses->Int("paid")) ? kWhiteListed
         : uses                                                                        ? kPrice
                                                                                       : 0;
}

}  // namespace

void AddKeptGames(Service& service) {
  using namespace proto::record_chess;
  // Forgotten rooms have no uid, but the record that they have become.
  service.store().Define("kept_games (id INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER UNIQUE, room BLOB)");
  service.store().DefineColumn("kept_games", "record");
  // The first round runs at the start, to reopen the broadcasts of the rooms still open; the later
  // ones mostly look for rooms to forget.
  service.After(0, [&service] { KeptGames(service).Tend(); });
  service.Every(60, [&service] { KeptGames(service).Tend(); });

  service.On<CreateRecordChessRoomRequest, CreateRecordChessRoomResponse>(
      ConstCfg::RECORD_CHESS_SVR, RECORD_CHESS_CREATE_ROOM,
      [&](const Call& call, const auto& request, auto& response) {
        response.set_uid(call.uid);
        response.set_error_code(KeptGames(service).Create(call.uid, request, response.mutable_room_key()));
      });
  service.On<GetRecordChessRoomRequest, GetRecordChessRoomResponse>(
      ConstCfg::RECORD_CHESS_SVR, RECORD_CHESS_GET_ROOM, [&](const Call& call, const auto&, auto& response) {
        response.set_uid(call.uid);
        // The list has one key or none, as a forgotten room isn't offered.
        if (const auto room = KeptGames(service).RoomOf(call.uid))
          *response.add_room_key() = room->room_key();
      });
  OnOwnRoom<EnterRecordChessRoomRequest, KeptRoom>(
      service, RECORD_CHESS_ENTER_ROOM, [](KeptGames&, const KeptRoom& room, const auto&, auto& response) {
        // The stored room is of the very type of this response, so it is sent as it is.
        response = room;
        return 0;
      });
  OnOwnRoom<ModifyRecordChessRoomInfoRequest, ModifyRecordChessRoomInfoResponse>(
      service, RECORD_CHESS_MODIFY_INFO,
      [](KeptGames& games, KeptRoom& room, const auto& request, auto& response) {
        if (const int refusal =
                games.Rename(room, request.room_name(), request.black_name(), request.white_name()))
          return refusal;
        // The names are in the broadcast's start message, which simply adding moves wouldn't
        // change. For a forgotten room, this puts the new names in its record.
        games.Save(room, true);
        response.set_room_name(room.room_name());
        response.set_black_name(room.black_name());
        response.set_white_name(room.white_name());
        *response.mutable_game_rule() = room.game_rule();
        return 0;
      });
  OnOwnRoom<UpdateRecordChessRequest, UpdateRecordChessResponse>(
      service, RECORD_CHESS_UPDATE_CHESS, [](KeptGames& games, KeptRoom& room, const auto& request, auto&) {
        return games.Update(room, request);
      });
  OnOwnRoom<SetRecordChessResultRequest, SetRecordChessResultResponse>(
      service, RECORD_CHESS_SET_RESULT,
      [](KeptGames& games, const KeptRoom& room, const auto& request, auto& response) {
        games.End(room, request.end_type(), request.winner(), request.points());
        // The client gets back what it sent, not the limited margin that went into the record.
        response.set_end_type(request.end_type());
        response.set_winner(request.winner());
        response.set_points(request.points());
        return 0;
      });
}

void AddVideoNotation(Service& service) {
  using namespace VideoSmartRecordChessSvr;
  constexpr int kServer = ConstCfg::SVR_TYPE_VIDEO_SMART_RECORD_CHESS_SVR;
  service.store().Define("video_notation (uid INTEGER PRIMARY KEY, paid INTEGER)");
  service.On<AskVideoNeedMoneyRequest, AskVideoNeedMoneyResponse>(
      kServer, VSRC_REQUEST_ASK_ISNEED_USE_MONEY, [&](const Call& call, const auto&, auto& response) {
        response.set_uid(call.uid);
        // For an unknown uid the price is left unset.
        if (const Player* player = service.players().Find(call.uid))
          response.set_need_money(VideoPrice(service.store(), *player));
      });
  service.On<UseVideoFeatureRequest, UseVideoFeatureResponse>(
      kServer, VSRC_REQUEST_USE_VIDEO_FEATURE, [&](const Call& call, const auto&, auto& response) {
        response.set_uid(call.uid);
        Player* player = service.players().Find(call.uid);
        if (!player) return response.set_error_code(EC_NO_THE_USER);
        // The -1 of those who needn't pay is meant for the question above; here it must not add to
        // their money.
        const qint64 price = std::max<qint64>(0, VideoPrice(service.store(), *player));
        if (player->money < price) return response.set_error_code(EC_MONEY_INSUFFICIENT);
        player->money -= price;
        service.players().Save(*player);
        // A player has one row, so uses don't add up: two of them before a room still allow one
        // room. Those who needn't pay get the mark as well, since Create asks for it without
        // exception.
        service.store().Run("REPLACE INTO video_notation VALUES (?, 1)", {player->uid});
        response.set_error_code(EC_SUCCESS);
        // Says whether money was taken, which it isn't for a first use.
        response.set_is_pay(price > 0);
      });
  service.On<UpReportVSRCSituationRequest, UpReportVSRCSituationResponse>(
      kServer, VSRC_REPORT_VIDEO_RECORD_SITUATION, [](const Call& call, const auto&, auto& response) {
        // The report is acknowledged, and nothing of it is kept.
        response.set_uid(call.uid);
        response.set_error_code(EC_SUCCESS);
      });
}
