#pragma once

#include <QPointF>
#include <QVector3D>

#include "engine/singleton.h"
#include "records/camera/rurovezu_records.h"

enum class QuadChooseStatus {
  NotStarted,
  Choosing,
  Complete,
  PostComplete
};  // PostComplete: the camera records

// Where the board lies in the camera's picture: its corners as parts of the picture's width and height.
class QuadInfoManager : public SingletonBase<QuadInfoManager> {
 public:
  using QuadInfo = RURovezuSDK::Quad;  // left-top, right-top, right-bottom, left-bottom
  static constexpr int kSpace = 1024;  // the picture's width and height for GetInvPespectiveMatrix

  const QuadInfo& GetCurrentRectInfo() const { return mCurrentRectInfo; }
  QPointF Corner(int index) const { return {mCurrentRectInfo[2 * index], mCurrentRectInfo[2 * index + 1]}; }
  void SetRectChooseStatus(QuadChooseStatus status) { mStatus = status; }
  QuadChooseStatus GetRectChooseStatus() const { return mStatus; }

  void InitOverWriteQuadInfo(const QuadInfo& quad) { mCurrentRectInfo = quad, initAdapt = true; }
  void ForceOverWriteQuadInfo(const QuadInfo& quad) { mCurrentRectInfo = quad; }
  void UpdateQuadVertex(double x, double y);  // the nearest corner goes there
  // From a pixel of the straightened board to the picture. The rows stay as they are when there is no such
  // map.
  void GetInvPespectiveMatrix(int targetWidth, int targetHeight, std::array<QVector3D, 3>& rows) const;

  bool initAdapt = false;

 private:
  QuadInfo mCurrentRectInfo = {0.05, 0.05, 0.9, 0.05, 0.9, 0.95, 0.05, 0.95};
  QuadChooseStatus mStatus = QuadChooseStatus::NotStarted;
};
