// Judgements outside a game on the game server: the web services for a position, and the recommended line for
// a record.
#include <QRegularExpression>

#include <cmath>

#include "analysis/messages/kairo.pb.h"
#include "engine/literals.h"
#include "service/game/game_server.h"

namespace {

constexpr double kMostKomi = 36100;  // it comes in hundredths

struct Position {
  GoPosition game;
  BoardData board;
};

// None when the text holds no position that the rules allow.
std::shared_ptr<Position> Read(const QString& cells, int size, int next) {
  const auto position = std::make_shared<Position>();
  const auto color = next == 2 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
  position->game = GoPosition::FromCells(cells, size, color);
  const bool isGood = proto::game::BoardSize_IsValid(size) && cells.size() == BS_CELLS_MAX &&
                      position->game.Replay(&position->board);
  return isGood ? position : nullptr;
}

using Reply = std::function<void(const WebReply&)>;

int Captures(const Json& stones) {
  return std::clamp(stones.ToInt(), 0, 1000);
}

// The judgement of games, broadcasts and records: points, with the stones captured so far.
void JudgePoints(Service& service, const WebRequest& request, const Reply& reply) {
  const Json body = request.ToJson();
  const Json question = body["pos_judge_req"];
  const qint64 uid = service.players().UidOfSign(body["token"].ToText());
  const int size = question["boardsize"].ToInt();
  const auto position = Read(question["statusstring"].ToText(), size, 1);
  if (!uid || uid != body["uid"].ToLong() || !position) return reply(WebReply::Status(400));
  GameServer::Of(service).Engine().Judge(position->game, [position, question, size,
                                                          reply](const GnuGo::Judgement& judgement) {
    const GoScore score(position->board, judgement.owners);
    const int black = Captures(question["blackcapture"]), white = Captures(question["whitecapture"]);
    const QString owners = QString::fromLatin1(judgement.owners);
    reply(Json::MakeMap(
        {{"result", 0},
         {"max_free_count", ""},
         {"cost_money", 0},
         {"pos_judge_rsp", Json::MakeMap({{"result", 0},
                                          {"fKomi", static_cast<int>(std::clamp(question["komi"].ToDouble(),
                                                                                -kMostKomi, kMostKomi))},
                                          {"BlackPoints", QString::number(score.black.territory + black)},
                                          {"WhitePoints", QString::number(score.white.territory + white)},
                                          {"BlackCapture", black},
                                          {"WhiteCapture", white},
                                          {"BoardSize", size},
                                          {"JudgeResultString", owners},
                                          {"ChinaResultString", owners},
                                          {"ShuZi", QString::number(score.black.area)}})}}));
  });
}

// The judgement of finished games: by area under the Chinese rule, else by territory.
void JudgeStones(Service& service, const WebRequest& request, const Reply& reply) {
  const Json question = request.ToJson();
  const int size = question["board_size"].ToInt();
  const auto position = Read(question["status"].ToText(), size, question["cur_stone_color"].ToInt());
  if (!position) return reply(Json::MakeMap({{"ret", 1}}));
  GameServer::Of(service).Engine().Count(position->game, [position, question, size,
                                                          reply](const GnuGo::Judgement& judgement) {
    const GoScore score(position->board, judgement.owners);
    const bool isArea = question["chess_rule"].ToInt() == proto::game::E_ChineseRule;
    const int black = Captures(question["black_capture"]), white = Captures(question["white_capture"]);
    Json answer = Json::MakeMap({{"ret", 0}});
    if (isArea) answer.Set("chess_rule", "1");
    answer.Set("board_size", QString::number(size));
    answer.Set("komi", question["komi"].ToText());
    answer.Set("black_points", QString::number(isArea ? score.black.area : score.black.territory + black));
    answer.Set("white_points", QString::number(isArea ? score.white.area : score.white.territory + white));
    answer.Set("black_capture", QString::number(black));
    answer.Set("white_capture", QString::number(white));
    answer.Set("judge_status", QString::fromLatin1(judgement.owners));
    reply(answer);
  });
}

// --- recommended lines ---

constexpr int kLineMoves = 5;
constexpr int kTwenty = 20;  // recommendations come by the twenty
constexpr int kNoSuchRecord = proto::kairo::QIPU_NOTFIND;

// A record's main line, which ends with the first bracket that closes. The client writes the column first.
bool ReadRecord(const proto::kairo::Man_RecommendReq& request, GoPosition* position) {
  static const QRegularExpression kStone(u";(A?)([BW])\\[([a-s])([a-s])\\]"_s);
  position->size = request.has_board_size() ? request.board_size() : BS_19;
  if (!proto::game::BoardSize_IsValid(position->size) || request.handicap() < 0 || request.handicap() > 9)
    return false;
  BoardData start;
  start.Init(position->size, request.handicap(), nullptr, 0, true);
  *position = GoPosition::FromCells(start.GetCurBoardCellData(), position->size, start.GetCurrStone());
  const QString record = QString::fromStdString(request.reqseq()).section(u')', 0, 0);
  for (auto stones = kStone.globalMatch(record); stones.hasNext();) {
    const auto stone = stones.next();
    const auto color = stone.captured(2) == u"B" ? StoneColor::SC_BLACK : StoneColor::SC_WHITE;
    position->moves.push_back(
        {stone.captured(3)[0].unicode() - 'a', stone.captured(4)[0].unicode() - 'a', color});
    if (stone.captured(1).isEmpty()) position->next = ChessUtil::GetOpponentStone(color);
  }
  BoardData board;
  return position->moves.size() <= GoPosition::kMostMoves && position->Replay(&board);
}

// The chance that a lead in points holds.
double WinRate(double lead) {
  return 100 / (1 + std::exp(-lead / 8));
}

Json Line(const std::vector<GoMove>& moves, double lead) {
  Json line = Json::MakeList();
  for (const GoMove& move : moves)
    line.Append(Json::MakeMap({{"c", static_cast<int>(move.color)}, {"x", move.x}, {"y", move.y}}));
  return Json::MakeMap({{"result", moves.empty() ? 1 : 0},
                        {"winratelist", QString::number(WinRate(lead), 'f', 1)},
                        {"scorelist", QString::number(lead, 'f', 1)},
                        {"refpiclist", line}});
}

struct Recommendations {
  std::map<qint64, int> used;  // by player
};

void Recommend(Service& service, const Call& call) {
  const auto request = NetMessage::DecodeProto<proto::kairo::Man_RecommendReq>(call.body);
  if (!request) return;
  proto::kairo::Man_RecommendResp response;
  response.set_uid(call.uid);
  response.set_hand(request->hand());
  GoPosition position;
  if (!ReadRecord(*request, &position)) {
    response.set_errcode(kNoSuchRecord);
    return service.Reply(call, response, proto::kairo::MTID_SC_MAN_RECOMMEND);
  }
  int& used = service.State<Recommendations>().used[call.uid];
  used = used % kTwenty + 1;
  response.set_errcode(0);
  response.set_rec_usetimes(used);
  response.set_rec_lefttimes(kTwenty - used);
  GnuGo& engine = GameServer::Of(service).Engine();
  engine.Judge(position, [&service, &engine, call, response, position](const GnuGo::Judgement& judgement) {
    BoardData board;
    position.Replay(&board);
    const GoScore score(board, judgement.owners);
    const double black = score.black.territory - score.white.territory - 6.5;
    const double lead = position.next == StoneColor::SC_BLACK ? black : -black;
    engine.Continue(position, kLineMoves,
                    [&service, call, response, lead](const std::vector<GoMove>& moves) mutable {
                      response.set_result(Line(moves, lead).Write().toStdString());
                      service.Reply(call, response, proto::kairo::MTID_SC_MAN_RECOMMEND);
                    });
  });
}

}  // namespace

void AddJudgement(Service& service) {
  service.OnCall(ConstCfg::SVR_TYPE_KAIRO, proto::kairo::MTID_CS_MAN_RECOMMEND,
                 [&service](const Call& call) { Recommend(service, call); });
  for (const char* path : {"/cgi/BroadcastPositionalJudgement", "/cgi/PositionalJudgement"})
    service.WebLater(QString::fromLatin1(path), [&service](const WebRequest& request, const Reply& reply) {
      JudgePoints(service, request, reply);
    });
  service.WebLater(
      u"/fcgi-bin/PosJudge/PositionalJudgement.exe"_s,
      [&service](const WebRequest& request, const Reply& reply) { JudgeStones(service, request, reply); });
}
