/*
 * Sends positions to the judgement services and turns their replies into plain structs. Both
 * territory requests build the same position and go through Ask, whose reply OnReply sorts into
 * can't pay, unreadable or judged; the area request has its own parameters and reply handler. Each
 * request puts up the load ring, so each end of a reply handler has to take it down, either
 * directly or through TellJudgeFailed. The two Read functions are static and touch neither the
 * ring nor the callbacks, so they can be used on a reply alone.
 */
#include "game_view/judge/pos_judge_service.h"

#include <cmath>
#include <optional>

#include "engine/literals.h"
#include "foundation/config/game_define.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "http/core/http_request.h"
#include "http/core/json_getters.h"
#include "http/core/web_request.h"
#include "ui/tips/failure.h"
#include "ui/ui_manager.h"

namespace {

constexpr int kCostsMoney = 130004;  // the free judgements of this game are used up
constexpr int kAreaCounting = 1;
constexpr double kCountSeconds = 90;  // a finished game may have to be played out

// A number that comes as text. No figure of a game is anywhere near the limit, and all below it fit an int.
std::optional<double> NumberOf(const Json& map, const char* key) {
  bool read = false;
  const double number = map[key].ToText().trimmed().toDouble(&read);
  return read && std::abs(number) < 1e9 ? std::optional(number) : std::nullopt;
}
double NumberOrZero(const Json& map, const char* key) {
  return NumberOf(map, key).value_or(0);
}

// Komi is taken as Json because one caller has it as a float and the other as an int.
Json PositionToJudge(int boardsize, const Json& komi, int blackCapture, int whiteCapture,
                     const QString& stones) {
  return Json::MakeMap({{"boardsize", boardsize},
                        {"komi", komi},
                        {"blackcapture", blackCapture},
                        {"whitecapture", whiteCapture},
                        {"statusstring", stones}});
}

// Komi of the service: hundredths of a point; but 375 is the area rule's 3.75 stones, which are 7.5 points.
float KomiInPoints(double komi) {
  // 650 becomes 6.5, whereas 375 must not become 3.75. The test for equality is exact, which holds
  // for whole numbers in a double.
  return komi == 375 ? 7.5f : static_cast<float>(komi / 100);
}

// A hard position takes longer than a player may be kept from his board.
void ShowRingWhileJudging() {
  // The callback only shows a tip. It doesn't cancel the request, so a judgement can still arrive
  // after it.
  UIManager::Inst().ShowLoadRing(5, [] { UIManager::Inst().ShowFloatOnTip(u"形势还在计算，请稍候"_s); });
}

// The line goes to the log only; the player gets the general failure message.
void TellJudgeFailed(const QString& line) {
  Log::Error(line);
  UIManager::Inst().HideLoadRing();
  TellFailure();
}

}  // namespace

// --- By territory ---

void PosJudgeService::TrendRequest(int boardsize, int blackCapture, int whiteCapture,
                                   const QString& statusstring, const QString& chessId, QObject* owner,
                                   ResponeCallBack callback, float komi, TextCallBack noMoney,
                                   TextCallBack costMoneyTip) {
  Json position = PositionToJudge(boardsize, komi, blackCapture, whiteCapture, statusstring);
  // The last member of Answer stays false here, so the reply must contain both points and a komi
  // of 375 is read as 7.5.
  Ask(u"/cgi/BroadcastPositionalJudgement"_s, std::move(position), chessId, owner,
      {std::move(callback), std::move(noMoney), std::move(costMoneyTip)});
}

void PosJudgeService::TrendRequestNoCost(int boardsize, int komi, int blackCapture, int whiteCapture,
                                         const QString& statusstring, const QString& chessId, QObject* owner,
                                         ResponeCallBack callback, TextCallBack noMoney,
                                         TextCallBack costMoneyTip) {
  Json position = PositionToJudge(boardsize, komi, blackCapture, whiteCapture, statusstring);
  // The closing true is ofGame: the reply may lack points, and its komi is always divided by 100.
  Ask(u"/cgi/PositionalJudgement"_s, std::move(position), chessId, owner,
      {std::move(callback), std::move(noMoney), std::move(costMoneyTip), true});
}

void PosJudgeService::Ask(const QString& path, Json position, const QString& chessId, QObject* owner,
                          Answer answer) {
  ShowRingWhileJudging();
  const Session& session = Session::Inst();
  // Logs the position alone, without uid and token, and has to do so before the position is moved
  // into the parameters.
  Log::Info(u"chess_id: %1 pos_judge_req: %2"_s.arg(chessId, QString::fromUtf8(position.Write())));
  const Json params = Json::MakeMap({{"uid", session.uid},
                                     {"token", session.sign},
                                     {"chess_id", chessId},
                                     {"pos_judge_req", std::move(position)}});
  HttpRequest::Inst().Request(HttpRequest::Post, GameUrlConfigManager::Inst().HttpWebMainUrl + path, params,
                              owner,
                              [answer = std::move(answer)](const QString& text) { OnReply(text, answer); });
}

