#pragma once

#include <QtQml/qqmlregistration.h>
#include <QObject>

#include <functional>

// The waiting ring above everything, with a time limit; reached through UIManager::ShowLoadRing.
class CommonLoadRing : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("belongs to UIManager")
  Q_PROPERTY(bool shown READ IsShown NOTIFY shownChanged)

 public:
  using QObject::QObject;
  // `act` runs when the time is up before HideLoadRing(). Showing it again starts the wait anew.
  void ShowLoadRing(double maxTime = 5, std::function<void()> act = {});
  void HideLoadRing();
  bool IsShown() const { return shown_; }

 signals:
  void shownChanged();

 private:
  bool shown_ = false;
  std::function<void()> ringHideAct_;
};
