// Judgements outside a game on the game server: the web services for a position.

#include "engine/literals.h"
#include "service/analysis/commentary.h"
#include "service/game/estimates.h"
#include "service/game/game_server.h"
#include "service/records/record_store.h"

namespace {

// The 361 points of a board of 19 lines, times 100.
constexpr double kMostKomi = 36100;  // it comes in hundredths
// 3.75 stones are 7.5 points, so JudgePoints can't simply divide this value by 100 as it does the
// others, where 650 gives 6.5.
constexpr int kAreaKomi = 375;       // of a stone, which is two points

// The list of stones and the board that Read replays from it. It is shared, so that a callback can
// hold on to it until the judgement comes.
struct Position {
  GoPosition game;
  BoardData board;
};

// None when the text holds no position that the rules allow.
std::shared_ptr<Position> Read(const QString& cells, int size, int next) {
  const auto position = std::make_shared<Position>();
  // Any number but 2 means black to move.
  const auto color = next == 2 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
  position->game = GoPosition::FromCells(cells, size, color);
  // Replay comes last, as it needs a valid size, and it fills the board while it checks. FromCells
  // can run before the checks because it reads no further than the text goes.
  const bool isGood = proto::game::BoardSize_IsValid(size) && cells.size() == BS_CELLS_MAX &&
                      position->game.Replay(&position->board);
  return isGood ? position : nullptr;
}

// After how many stones the game looked like this; 0 when it never did.
int StonesUntil(const GameRecord& game, const QString& cells) {
  BoardData board;
  game.PositionAfter(0).Replay(&board);
  int stones = 0, taken;
  for (const GoMove& move : game.moves) {
    if (move.IsPass()) continue;
    board.SetCurrStone(move.color);
    board.PutStone(move.x, move.y, taken);
    ++stones;
    // Only the stones are compared, not whose turn it is, and the earliest match counts. The setup
    // before the first move is never compared, so it gives 0 as well.
    if (board.GetCurBoardCellData() == cells) return stones;
  }
  return 0;
}

// It may be running still, and its players ask the game server about it.
std::optional<GameRecord> FindGame(Service& service, qint64 uid, qint64 id) {
  // The result is a copy, so it stays valid when the room or the commentary it came from goes
  // away.
  if (const GameRecord* commented = Commentary::Find(id)) return *commented;
  for (const auto& [number, room] : GameServer::Of(service).Rooms())
    if (id != 0 && room->GameId() == static_cast<quint64>(id)) return room->Record();
  return RecordStore(service).FindFor(uid, id);
}

using Reply = std::function<void(const WebReply&)>;

// A position of a known game is judged as one of that game, so that curve and commentary say the same of it.
void JudgeInItsGame(Service& service, qint64 uid, qint64 gameId, const QString& cells, GoPosition position,
                    const Estimates::JudgementDone& done) {
  Estimates& estimates = Estimates::Of(service);
  const auto game = FindGame(service, uid, gameId);
  // 0 stands for an unknown game, another board size, a position the game never had, or its bare
  // setup. The position is then judged alone, and all its stones are passed as setup, since their
  // order of play is unknown.
  const int stones = game && game->size == position.size ? StonesUntil(*game, cells) : 0;
  if (stones == 0) return estimates.Judge(position, position.moves.size(), done);

  // From here on the game's own list of moves replaces the one read from the text, which has no
  // order of play.
  position = game->PositionAfter(stones);
  // The longer list begins with the same setup and moves as the shorter, so cutting off that
  // length leaves the moves that came next in the game.
  std::vector<GoMove> following = game->PositionAfter(stones + Estimates::kSteadiedBy).moves;
  following.erase(following.begin(), following.begin() + std::ssize(position.moves));
  BoardData board;
  position.Replay(&board);
  // The game's board knows its captures, but JudgePoints adds those of the request to a board that
  // has none. Left in the lead, they would count twice: with 5 taken by black and 2 by white, a
  // lead of 10 goes on as 7, and the captures bring it back to 10.
  const auto withoutCaptures = [done,
                                taken = board.blackTaken() - board.whiteTaken()](GnuGo::Judgement judgement) {
    judgement.lead -= taken;
    done(judgement);
  };
  estimates.Judge(position, game->setup.size(), withoutCaptures, following);
}

int Captures(const Json& stones) {
  return std::clamp(stones.ToInt(), 0, 1000);
}

// The judgement of games, broadcasts and records: points, with the stones captured so far.
void JudgePoints(Service& service, const WebRequest& request, const Reply& reply) {
  const Json body = request.ToJson();
  const Json question = body["pos_judge_req"];
  const qint64 uid = service.players().UidOfSign(body["token"].ToText());
  const int size = question["boardsize"].ToInt();
  // The side to move is set to black here; JudgeInItsGame replaces the whole position when it
  // finds it in the game.
  const auto position = Read(question["statusstring"].ToText(), size, 1);
  // The token and the body must name the same player, and a uid of 0 is refused.
  if (!uid || uid != body["uid"].ToLong() || !position) return reply(WebReply::Status(400));
  const double komi = std::clamp(question["komi"].ToDouble(), -kMostKomi, kMostKomi);
  position->game.komi = komi == kAreaKomi ? 7.5 : komi / 100;
  // Runs when the judgement arrives, after JudgePoints may have returned, so it holds copies of
  // what it needs.
  const auto answer = [position, question, size, komi, reply](const GnuGo::Judgement& judgement) {
    const GoScore score(position->board, judgement.owners, judgement.lead);
    // The board was set up from the text and knows no captures, so they come from the request: 31
    // points of territory and 5 captures are sent as "36". The area in ShuZi gets none.
    const int black = Captures(question["blackcapture"]), white = Captures(question["whitecapture"]);
    const QString owners = QString::fromLatin1(judgement.owners);
    reply(Json::MakeMap(
        {{"result", 0},
         {"max_free_count", ""},
         {"cost_money", 0},
         {"pos_judge_rsp", Json::MakeMap({{"result", 0},
                                          {"fKomi", static_cast<int>(komi)},
                                          {"BlackPoints", QString::number(score.black.territory + black)},
                                          {"WhitePoints", QString::number(score.white.territory + white)},
                                          {"BlackCapture", black},
                                          {"WhiteCapture", white},
                                          {"BoardSize", size},
                                          {"JudgeResultString", owners},
                                          {"ChinaResultString", owners},
                                          {"ShuZi", QString::number(score.black.area)}})}}));
  };
  // Text without a number gives the id 0, which matches no running room.
  JudgeInItsGame(service, uid, body["chess_id"].ToText().toLongLong(), question["statusstring"].ToText(),
                 position->game, answer);
}

// The judgement of finished games: by area under the Chinese rule, else by territory.
void JudgeStones(Service& service, const WebRequest& request, const Reply& reply) {
  const Json question = request.ToJson();
  const int size = question["board_size"].ToInt();
  const auto position = Read(question["status"].ToText(), size, question["cur_stone_color"].ToInt());
  if (!position) return reply(Json::MakeMap({{"ret", 1}}));
  GameServer::Of(service).Engine().Count(position->game, [position, question, size,
                                                          reply](const auto& judgement) {
    // A count that fails gives the same ret 1 as a position that can't be read; no estimate takes
    // its place.
    if (!judgement) return reply(Json::MakeMap({{"ret", 1}}));
    // No lead is passed on, unlike in JudgePoints: the game is over, so the owners alone decide
    // the points.
    const GoScore score(position->board, judgement->owners);
    const bool isArea = question["chess_rule"].ToInt() == proto::game::E_ChineseRule;
    const int black = Captures(question["black_capture"]), white = Captures(question["white_capture"]);
    Json answer = Json::MakeMap({{"ret", 0}});
    if (isArea) answer.Set("chess_rule", "1");
    answer.Set("board_size", QString::number(size));
    answer.Set("komi", question["komi"].ToText());
    // Captures count only by territory: 40 points and 3 captures give "43", while an area of 150.5
    // is sent as it is. The half comes from neutral points, which are shared. Komi is sent back
    // beside the points and not added to them.
    answer.Set("black_points", QString::number(isArea ? score.black.area : score.black.territory + black));
    answer.Set("white_points", QString::number(isArea ? score.white.area : score.white.territory + white));
    answer.Set("black_capture", QString::number(black));
    answer.Set("white_capture", QString::number(white));
    answer.Set("judge_status", QString::fromLatin1(judgement->owners));
    reply(answer);
  });
}

}  // namespace

// The handlers keep a reference to the service, which must outlive them. They answer through
// reply, which may be called after the handler itself has returned.
void AddJudgement(Service& service) {
  for (const char* path : {"/cgi/BroadcastPositionalJudgement", "/cgi/PositionalJudgement"})
    service.WebLater(QString::fromLatin1(path), [&service](const WebRequest& request, const Reply& reply) {
      JudgePoints(service, request, reply);
    });
  service.WebLater(
      u"/fcgi-bin/PosJudge/PositionalJudgement.exe"_s,
      [&service](const WebRequest& request, const Reply& reply) { JudgeStones(service, request, reply); });
}
