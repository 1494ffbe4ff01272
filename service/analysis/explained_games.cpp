// Games that are explained move by move: the player's own reviewed ones, and the professionals'. An
// explanation is worked out when it is first asked for.

#include "engine/literals.h"
#include "service/analysis/ai_requests.h"
#include "service/analysis/commentary.h"
#include "service/analysis/points.h"
#include "service/records/pro_games.h"
#include "service/records/record_store.h"

namespace {

namespace kairo = proto::kairo;
constexpr auto kExplanationUse = AnalysisPoints::Use::Explanation;
constexpr int kNoExplainedGame = -1, kTooFewPoints = -19;
constexpr int kMovesInAPart = 50;
constexpr size_t kMovesWithLines = 10;

// The candidates of a position, for the side to move. A lesser one costs half of what it is worth less.
Json ExplainedPosition(Estimates& estimates, const GoPosition& position, const Estimate& estimate) {
  // Read from what is already known. CurveWithMoves must have finished for the position, or the
  // lesser candidates are missing.
  const std::vector<GnuGo::Candidate> candidates = estimates.KnownMoves(position);
  const auto entry = [&position](const Estimate& figures, const std::vector<GoMove>& line, int rank) {
    Json path = Json::MakeList();
    for (const GoMove& move : line) path.Append(move.PointName());
    return Json::MakeMap({{"pos", line.empty() ? u"PASS"_s : line.front().PointName()},
                          {"win_rate", QString::number(figures.RateOf(position.next), 'f', 4)},
                          {"score2", QString::number(figures.LeadOf(position.next), 'f', 1)},
                          {"move_count", QString::number(100 - rank)},  // only its order counts
                          {"path", path}});
  };
  // The best candidate keeps the estimate of the position itself, since that already assumes good
  // play. Without a known line it is shown as a pass.
  Json data = Json::MakeList({entry(estimate, estimates.KnownLine(position), 0)});
  for (int i = 1; i < std::ssize(candidates); ++i) {
    const double loss = (candidates[0].value - candidates[i].value) / 2;
    // Leads count for Black. Candidates worth 12 and 8 give a loss of 2, so a lead of 5 becomes 3
    // when Black is to move and 7 when White is.
    const double lead = estimate.lead + (position.next == StoneColor::SC_BLACK ? -loss : loss);
    data.Append(entry(Estimate::OfLead(lead, position), {candidates[i].move}, i));
  }
  return Json::MakeMap({{"ret_code", "0"}, {"data", data}});
}

// Serves one call. Callbacks take copies of it, because the object made in the handler is gone
// before the estimates arrive.
class ExplainedGames {
 public:
  ExplainedGames(Service& service, Call call)
      : service_(service), call_(std::move(call)), points_(AnalysisPoints::Of(service)) {}

  template <class Response>
  bool List(const QString& words, int page, Response& response);  // whether there are any
  void Explain(qint64 id);
  void Like(const kairo::EssencePraiseReq& request, kairo::EssencePraiseResp& response);

 private:
  int Likes(qint64 id) const {
    return static_cast<int>(service_.store().Number("SELECT COUNT(*) FROM ai_likes WHERE record = ?", {id}));
  }
  bool IsLiked(qint64 id) const {
    return service_.store().Number("SELECT 1 FROM ai_likes WHERE uid = ? AND record = ?", {call_.uid, id});
  }
  void SendPart(const GameRecord& record, int part, const QByteArray& text) const;
  void SendFigures(const GameRecord& record, const std::vector<Estimate>& curve) const;

