/*
 * Keeps the players' points in the store, charges for reviews, explanations and recommendations,
 * and remembers what was bought. Buy and SpendRecommendation take their price through Add, which
 * refuses to let a balance fall below zero, and they record the purchase only after it succeeds.
 * Balances and purchases are read from the tables afresh at each call, so DefineTables must have
 * run first.
 */
#include "service/analysis/points.h"

#include <QDateTime>

#include "analysis/messages/kairo.pb.h"
#include "service/core/membership.h"

void AnalysisPoints::DefineTables() {
  store_.Define("ai_points (uid INTEGER PRIMARY KEY, points INTEGER, changed INTEGER)");
  store_.Define(
      "ai_purchases (uid INTEGER, use INTEGER, record INTEGER, time INTEGER, UNIQUE (uid, use, record))");
  store_.Define(
      "ai_allowances (uid INTEGER, record INTEGER, used INTEGER, bought INTEGER, PRIMARY KEY (uid, record))");
}

int AnalysisPoints::Balance(qint64 uid) {
  const auto row = store_.One("SELECT points FROM ai_points WHERE uid = ?", {uid});
  // The welcome points aren't stored until the first change: Add starts from this 100 and writes
  // 95 after a spending of 5.
  return row ? row->Int("points") : kWelcome;
}

bool AnalysisPoints::Add(qint64 uid, qint64 points) {
  const int balance = Balance(uid);
  // Compared before adding, so that the sum can't leave the range of int: with a balance of 3, -3
  // is accepted and leaves 0, while -5 is refused and nothing is written.
  if (points < -balance || points > std::numeric_limits<int>::max() - balance) return false;
  store_.Run("INSERT OR REPLACE INTO ai_points VALUES (?, ?, ?)",
             {uid, balance + points, QDateTime::currentSecsSinceEpoch()});
  return true;
}

qint64 AnalysisPoints::LastChange(qint64 uid) {
  return store_.Number("SELECT changed FROM ai_points WHERE uid = ?", {uid});
}

int AnalysisPoints::Price(qint64 uid) {
  const Player* player = service_.players().Find(uid);
  const int member = player ? MembershipOf(*player) : 0;
  return member == proto::kairo::UMT_GOLD ? 4 : member == proto::kairo::UMT_WHITE_GOLD ? 2 : 5;
}

// --- Reviews and explained games ---

bool AnalysisPoints::Buy(qint64 uid, Use use, qint64 record) {
  // Has comes first, so that buying the same thing again succeeds without a charge.
  if (Has(uid, use, record)) return true;
  if (!Add(uid, -(use == Use::Review ? Price(uid) : kExplanationPrice))) return false;
  store_.Run("INSERT INTO ai_purchases VALUES (?, ?, ?, ?)",
             {uid, static_cast<int>(use), record, QDateTime::currentSecsSinceEpoch()});
  return true;
}

bool AnalysisPoints::Has(qint64 uid, Use use, qint64 record) {
  return store_.Number("SELECT 1 FROM ai_purchases WHERE uid = ? AND use = ? AND record = ?",
                       {uid, static_cast<int>(use), record});
}

std::vector<qint64> AnalysisPoints::Purchases(qint64 uid, Use use, const char* column) {
  std::vector<qint64> values;
  // By descending rowid, so Records and Times give the same purchases in the same order.
  for (const Store::Row& row :
       store_.Rows("SELECT record, time FROM ai_purchases WHERE uid = ? AND use = ? ORDER BY rowid DESC",
                   {uid, static_cast<int>(use)}))
    values.push_back(row.Number(column));
  return values;
}

std::vector<qint64> AnalysisPoints::Records(qint64 uid, Use use) {
  return Purchases(uid, use, "record");
}

std::vector<qint64> AnalysisPoints::Times(qint64 uid, Use use) {
  return Purchases(uid, use, "time");
}

int AnalysisPoints::Buyers(Use use, qint64 record) {
  return static_cast<int>(store_.Number("SELECT COUNT(*) FROM ai_purchases WHERE use = ? AND record = ?",
                                        {static_cast<int>(use), record}));
}

// --- Recommendations ---

AnalysisPoints::Allowance AnalysisPoints::AllowanceOf(qint64 uid, qint64 record) {
  const Store::Row row =
      store_.One("SELECT used, bought FROM ai_allowances WHERE uid = ? AND record = ?", {uid, record})
          .value_or(Store::Row());
  return {kRecommendationsPerPurchase + row.Int("bought") - row.Int("used"), row.Int("used")};
}

bool AnalysisPoints::SpendRecommendation(qint64 uid, qint64 record) {
  auto [left, used] = AllowanceOf(uid, record);
  if (left == 0) {
    if (!Add(uid, -Price(uid))) return false;
    left = kRecommendationsPerPurchase;
    proto::kairo::KairoScoreExchangeTimesNotify notice;
    notice.set_uid(uid);
    notice.set_qipu_id(record);
    notice.set_dec_score(Price(uid));
    notice.set_inc_times(left);
    notice.set_cur_score(Balance(uid));
    notice.set_cur_times(left);
    notice.set_used_times(used);
    service_.Push(uid, ConstCfg::SVR_TYPE_KAIRO, proto::kairo::MTID_SC_KAIRO_SCORE_EXCHANGE_TIMES_NOTIFY,
                  notice);
  }
  // With 20 used and none bought, left is 0; paying sets it to 20, and used 21 with bought 20 + 20
  // - 20 = 20 are stored, so that AllowanceOf next gives 20 + 20 - 21 = 19. Without a payment the
  // sum gives back the old bought.
  store_.Run("INSERT OR REPLACE INTO ai_allowances VALUES (?, ?, ?, ?)",
             {uid, record, used + 1, left + used - kRecommendationsPerPurchase});
  return true;
}
