/*
 * These functions decide whether a record can be reviewed, classify it by its relation to the
 * signed-in user, and keep count of its recommendations. GetFuPanType yields the kind that
 * CurveRequest takes along with the record's id. TakeAllowance stores the counts that
 * RecommendationCountText later shows.
 */
#include "analysis/review.h"

#include "analysis/free_recommendation.h"
#include "analysis/kairo_mgr_command.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"

bool CanBeReviewed(const ChessbookRoom& room) {
  if (!room.chessbook || room.chessbook->isJingjie) return false;
  const PCChessBookType type = room.chessbook->gameType;
  const GameRule& rule = room.Game().rule();
  // The type check shuts out the whole run from ZB to BS, so it depends on the order of the enum.
  // A handicap of 0 or 1 counts as even.
  return (type < PCChessBookType::ZB || type > PCChessBookType::BS) && rule.handicap() <= 1 &&
         rule.boardSize() == BS_19;
}

int GetFuPanType(const PCChessBook& book) {
  using namespace proto::kairo;
  const qint64 self = KairoMgrCommand::OwnUid();
  // Tested before the sign-in check, so an uploaded record has its type even when the own uid is
  // 0.
  if (book.gameType == PCChessBookType::JiPu) return QIPU_TYPE_UPLOAD;
  if (self == 0) return -1;
  return self == book.black_uid || self == book.white_uid ? QIPU_TYPE_SELF : QIPU_TYPE_OTHERS;
}

proto::kairo::CurveReq CurveRequest(qint64 bookId, int fuPanType) {
  constexpr int kAsAPhone = 64;  // on every platform
  auto request = KairoMgrCommand::OwnRequest<proto::kairo::CurveReq>();
  request.set_qipu_id(bookId);
  request.set_clienttype(kAsAPhone);
  request.set_ciphertext(KairoMgrCommand::Ticket());
  request.set_qipu_type(fuPanType);
  return request;
}

void TakeAllowance(KaiRoFuPanData& review, int left, int used) {
  // This compares the old count with the new one, so it must come before the assignments. Going
  // from 0 to 5 left tells the player, going from 3 to 8 doesn't, and a record whose total is
  // still 0 isn't taken for one that ran out.
  if (review.GetTotalCount() > 0 && review.recRemainCount == 0 && left > 0)
    FreeRecommendation::TellPurchase();
  review.recRemainCount = left;
  review.recUsedCount = used;
}

QString RecommendationCountText(const KaiRoFuPanData& review) {
  const QString own = u"%1/%2"_s.arg(review.recUsedCount).arg(review.GetTotalCount());
  return LanguageManager::Inst().GetText(
      u"KairoTuJian_Count"_s,
      MakeArgs(review.GetTotalCount() > 0 ? own : FreeRecommendation::AllowanceText()));
}
