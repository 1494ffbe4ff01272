/*
 * Moves the corner nearest to a dragged point, and hands the corners to the manager for the
 * perspective map. They are stored as parts of the picture, 0 to 1, and scaled to pixels only in a
 * copy.
 */
#include "records/keeping/quad_info_manager.h"

#include <QLineF>

#include "records/camera/rurovezu_manager.h"

void QuadInfoManager::UpdateQuadVertex(double x, double y) {
  // A later corner must be nearer by more than this to win, so that rounding can't decide between
  // equally near ones.
  constexpr double EPSILON = 1e-6;
  const auto distance = [&](int corner) { return QLineF({x, y}, Corner(corner)).length(); };
  int nearest = 0;
  for (const int corner : {1, 3, 2})  // of equally near ones, the first in reading order
    if (distance(corner) < distance(nearest) - EPSILON) nearest = corner;
  mCurrentRectInfo[2 * nearest] = x;
  mCurrentRectInfo[2 * nearest + 1] = y;
}

void QuadInfoManager::GetInvPespectiveMatrix(int targetWidth, int targetHeight,
                                             std::array<QVector3D, 3>& rows) const {
  QuadInfo pixels = mCurrentRectInfo;
  // Both axes use the same 1024, so a corner at 0.9 lies at 921.6 whatever the picture's real
  // shape.
  for (double& value : pixels) value *= kSpace;
  RURovezuSDK::RURovezuManager::Inst().CalcInvPerspectiveMatrix(targetWidth, targetHeight, pixels, rows);
}
