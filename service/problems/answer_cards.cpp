// What a look at an answer costs: one of the cards that every player gets each day, and coins once they are
// gone. An answer that has been paid for stays free.
#include <algorithm>

#include "net/messages/error.pb.h"
#include "problems/messages/answer_card.pb.h"
#include "problems/messages/game_ldvs_record.pb.h"
#include "service/handlers.h"
#include "service/problems/problem_facts.h"

namespace cards = proto::answer_card;

namespace {

constexpr int kCardsADay = 3;
constexpr int kCoinsALook = 100;
constexpr int kNoSuchProblem = 1;

// No stock of cards is kept. What is left is worked out from today's looks that were paid by card:
// two such rows leave 1, and on the next day none match, so all three are back.
int CardsLeft(Store& store, qint64 uid) {
  const qint64 used =
      store.Number("SELECT count(*) FROM answers_seen WHERE uid = ? AND day = ? AND paid_by = ?",
                   {uid, problem_facts::Today(), int(cards::EVAT_ITEM)});
  return std::max(0, kCardsADay - static_cast<int>(used));
}

void TellCards(Store& store, qint64 uid, cards::AnswerCard& card) {
  card.set_card_type(cards::EAT_Expire_Day);
  card.set_card_count(CardsLeft(store, uid));
  // The cards run out when the day changes in China, which is when CardsLeft starts over.
  card.set_card_expire(problem_facts::StartOfDay(problem_facts::Today() + 1));
}

cards::EnViewAnswerType PriceOfLook(Store& store, qint64 uid, qint64 eid) {
  // The day isn't asked here, so a problem seen once stays free on later days too.
  if (store.One("SELECT 1 FROM answers_seen WHERE uid = ? AND eid = ?", {uid, eid}))
    return cards::EVAT_NO_COST;
  return CardsLeft(store, uid) > 0 ? cards::EVAT_ITEM : cards::EVAT_GOLD;
}

int PayForLook(Service& service, qint64 uid, qint64 eid) {
  Player* player = service.players().Find(uid);
  if (!player || !ProblemSet::Find(eid)) return kNoSuchProblem;
  const cards::EnViewAnswerType price = PriceOfLook(service.store(), uid, eid);
  // Only coins need a step of their own: a card is spent by the row written below, which CardsLeft
  // counts.
  if (price == cards::EVAT_GOLD) {
    // 100 coins are enough and leave 0. With 99 the look is refused before anything is written, so
    // no row makes the problem free.
    if (player->money < kCoinsALook) return proto::error::NEC_LDVS_ANSWER_CARD_NOT_ENOUGH;
    player->money -= kCoinsALook;
    service.players().Save(*player);
  }
  // A repeated look comes here too, with EVAT_NO_COST. The key (uid, eid) makes it ignored;
  // replacing the row would wipe the mark of payment by card and hand back a card spent today.
  service.store().Run("INSERT OR IGNORE INTO answers_seen VALUES (?, ?, ?, ?)",
                      {uid, eid, problem_facts::Today(), int(price)});
  return 0;
}

}  // namespace

void AddAnswerCards(Service& service) {
  constexpr int kServer = ConstCfg::SVR_TYPE_ANSWER_CARD;
  Store& store = service.store();
  store.Define(
      "answers_seen (uid INTEGER, eid INTEGER, day INTEGER, paid_by INTEGER, PRIMARY KEY (uid, eid))");

  for (const int server : {int{kServer}, int{ConstCfg::SVR_TYPE_TASK}})  // the cards are a task's award too
    service.On<cards::FetchAllAnswerCardRequest, cards::FetchAllAnswerCardResponse>(
        server, cards::MTID_FETCH_ALL_ANSWER_CARD, [&](const Call& call, const auto&, auto& response) {
          response.set_result(0);
          response.set_cost_money(kCoinsALook);
          TellCards(store, call.uid, *response.add_card());
        });

  service.On<cards::FetchAnswerTypeRequest, cards::FetchAnswerTypeResponse>(
      kServer, cards::MTID_FETCH_ANSWER_TYPE, [&](const Call& call, const auto& request, auto& response) {
        response.set_result(0);
        // This only names the price. Nothing is spent until MTID_VIEW_ANSWER.
        response.set_type(PriceOfLook(store, call.uid, request.eid()));
      });

  service.On<cards::ViewAnswerRequest, cards::ViewAnswerResponse>(
      kServer, cards::MTID_VIEW_ANSWER, [&](const Call& call, const auto& request, auto& response) {
        response.set_result(PayForLook(service, call.uid, request.eid()));
        // Told after the payment, so the count already lacks a card just used. It is told with a
        // refusal too.
        TellCards(store, call.uid, *response.add_card());
      });

  namespace record = proto::game_ldvs_record;
  service.On<record::GetRemainViewAnswerCountRequest, record::GetRemainViewAnswerCountResponse>(
      ConstCfg::SVR_TYPE_GAME_LDVS_RECORD, record::LDVS_GET_REMAIN_VIEW_ANSWER_COUNT,
      [&](const Call& call, const auto&, auto& response) {
        response.set_result(0);
        response.set_remain_count(CardsLeft(store, call.uid));
        response.set_use_count(kCardsADay - response.remain_count());
        // Looks of all days are listed, however they were paid for, since each of them stays free.
        for (const Store::Row& row : store.Rows("SELECT eid FROM answers_seen WHERE uid = ?", {call.uid}))
          response.add_viewed_eid(row.Int("eid"));
      });
}