void PosJudgeService::OnReply(const QString& text, const Answer& answer) {
  const Json reply = JsonGetters::ReadObject(text);
  if (!reply.IsMap()) return TellJudgeFailed(u"no pos_judge_rsp"_s);
  const int result = JsonGetters::GetJsonInt(reply, "result");
  // A negative result means the player can't pay. It ends here, before the judgement is looked
  // for, so it isn't reported as an unreadable reply.
  if (result < 0) {
    UIManager::Inst().HideLoadRing();
    const QString poor = GameDefine::GameCoin + u"不足，去商城购买一些吧。"_s;
    if (answer.noMoney)
      answer.noMoney(poor);
    else
      UIManager::Inst().ShowFloatOnTip(poor);
    return;
  }
  // Not a failure: the same reply still carries the judgement, so after the tip the code goes on
  // to read it. The cost is widened to 64 bits before abs, since the lowest int has no positive
  // counterpart.
  if (result == kCostsMoney && answer.costMoneyTip) {
    answer.costMoneyTip(u"本局您使用形势判断已超%1次，消耗%2%3/次。\n本局不再提示"_s
                            .arg(JsonGetters::GetJsonString(reply, "max_free_count"))
                            .arg(std::abs(qint64(JsonGetters::GetJsonInt(reply, "cost_money"))))
                            .arg(GameDefine::GameCoin));
  }
  const auto judgement = ReadJudgement(reply, answer.ofGame);
  if (!judgement) return TellJudgeFailed(u"pos_judge_rsp can't be read"_s);
  Log::Info(u"rsp.BlackPoints=%1"_s.arg(judgement->BlackPoints));
  UIManager::Inst().HideLoadRing();
  if (answer.judged) answer.judged(*judgement);
}

std::optional<PosJudegeRespone> PosJudgeService::ReadJudgement(const Json& reply, bool ofGame) {
  Json judged = reply["pos_judge_rsp"];
  // The judgement may be nested as an object or as a text that holds JSON; both end up as the same
  // map.
  if (judged.IsText()) judged = JsonGetters::ReadObject(judged.ToText());
  const auto black = NumberOf(judged, "BlackPoints"), white = NumberOf(judged, "WhitePoints");
  // For ofGame a map is enough, and a missing figure becomes 0 below. Otherwise a missing or
  // unreadable figure means no judgement, as a 0 would look like a real score.
  if (!judged.IsMap() || (!ofGame && (!black || !white))) return {};

  PosJudegeRespone rsp;
  rsp.result_pos_judge = JsonGetters::GetJsonInt(judged, "result");
  const double komi = NumberOrZero(judged, "fKomi");
  rsp.fKomi_rsp = ofGame ? static_cast<float>(komi / 100) : KomiInPoints(komi);
  // The cast cuts off fractions, and the lead is worked out from the cut values: "60.5" against
  // "52" with komi 6.5 gives 60 - 6.5 - 52 = 1.5, not 2.
  rsp.BlackPoints = static_cast<int>(black.value_or(0));
  rsp.WhitePoints = static_cast<int>(white.value_or(0));
  rsp.BlackCapture = JsonGetters::GetJsonInt(judged, "BlackCapture");
  rsp.WhiteCapture = JsonGetters::GetJsonInt(judged, "WhiteCapture");
  rsp.BoardSize = JsonGetters::GetJsonInt(judged, "BoardSize");
  rsp.JudgeResultString = JsonGetters::GetJsonString(judged, "JudgeResultString");
  rsp.ChinaResultString = JsonGetters::GetJsonString(judged, "ChinaResultString");
  rsp.ShuZi = JsonGetters::GetJsonString(judged, "ShuZi");
  // Sizes above 19 give no rows, which also bounds the loop against a wild number in the reply. If
  // the string is too short, mid returns short or empty rows, so the row count still equals
  // BoardSize.
  for (int row = 0; rsp.BoardSize <= 19 && row < rsp.BoardSize; ++row)
    rsp.judgeResult.push_back(rsp.JudgeResultString.mid(row * rsp.BoardSize, rsp.BoardSize));
  rsp.winnerPoint = rsp.BlackPoints - rsp.fKomi_rsp - rsp.WhitePoints;
  rsp.komiStr = LanguageManager::Inst().GetText("Gaming_Rule_Tiezi_4", MakeArgs(rsp.fKomi_rsp));
  return rsp;
}

