/*
 * Builds the local game from what the server sends, either when it starts or when it is fetched
 * again. Both ways go through Build, which reads the rule and the moves, tries them in a separate
 * room and only then changes the shared one. A game that can't be built gives false and leaves the
 * shared room's board and clocks as they were. After a fetch, the sequence number and the players'
 * remaining times are put on top, because Build resets the clocks.
 */
#include "game/session/game_service.h"

#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/settings/app_data.h"
#include "game/session/game_result_data.h"
#include "game/session/player_mgr.h"
#include "state/game_svr_mgr.h"

namespace {

using Moves = GameService::Moves;

StoneColor ColorOf(const proto::game::StoneMove& move) {
  return static_cast<StoneColor>(move.color());
}

bool IsOnBoard(const proto::game::StoneMove& move, int boardSize) {
  // A missing x becomes -1 and so fails the range check, where the default could pass for a real
  // column.
  return GameService::IsMove(move.has_x() ? move.x() : -1, move.y(), move.color(), boardSize);
}

// None when the game can't be played by it.
std::optional<GameRule> ReadRule(const proto::game::GameRule& record, const Moves& moves) {
  const int size = record.boardsize();
  // Checked before anything else is read, since the size later bounds every stone.
  if (size < 1 || size > BS_MAX) return std::nullopt;
  constexpr int kMine = 4;
  GameRule rule;
  rule.SetGameType(static_cast<GameType>(record.playing_type()));
  rule.SetSceneType(record.additional_rule() == kMine ? SceneType::GT_GO_MINE : SceneType::GT_NONE);
  rule.setHandicap(record.handicap());
  rule.setKomi(record.komi());
  rule.setTotalTime(record.jushi_time());
  rule.setCountdownTime(record.dumiao_time());
  rule.setCountdownCount(record.dumiao_num());
  rule.setAllowRetract(record.allow_retract());
  // The server only says whether taking back is allowed, the number of times is fixed here: 3 or
  // 0. Draws below work the same way.
  rule.setAllowRetractCount(record.allow_retract() ? 3 : 0);
  rule.setAllowDraw(record.allow_draw());
  rule.setAllowDrawCount(record.allow_draw() ? 3 : 0);
  rule.SetAllowJudgeSituation(record.allow_judge_situation());
  rule.setBoardSize(size);
  rule.SetAdditionRuleType(static_cast<AdditionalRuleType>(record.additional_rule()));
  rule.setForcePoint(record.force_calculate_hand_limit());
  rule.setChessRule(static_cast<ChessRule>(record.chess_rule()));
  rule.setChineseRule(rule.IsChinaRule());
  // Handicap stones belong to the starting position and so go into the rule; the other moves are
  // left to MakeSetpiece. One stone off the board rejects the whole rule.
  for (const auto& move : moves) {
    if (move.flag() != proto::game::E_HANDICAP) continue;
    if (!IsOnBoard(move, size)) return std::nullopt;
    rule.initPieces()->push_back(std::make_shared<SetPiece>(move.x(), move.y(), ColorOf(move)));
  }
  return rule;
}

int CountPasses(const Vector<SetPieceAction>& actions) {
  return static_cast<int>(std::count_if(actions.begin(), actions.end(), [](const SetPieceAction& action) {
    return action.actiontype == StoneAction::ST_SKIPROUND;
  }));
}

// Used for the trial and for the real room alike, so that what passed the trial is done in the
// same steps again. BeginGame comes first, then OnReconn gets the moves, and the round is set last
// from the number of passes.
void Play(PlayRoom& room, const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameRule& rule,
          const Vector<SetPieceAction>& actions) {
  room.BeginGame(black, white, rule);
  room.OnReconn(black, white, rule, actions, false);
  room.GetChessData().boardData().setCurrentRound(CountPasses(actions));
}

// Whether the board takes every move: tried in a room of its own.
bool CanBePlayed(const GameUserInfoPtr& black, const GameUserInfoPtr& white, const GameRule& rule,
                 const Vector<SetPieceAction>& actions) {
  PlayRoom trial;
  Play(trial, black, white, rule, actions);
  // Passes put no stone down and are left out of the count. Ten actions with two passes must give
  // 8 rounds; if the board refused one stone it would be 7, and the game is rejected.
  return trial.GetMainTotalRound() == actions.size() - CountPasses(actions);
}

// Fields the message lacks stay unset in the key.
template <class M>
RoomKeyPtr RoomKeyOf(const M& message) {
  auto key = std::make_shared<proto::game::RoomKey>();
  if (message.has_server_type()) key->set_server_type(message.server_type());
  if (message.has_server_id()) key->set_server_id(message.server_id());
  if (message.has_room_id()) key->set_room_id(message.room_id());
  if (message.has_room_create_time()) key->set_create_time(message.room_create_time());
  return key;
}

// Both messages describe the game by the same fields.
template <class M>
bool Build(const M& message, const proto::game::GameRule& record, const Moves& played, bool isStart) {
  PlayerMgr& players = PlayerMgr::Inst();
  // The players have to be replaced before the checks, because black and white are looked up among
  // them. The old ones are kept to be put back if a check fails.
  const auto before = players.game_users;
  players.SetGameUserInfo(message.game_users());
  if (isStart) players.SetBlackUid(record.black_uid());
  const GameUserInfoPtr black = players.BlackUserInfo(), white = players.WhiteUserInfo();
  // Handicap stones are read from the message itself and not from played, which is empty when a
  // game starts.
  const auto rule = ReadRule(record, message.stone_moves());
  const auto actions = rule ? GameService::MakeSetpiece(played, rule->boardSize()) : std::nullopt;
  const bool isPlaceKnown = GameSvrMgr::Inst().Server_type != 0;  // else no stone would get there
  // The order matters: actions exist only if the rule was read, so the trial at the end may
  // dereference both players, the rule and the actions.
  if (!isPlaceKnown || !black || !white || !actions || !CanBePlayed(black, white, *rule, *actions)) {
    players.game_users = before;
    return false;
  }

  // From here on nothing can be refused any more, and the shared state is changed.
  GameSvrMgr::Inst().SetChessID(message.chess_id());
  GameSvrMgr::Inst().SetCreateTime(message.room_create_time());
  const auto room = RoomManage::Inst().PlayRoomInst();
  room->roomKey = RoomKeyOf(message);
  room->GetBoardOpStatus().reset();
  Play(*room, black, white, *rule, *actions);
  // The invitation type comes from the message and not from the rule record, so ReadRule could not
  // set it.
  room->Game().rule().SetInviteType(static_cast<InviteType>(message.invite_type()));

  GameTimeData& clocks = room->GetGameTime();
  // Clears the last game's clocks before the new players and times are entered.
  clocks.Reset();
  clocks.SetPlayerUid(black->uid(), white->uid());
  clocks.InitBothGameTime(record.jushi_time(), record.dumiao_time(), record.dumiao_num(),
                          record.offline_timeout_time());
  return true;
}

// Takes the four values together or not at all, because a missing one would be read as its default
// and overwrite a running clock.
void SynFromPlayer(GameTimeData& clocks, int color, const proto::game::GameUserInfo& player) {
  if (player.has_remaining_jushi_time() && player.has_remaining_dumaio_time() &&
      player.has_remaining_dumiao_num() && player.has_remaining_offline_time())
    clocks.SynGameTime(color, player.remaining_jushi_time(), player.remaining_dumaio_time(),
                       player.remaining_dumiao_num(), player.remaining_offline_time());
}

}  // namespace