  Service& service_;
  Call call_;
  AnalysisPoints points_;
};

template <class Response>
bool ExplainedGames::List(const QString& words, int page, Response& response) {
  // Filled completely before pointers into it are taken, since a growing vector moves its
  // elements. It must also live until the page is written.
  std::vector<GameRecord> reviewed;
  // Professional games that the player had reviewed are left out here, as they come from the
  // second source and would be listed twice.
  for (const qint64 id : points_.Records(call_.uid, AnalysisPoints::Use::Review))
    if (const auto record = RecordStore(service_).FindFor(call_.uid, id); record && !pro_games::Find(id))
      reviewed.push_back(*record);
  std::vector<const GameRecord*> games;
  for (const auto* source : {&std::as_const(reviewed), &pro_games::All()})
    for (const GameRecord& game : *source)
      if (game.Mentions(words) || QString::number(game.id) == words) games.push_back(&game);
  FillAiPage(games, page, response, [&](const GameRecord* game) {
    kairo::EssenceItem* item = response.add_item();
    item->set_content(game->Header().Write().toStdString());
    // The number of buyers serves as the number of views too.
    item->set_essentimes(points_.Buyers(kExplanationUse, game->id));
    item->set_pageview(item->essentimes());
    item->set_zantimes(Likes(game->id));
    item->set_opt_status(IsLiked(game->id));
    item->set_isview(points_.Has(call_.uid, kExplanationUse, game->id));
  });
  // Tells whether anything matched, not whether the page has items: a page past the end is empty
  // but still gives true.
  return !games.empty();
}

// The first part is only the list's opening bracket. It goes out at once, so that the client opens the game
// and shows that it waits for the rest.
void ExplainedGames::Explain(qint64 id) {
  const auto record = RecordStore(service_).FindFor(call_.uid, id);
  const bool possible = record && record->size == BS_19 && record->Stones() > 0;
  // Buy is reached only for a game that can be explained, so nothing is charged for a missing
  // game, another board size or a game without stones.
  if (!possible || !points_.Buy(call_.uid, kExplanationUse, id)) {
    kairo::EssenceDataResp refusal;
    refusal.set_errcode(possible ? kTooFewPoints : kNoExplainedGame);
    refusal.set_qipu(id);
    return AnswerAi(service_, call_, refusal);
  }
  SendPart(*record, 0, "[");
  // SendFigures reads known moves and lines without asking the engine, so both steps must be over
  // first: the curve provides the candidates of each position, and the alternatives provide the
  // lines at the worst moves.
  Estimates::Of(service_).CurveWithMoves(
      record->Position(), record->setup.size(),
      [self = *this, game = *record](const std::vector<Estimate>& curve) {
        // The lines in place of the worst moves become known to the estimates.
        Commentary(self.service_)
            .FindAlternatives(game, curve, kMovesWithLines, Estimates::Haste::Soon,
                              [self, game, curve](const auto&) { self.SendFigures(game, curve); });
      });
}

void ExplainedGames::SendFigures(const GameRecord& record, const std::vector<Estimate>& curve) const {
  QByteArray text;
  for (int move = 1; move <= std::ssize(curve); ++move) {
    const bool last = move == std::ssize(curve);
    const Json figures =
        ExplainedPosition(Estimates::Of(service_), record.PositionAfter(move), curve[move - 1]);
    // The parts are pieces of one JSON list. Joined in order after the opening bracket they parse
    // as a whole, but a single part doesn't.
    text += Json::MakeMap({{"round", move}, {"map", figures}}).Write() + (last ? ']' : ',');
    // A game of 120 moves sends part 1 after move 50, part 2 after move 100 and part 3 after move
    // 120. The exchange leaves the text empty for the next part.
    if (last || move % kMovesInAPart == 0)
      SendPart(record, (move - 1) / kMovesInAPart + 1, std::exchange(text, {}));
  }
}

void ExplainedGames::SendPart(const GameRecord& record, int part, const QByteArray& text) const {
  kairo::EssenceDataResp response;
  response.set_errcode(0);
  response.set_qipu(record.id);
  // Counts the part with the bracket as well. 120 stones give 119 / 50 + 2 = 4, for parts 0 to 3,
  // and exactly 50 stones give 2.
  response.set_total((record.Stones() - 1) / kMovesInAPart + 2);
  response.set_curr(part);
  response.set_essencedata(text.toStdString());
  AnswerAi(service_, call_, response);
}

void ExplainedGames::Like(const kairo::EssencePraiseReq& request, kairo::EssencePraiseResp& response) {
  const qint64 id = request.qipu_id();
  if (!RecordStore(service_).FindFor(call_.uid, id)) return response.set_errcode(kNoExplainedGame);
  // Both statements take the record first and then the player. Repeating either changes nothing,
  // as the key allows one like for each pair and deleting a missing one has no effect.
  service_.store().Run(request.opt_type() == 1 ? "INSERT OR IGNORE INTO ai_likes VALUES (?, ?)"
                                               : "DELETE FROM ai_likes WHERE record = ? AND uid = ?",
                       {id, call_.uid});
  // Read back from the store, so the client sees what holds now and not merely what it asked for.
  response.set_qipu_id(id);
  response.set_opt_type(IsLiked(id));
  response.set_praise_count(Likes(id));
}

}  // namespace

void AddExplainedGames(Service& service) {
  using namespace kairo;
  service.store().Define("ai_likes (record INTEGER, uid INTEGER, PRIMARY KEY (record, uid))");
  // The result of List is ignored: an empty menu is a success, whereas the search below reports an
  // error when nothing matches.
  OnAi<EssenceMenuReq, EssenceMenuResp>(service, MTID_CS_ESSENCE_MENU,
                                        [&service](const Call& call, const auto& request, auto& response) {
                                          ExplainedGames(service, call).List({}, request.page(), response);
                                        });
  OnAi<EssenceSearchQipuReq, EssenceSearchQipuResp>(
      service, MTID_CS_ESSENCE_SEARCHREQ, [&service](const Call& call, const auto& request, auto& response) {
        if (!ExplainedGames(service, call)
                 .List(QString::fromStdString(request.keywords()), request.page(), response))
          response.set_errcode(kNoExplainedGame);
      });
  OnAi<EssencePraiseReq, EssencePraiseResp>(
      service, MTID_CS_ESSENCE_PRAISE_REQ, [&service](const Call& call, const auto& request, auto& response) {
        ExplainedGames(service, call).Like(request, response);
      });
  // There are no fixed searches, and neither views nor shares are counted.
  OnAi<EssenceCategory_Req, EssenceCategory_Resp>(service, MTID_CS_ESSENCE_CATEGORY_REQ,
                                                  [](const Call&, const auto&, auto&) {});
  // Both notices get a handler that does nothing, and no answer is sent.
  for (const int notice : {MTID_CS_ESSENCE_MOBILESHARE_REQ, MTID_CS_ESSENCE_BROWSER_QIPU_NOTIFY})
    service.OnCall(ConstCfg::SVR_TYPE_KAIRO, notice, [](const Call&) {});
  // Registered without a ready-made response, because Explain answers several times, and partly
  // long after the handler has returned.
  OnAiCall<EssenceDataReq>(service, MTID_CS_ESSENCE_DATA, [&service](const Call& call, const auto& request) {
    ExplainedGames(service, call).Explain(request.qipu());
  });
}