// --- By area ---

void PosJudgeService::TrendRequestChinaRule(const ChinaPosJudgeReqStruct& req, QObject* owner,
                                            ChinaCallBack callback) {
  ShowRingWhileJudging();
  // A komi of "3.75" is in stones and is sent as the equal 7.5 points. The handicap isn't among
  // the parameters.
  const Json params = Json::MakeMap({{"uid", req.uid},
                                     {"source_type", req.source_type},
                                     {"chess_rule", req.chess_rule},
                                     {"cur_stone_color", req.cur_stone_color},
                                     {"status", req.status},
                                     {"board_size", req.board_size},
                                     {"komi", req.komi == u"3.75" ? u"7.5"_s : req.komi},
                                     {"black_capture", req.black_capture},
                                     {"white_capture", req.white_capture}});
  const WebRequestPtr request =
      WebRequest::Post(GameUrlConfigManager::Inst().ChinaPosJudgeUrl, params.Write());
  // Has to be set before Send, so that it covers the whole wait.
  request->SetSilenceLimit(kCountSeconds);
  Log::Info("China PosJudgeRequest: " + QString::fromUtf8(params.Write()));
  // The handicap is copied into the handler because req is only a reference and may be gone when
  // the reply comes.
  request->Send(owner, [handicap = req.handicap, callback = std::move(callback)](const WebRequestPtr& done) {
    if (!done->Error().isEmpty()) return TellJudgeFailed("China PosJudgeRequest error: " + done->Error());
    Log::Info("China PosJudgeRequest: " + done->Text());
    const auto judgement = ReadChinaJudgement(JsonGetters::ReadObject(done->Text()), handicap);
    if (!judgement) return TellJudgeFailed(u"China PosJudgeRequest can't be read"_s);
    UIManager::Inst().HideLoadRing();
    if (callback) callback(*judgement);
  });
}

std::optional<ChinaPosJudgeRspStruct> PosJudgeService::ReadChinaJudgement(const Json& reply, int handicap) {
  if (!reply.IsMap()) return {};
  if (const int ret = JsonGetters::GetJsonInt(reply, "ret"); ret != 0) {
    Log::Error(u"China PosJudgeRequest  failed. result: %1"_s.arg(ret));
    return {};
  }
  ChinaPosJudgeRspStruct rsp;
  // Whether chess_rule is present decides the form of the reply: with it, white's points and the
  // margin are derived from the board size; without it, the reply states both sides' points and
  // the rule is set to 2.
  const bool byRule = reply.Has("chess_rule");
  rsp.chess_rule = byRule ? static_cast<int>(NumberOrZero(reply, "chess_rule")) : 2;
  // Under another rule the result has a value, but only chess_rule is filled in. A caller must
  // look at that field before using the figures.
  if (byRule && rsp.chess_rule != kAreaCounting) return rsp;

  const auto black = NumberOf(reply, "black_points");
  if (!black) return {};
  rsp.black_capture = static_cast<int>(NumberOrZero(reply, "black_capture"));
  rsp.white_capture = static_cast<int>(NumberOrZero(reply, "white_capture"));
  rsp.status = JsonGetters::GetJsonString(reply, "judge_status");
  const double komi = NumberOrZero(reply, "komi");
  double margin = 0;
  if (byRule) {
    const double size = NumberOrZero(reply, "board_size"), points = size * size;
    // Without a handicap black gives komi, with one half of its stones. A first move alone gives nothing.
    const double given = handicap == 0 ? komi / 2 : handicap > 1 ? handicap / 2.0 : 0;
    rsp.komi = static_cast<float>(given);
    // White gets every point black doesn't have: 361 - 185 = 176 on a 19 board.
    rsp.white_point = static_cast<float>(points - *black);
    // Black is measured against half the board: with komi 7.5, 185 - 180.5 - 3.75 = 0.75. A
    // negative handicap gives a margin of 0.
    margin = handicap < 0 ? 0 : *black - points / 2 - given;
  } else {
    rsp.komi = static_cast<float>(komi);
    rsp.white_point = static_cast<float>(NumberOrZero(reply, "white_points"));
    margin = *black - rsp.white_point - komi;
  }
  rsp.black_point = static_cast<float>(*black);
  // A margin of exactly 0 counts as black's win, by 0.
  rsp.winner = margin >= 0 ? 1 : 2;
  rsp.win_point = static_cast<float>(std::abs(margin));
  return rsp;
}