// Coordinates count from 0, so on a board of 19 the last valid one is 18. The colour must also be
// that of a stone.
bool GameService::IsMove(int x, int y, int color, int boardSize) {
  return x >= 0 && y >= 0 && x < boardSize && y < boardSize &&
         ChessUtil::IsStone(static_cast<StoneColor>(color));
}

// Keeps passes and normal moves in the order sent and skips other flags, such as handicap stones,
// which ReadRule has taken. A normal move off the board voids the whole list, since the position
// after it would be wrong.
std::optional<Vector<SetPieceAction>> GameService::MakeSetpiece(const Moves& moves, int boardSize) {
  Vector<SetPieceAction> actions;
  for (const auto& move : moves) {
    if (move.flag() == proto::game::E_PASS) {
      // A pass has no point, so its coordinates are not checked and 0, 0 is only a filler.
      actions.push_back(SetPieceAction(StoneAction::ST_SKIPROUND, ColorOf(move), 0, 0));
    } else if (move.flag() == proto::game::E_NOMAL_MOVE) {
      if (!IsOnBoard(move, boardSize)) return std::nullopt;
      actions.push_back(SetPieceAction(StoneAction::ST_SETPIECE, ColorOf(move), move.x(), move.y()));
    }
  }
  return actions;
}

bool GameService::NotifyStartGame(const proto::game::StartSetPieceNotify& notify) {
  // A starting game has no played moves, hence the empty list. Nothing below happens if the game
  // can't be built.
  if (!Build(notify, notify.rule(), {}, true)) return false;
  constexpr int kMatch = 3, kAutoMatch = 7;
  const int type = notify.rule().playing_type();
  // Type 3 is stored as 7, any other type as it came.
  AppData::Inst().SetChessGameType(type == kMatch ? kAutoMatch : type);
  GameResultData::Inst().PlayerGameResult = {};
  // Set last, when board and clocks are ready. The game heartbeat looks at this state and is only
  // sent while it is RGS_PLAY.
  RoomManage::Inst().PlayRoomInst()->GetGameTime().SetGameState(RoomGameStatus::RGS_PLAY);
  return true;
}

