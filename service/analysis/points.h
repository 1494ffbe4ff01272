#pragma once

#include <vector>

#include "service/handlers.h"

// The points that players earn by tasks and spend on the AI, and what they have bought with them.
//
//   AnalysisPoints::Of(service).Add(uid, 10);
class AnalysisPoints {
 public:
  static constexpr int kWelcome = 100, kExplanationPrice = 1, kRecommendationsPerPurchase = 20;
  enum class Use { Explanation = 1, Review = 2 };
  struct Allowance {  // of recommendations
    int left = 0, used = 0;
  };

  static AnalysisPoints Of(Service& service) { return AnalysisPoints(service); }
  void DefineTables();

  int Balance(qint64 uid);
  bool Add(qint64 uid,
           qint64 points);        // takes them away when negative: false, and nothing changed, with too few
  qint64 LastChange(qint64 uid);  // seconds since 1970; 0: never
  int Price(qint64 uid);          // of a review, or of more recommendations

  // Each is paid for once. False when the points are lacking.
  bool Buy(qint64 uid, Use use, qint64 record);
  bool Has(qint64 uid, Use use, qint64 record);
  std::vector<qint64> Records(qint64 uid, Use use);  // the latest first, as the next
  std::vector<qint64> Times(qint64 uid, Use use);
  int Buyers(Use use, qint64 record);

  // A reviewed record has recommendations of its own; all other positions share those of record 0. When
  // none is left, more are bought.
  Allowance AllowanceOf(qint64 uid, qint64 record);
  bool SpendRecommendation(qint64 uid, qint64 record);

 private:
  explicit AnalysisPoints(Service& service) : service_(service), store_(service.store()) {}
  std::vector<qint64> Purchases(qint64 uid, Use use, const char* column);

  Service& service_;
  Store& store_;
};
