// The review of a stored game, and recommendations for its positions or any other.

#include <cmath>

#include "engine/literals.h"
#include "service/analysis/ai_requests.h"
#include "service/analysis/points.h"
#include "service/game/estimates.h"
#include "service/records/record_store.h"

namespace {

namespace kairo = proto::kairo;
constexpr auto kReviewUse = AnalysisPoints::Use::Review;

// Rounds to one decimal: 53.26 becomes 532.6, then 533, then 53.3.
float Tenths(double value) {
  return static_cast<float>(std::round(value * 10) / 10);
}

// As the side to move sees it.
std::string RecommendationText(const Recommendation& advice, StoneColor toMove) {
  Json line = Json::MakeList();
  for (const GoMove& move : advice.line)
    line.Append(Json::MakeMap({{"c", static_cast<int>(move.color)}, {"x", move.x}, {"y", move.y}}));
  // With no move to suggest, the list still gets one entry, in the colour of the side to move.
  if (advice.line.empty())
    line.Append(
        Json::MakeMap({{"c", static_cast<int>(toMove)}, {"x", int(BS_MAX)}, {"y", int(BS_MAX)}}));  // a pass
  return Json::MakeMap({{"result", 0},
                        {"winratelist", QString::number(advice.estimate.RateOf(toMove) * 100, 'f', 1)},
                        {"scorelist", QString::number(advice.estimate.LeadOf(toMove), 'f', 1)},
                        {"refpiclist", line}})
      .Write()
      .toStdString();
}

// The client writes komi in hundredths, and a handicap without its stones.
std::optional<GoPosition> AskedPosition(const kairo::Man_RecommendReq& request) {
  SgfGame game = SgfGame::Read(QString::fromStdString(request.reqseq()));
  // The stones of a photograph come twice: as the setup, and as the first moves.
  if (request.type() == kairo::CLIENT_TYPE_PHOTO) game.setup.clear();
  GameRecord record;
  // A field of the request wins over the SGF property of the same meaning, here and for handicap
  // and komi. A size found in neither means the 19 board.
  record.size = request.has_board_size() ? request.board_size()
                : game["SZ"].isEmpty()   ? int(BS_19)
                                         : game["SZ"].toInt();
  record.handicap = request.has_handicap() ? request.handicap() : game["HA"].toInt();
  record.komi = std::clamp(request.has_komi() ? request.komi() : game["KM"].toInt(), -10000, 10000);
  record.chineseRule = game["RU"] == u"Chinese" && record.komi < 500;  // more than that is in points
  // Neither komi nor handicap is taken for an even game: 650 hundredths are 6.5 points. This has
  // to follow the line above, since it overrules the rule set there.
  if (record.komi == 0 && record.handicap == 0) record.chineseRule = false, record.komi = 650;
  const bool isBoard = record.size == BS_9 || record.size == BS_13 || record.size == BS_19;
  // Checked before the board is set up with these numbers. Setup stones count towards the limit
  // along with the moves.
  if (!isBoard || record.handicap < 0 || record.handicap > 9 ||
      game.setup.size() + game.moves.size() > GoPosition::kMostMoves)
    return {};

  BoardData board;
  // The board, set up with the handicap, lends its cells as the setup when the SGF brings no
  // stones of its own.
  board.Init(record.size, record.handicap, nullptr, 0, true);
  record.setup = game.setup.empty()
                     ? GoPosition::FromCells(board.GetCurBoardCellData(), record.size, {}).moves
                     : game.setup;
  record.moves = std::move(game.moves);
  // The position is the one before the move asked about: hand 5 takes the first 4 moves, and 0
  // takes the whole game.
  const GoPosition position =
      request.hand() > 0 ? record.PositionAfter(request.hand() - 1) : record.Position();
  // Moves that can't be replayed give no position, and RecommendFreely then refuses before
  // anything is charged.
  return position.Replay(&board) ? std::optional(position) : std::nullopt;
}

// Answers one request of one caller, and lives no longer than the handler's call that made it.
// List and Summary fill a response given to them; the others send their own through AnswerAi, at
// once when they refuse and otherwise from the callback given to Estimates.
class Reviews {
 public:
  Reviews(Service& service, const Call& call)
      : service_(service), call_(call), points_(AnalysisPoints::Of(service)) {}

  void List(const kairo::ChessBookReqMobile& request, kairo::ChessBookResp& response);
  void Summary(const kairo::KairoSummaryReq& request, kairo::KairoSummaryResp& response);
  void Curve(const kairo::CurveReq& request);
  void Recommend(const kairo::RecommendReq& request);
  void RecommendFreely(const kairo::Man_RecommendReq& request);

 private:
  bool IsReviewed(qint64 id) { return points_.Has(call_.uid, kReviewUse, id); }