bool GameService::GameRecoonect(const proto::game::FetchGameEnvResponse& env) {
  Log::Info(MT::Game, u"GameRecoonect start:  "_s);
  GameTimeData& clocks = RoomManage::Inst().PlayRoomInst()->GetGameTime();
  // Read before Build resets the clocks. It is used below when the answer brings no sequence
  // number.
  const int known = clocks.GetCheckSyn().Seq;
  // An answer that doesn't name black is refused before Build touches the players.
  if (!env.game_rule().has_black_uid() || !Build(env, env.game_rule(), env.stone_moves(), false)) {
    Log::Error(MT::Game, u"GameRecoonect exception:  the game can't be rebuilt"_s);
    return false;
  }
  // Must follow Build. GameRequests compares this number with the one stored in a request to see
  // whether the board is still the same.
  clocks.SetCheckSyn(env.check_syn().has_syn_seq_id() ? env.check_syn().syn_seq_id() : known, 0);
  const PlayerMgr& players = PlayerMgr::Inst();
  // Both players exist at this point, as Build fails without black or white. Their own remaining
  // times replace the full times that Build has set from the rule.
  for (const int color : {1, 2}) SynFromPlayer(clocks, color, *players.ByColor(color));
  const GameUserInfoPtr opponent = players.OpponentUserInfo();
  if (opponent && opponent->is_offline()) clocks.SetOffLinePlayerUid(opponent->uid());
  Log::Info(MT::Game, u"GameRecoonect end "_s);
  return true;
}

// The counterpart of SynFromPlayer for the countdown notice, whose fields are spelled differently.
// Here too one missing value leaves the clock alone.
void GameService::SynGameTime(int color, const proto::game::GameCountdownNotify& countdown) {
  if (countdown.has_remaining_jushi_time() && countdown.has_remaining_dumiao_time() &&
      countdown.has_remaining_dumiao_num() && countdown.has_remaining_offline_time())
    RoomManage::Inst().PlayRoomInst()->GetGameTime().SynGameTime(
        color, countdown.remaining_jushi_time(), countdown.remaining_dumiao_time(),
        countdown.remaining_dumiao_num(), countdown.remaining_offline_time());
}

void GameService::SynGameTimeOf(qint64 uid, const proto::game::GameCountdownNotify& countdown) {
  const GameUserInfoPtr black = PlayerMgr::Inst().BlackUserInfo();
  // Black is recognised by uid and everyone else is taken as white: if black is 7, then 7 gives
  // colour 1 and 8 gives 2. When black is unknown the result is also 2.
  SynGameTime(black && black->uid() == uid ? 1 : 2, countdown);
}
