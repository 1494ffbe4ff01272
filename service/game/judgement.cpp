// Judgements outside a game on the game server: the web services for a position.

#include "engine/literals.h"
#include "service/game/estimates.h"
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
  const auto answer = [position, question, size, reply](const GnuGo::Judgement& judgement) {
    const GoScore score(position->board, judgement.owners, judgement.lead);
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
  };
  Estimates::Of(service).Judge(position->game, position->game.moves.size(), answer);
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

}  // namespace

void AddJudgement(Service& service) {
  for (const char* path : {"/cgi/BroadcastPositionalJudgement", "/cgi/PositionalJudgement"})
    service.WebLater(QString::fromLatin1(path), [&service](const WebRequest& request, const Reply& reply) {
      JudgePoints(service, request, reply);
    });
  service.WebLater(
      u"/fcgi-bin/PosJudge/PositionalJudgement.exe"_s,
      [&service](const WebRequest& request, const Reply& reply) { JudgeStones(service, request, reply); });
}