  // The response goes back with the fields that the caller has already set, such as qipu_id or
  // hand, beside the code.
  template <class Response>
  void Refuse(Response response, int code) {
    response.set_errcode(code);
    AnswerAi(service_, call_, response);
  }
  // Reads the allowance at the moment of the call, so it has to come after any spending that the
  // numbers should show.
  template <class Response>
  void Grant(Response& response, qint64 allowanceOf) {
    const auto [left, used] = points_.AllowanceOf(call_.uid, allowanceOf);
    response.set_errcode(0);
    response.set_uid(call_.uid);
    response.set_rec_lefttimes(left);
    response.set_rec_usetimes(used);
  }
  template <class Response>
  void Advise(Response response, qint64 allowanceOf, const GoPosition& position) {
    Grant(response, allowanceOf);
    // The callback holds copies of the call, the response and the side to move, and not `this`:
    // the Reviews object is a temporary and may be gone when the advice comes.
    Estimates::Of(service_).Recommend(position,
                                      [&service = service_, call = call_, response,
                                       toMove = position.next](const Recommendation& advice) mutable {
                                        response.set_result(RecommendationText(advice, toMove));
                                        AnswerAi(service, call, response);
                                      });
  }

  Service& service_;
  const Call& call_;
  AnalysisPoints points_;
};

void Reviews::List(const kairo::ChessBookReqMobile& request, kairo::ChessBookResp& response) {
  constexpr int kMostListed = 400;
  const RecordStore store(service_);
  // The filter and the limit hold for games played or kept; reviewed games of others are looked up
  // one by one below, without this page.
  const RecordStore::Page page{
      0, kMostListed, [](const GameRecord& game) { return game.size == BS_19 && game.handicap <= 1; }};
  RecordStore::Records records;
  if (request.qipu_type() == kairo::QIPU_TYPE_SELF) {
    records = store.PlayedBy(call_.uid, page);
  } else if (request.qipu_type() == kairo::QIPU_TYPE_UPLOAD) {
    records = store.KeptBy(call_.uid, page);
  } else {
    // The latest bought come first. His own games are left out here, and so are those that FindFor
    // doesn't give him.
    for (const qint64 id : points_.Records(call_.uid, kReviewUse))
      if (const auto record = store.FindFor(call_.uid, id); record && !record->IsOf(call_.uid))
        records.push_back(*record);
  }
  // Read once for the whole list rather than for each game.
  const std::vector<qint64> favourites = store.Favourites(call_.uid);
  response.set_qipu_type(request.qipu_type());
  FillAiPage(records, request.page(), response, [&](const GameRecord& record) {
    kairo::ChessBookItem* item = response.add_item();
    item->set_content(
        record.Header().Set(u"favorite"_s, std::ranges::count(favourites, record.id)).Write().toStdString());
    item->set_gettime(record.endTime);
    item->set_status(IsReviewed(record.id));
  });
}

void Reviews::Summary(const kairo::KairoSummaryReq& request, kairo::KairoSummaryResp& response) {
  response.set_qipu_id(request.qipu_id());
  response.set_existcurve(IsReviewed(request.qipu_id()));
  // The moves for which Recommend has recorded a recommendation; asking for these again costs
  // nothing.
  for (const Store::Row& row :
       service_.store().Rows("SELECT hand FROM ai_advice WHERE uid = ? AND record = ? ORDER BY hand",
                             {call_.uid, qint64(request.qipu_id())}))
    response.add_hand(row.Int("hand"));
}

void Reviews::Curve(const kairo::CurveReq& request) {
  kairo::CurveResp response;
  response.set_qipu_id(request.qipu_id());
  const auto record = RecordStore(service_).FindFor(call_.uid, request.qipu_id());
  if (!record) return Refuse(response, kairo::QIPU_NOTFIND);
  if (record->size != BS_19) return Refuse(response, kairo::QIPU_NOT19ROAD);
  if (record->Stones() == 0) return Refuse(response, kairo::MENU_NOCONTENT);
  // Buying comes after the other checks, so points are taken only for a 19 by 19 game with stones
  // in it. For a game already reviewed it succeeds without a charge, so the curve can be asked for
  // again.
  if (!points_.Buy(call_.uid, kReviewUse, record->id)) return Refuse(response, kairo::USER_ZEROCOUNT);

  std::vector<GoMove> stones = record->moves;
  // Passes are dropped because the callback reads the value at i for the stone at i; a pass left
  // in would shift all the later ones.
  std::erase_if(stones, std::mem_fn(&GoMove::IsPass));
  Estimates::Of(service_).Curve(
      record->Position(), record->setup.size(),
      [&service = service_, call = call_, response, stones](const std::vector<Estimate>& curve) mutable {
        for (size_t i = 0; i < curve.size(); ++i) {
          // Each value is seen by whoever played that stone, so the side changes with the colour:
          // a rate of 0.5326 for White's stone is sent as 53.3.
          response.add_winrate(Tenths(curve[i].RateOf(stones[i].color) * 100));
          response.add_score_ary(Tenths(curve[i].LeadOf(stones[i].color)));
        }
        // Some of it may be used up by now: a long game takes its time.
        Reviews(service, call).Grant(response, response.qipu_id());
        AnswerAi(service, call, response);
      });
}

// A recommendation that was given once is given again for nothing.
void Reviews::Recommend(const kairo::RecommendReq& request) {
  kairo::RecommendResp response;
  response.set_qipu_id(request.qipu_id());
  response.set_hand(request.hand());
  const auto record = RecordStore(service_).FindFor(call_.uid, request.qipu_id());
  if (!record) return Refuse(response, kairo::QIPU_NOTFIND);
  // Only a reviewed game has recommendations of its own to spend, so the curve has to be bought
  // first.
  if (!IsReviewed(record->id)) return Refuse(response, kairo::REC_FIRSTCURVE);
  // The move after the last stone may be asked for too: with 200 stones, 1 to 201 are accepted,
  // and 201 is advised from the final position.
  if (request.hand() < 1 || request.hand() > record->Stones() + 1)
    return Refuse(response, kairo::CLIENT_ERROR);
  const QVariantList advice{call_.uid, record->id, request.hand()};
  // The row is written only once the spending has succeeded, so a refusal doesn't make the move
  // free later. When the row is there, the spending is skipped, but the advice is still worked out
  // anew.
  if (!service_.store().Number("SELECT 1 FROM ai_advice WHERE uid = ? AND record = ? AND hand = ?", advice)) {
    if (!points_.SpendRecommendation(call_.uid, record->id)) return Refuse(response, kairo::USER_ZEROCOUNT);
    service_.store().Run("INSERT INTO ai_advice VALUES (?, ?, ?)", advice);
  }
  Advise(response, record->id, record->PositionAfter(request.hand() - 1));
}

void Reviews::RecommendFreely(const kairo::Man_RecommendReq& request) {
  kairo::Man_RecommendResp response;
  response.set_hand(request.hand());
  const std::optional<GoPosition> position = AskedPosition(request);
  if (!position) return Refuse(response, kairo::CLIENT_ERROR);
  // A position tried out in a reviewed game draws on that game's recommendations; anything else,
  // even in a game not reviewed, draws on record 0.
  const bool inAReview = request.type() == kairo::CLINET_TYPE_FREE_RECOMMAND && IsReviewed(request.qipu_id());
  const qint64 allowanceOf = inAReview ? request.qipu_id() : 0;
  // Who asks about a position again may never have had the answer.
  BoardData board;
  // Replayed once more to have the cells at hand; the same replay has already succeeded in
  // AskedPosition.
  position->Replay(&board);
  // The key is made of the stones on the board and the side to move, not of the moves that led
  // there, so another order of moves to the same position is free. The allowance belongs to it
  // too: the same position is charged again under another record.
  const QVariantList asked{call_.uid, allowanceOf,
                           board.GetCurBoardCellData() + QString::number(static_cast<int>(position->next))};
  if (!service_.store().Number("SELECT 1 FROM ai_free_advice WHERE uid = ? AND record = ? AND position = ?",
                               asked)) {
    if (!points_.SpendRecommendation(call_.uid, allowanceOf)) return Refuse(response, kairo::USER_ZEROCOUNT);
    service_.store().Run("INSERT INTO ai_free_advice VALUES (?, ?, ?)", asked);
  }
  Advise(response, allowanceOf, *position);
}

}  // namespace

