#pragma once

#include <functional>

#include "ui/kit/ui_part.h"

// A list that is pulled past one of its ends. Every UIRows has one, `tips`; AppList and AppGrid tell it how
// far they are pulled and draw its status.
class LoopViewLoadingTipsCtrl : public QObject {
  Q_OBJECT
  QML_ELEMENT

 public:
  enum class LoadingTipStatus { None, WaitRelease, WaitLoad, Loaded, NoMoreData };
  Q_ENUM(LoadingTipStatus)
  static constexpr int kRefresh = 0, kLoadMore = 1;  // the directions: down at the top, up at the end

  UI_VALUE(LoadingTipStatus, mLoadingTipStatus, Status, LoadingTipStatus::None)
  UI_VALUE(int, mDirDrag, DirDrag, kRefresh)

 public:
  using QObject::QObject;
  using LoadAction = std::function<void(int direction)>;

  // `load` runs when the list is let go further out than `tipHeight`. The status is WaitLoad from then until
  // OnDataSourceLoadMoreFinished.
  void Init(LoadAction load, double tipHeight = 50);
  Q_INVOKABLE void OnUpRefreshDragAction(double pulled) { Pull(kRefresh, pulled); }
  Q_INVOKABLE void OnDownMoreDragAction(double pulled) { Pull(kLoadMore, pulled); }
  Q_INVOKABLE void OnEndDrag();
  void OnDataSourceLoadMoreFinished(bool isRefresh);  // after loading more, the list says that this was all
  void ResetLoadingTipStatus() { SetStatus(LoadingTipStatus::None); }

 private:
  void Pull(int direction, double pulled);

  LoadAction loadDataFunc_;
  double tipHeight_ = 0;
};

using LoadingTipStatus = LoopViewLoadingTipsCtrl::LoadingTipStatus;
