#pragma once

#include "analysis/messages/kairo.pb.h"
#include "board/rooms/local_room.h"

// What the screens of a stored record agree on about its review by the AI.

// Even games on 19 lines are reviewed, but for those of tournaments and the explained ones.
bool CanBeReviewed(const ChessbookRoom& room);
int GetFuPanType(const PCChessBook& book);  // of ReplayQipuType; -1 while nobody is signed in
proto::kairo::CurveReq CurveRequest(qint64 bookId, int fuPanType);
// What an answer says of the record's recommendations. When none was left, more have been bought, and the
// player is told.
void TakeAllowance(KaiRoFuPanData& review, int left, int used);
QString RecommendationCountText(const KaiRoFuPanData& review);  // used and in all