// Defines the two tables that make repeated advice free, then ties the requests to Reviews. The
// points tables, which AddAnalysisTasks defines, have to exist as well before a request is served.
void AddReviews(Service& service) {
  using namespace kairo;
  service.store().Define(
      "ai_advice (uid INTEGER, record INTEGER, hand INTEGER, PRIMARY KEY (uid, record, hand))");
  service.store().Define(
      "ai_free_advice (uid INTEGER, record INTEGER, position TEXT, PRIMARY KEY (uid, record, position))");
  OnAi<ChessBookReqMobile, ChessBookResp>(service, MTID_CS_MENUMOBILE,
                                          [&service](const Call& call, const auto& request, auto& response) {
                                            Reviews(service, call).List(request, response);
                                          });
  OnAi<KairoSummaryReq, KairoSummaryResp>(service, MTID_CS_QUERYKAIROSUMMARY,
                                          [&service](const Call& call, const auto& request, auto& response) {
                                            Reviews(service, call).Summary(request, response);
                                          });
  // These handlers are given no response to fill: Curve, Recommend and RecommendFreely send their
  // own, perhaps after the handler has returned.
  OnAiCall<CurveReq>(service, MTID_CS_WINRATE, [&service](const Call& call, const auto& request) {
    Reviews(service, call).Curve(request);
  });
  OnAiCall<RecommendReq>(service, MTID_CS_RECOMMEND, [&service](const Call& call, const auto& request) {
    Reviews(service, call).Recommend(request);
  });
  // Recommendations are worked out ahead of all else, so none waits in a queue.
  OnAi<QueuePosReq, QueuePosResp>(service, MTID_CS_RECOMMENDPOS,
                                  [](const Call&, const auto& request, auto& response) {
                                    response.set_qipu_id(request.qipu_id());
                                    response.set_hand(request.hand());
                                    response.set_pos(0);
                                  });
  OnAiCall<Man_RecommendReq>(
      service, MTID_CS_MAN_RECOMMEND,
      [&service](const Call& call, const auto& request) { Reviews(service, call).RecommendFreely(request); });
}
