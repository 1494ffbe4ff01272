#pragma once

#include "ui/kit/controls.h"

// The status strip of phones and tablets: clock, battery and quality of the connection, renewed every second.
class DeviceState : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("belongs to its view")
  UI_PART(UIText, textTime)
  UI_PART(UIImage, imagePower)
  UI_VALUE(int, bars, Bars, 0)  // 0: no signal

 public:
  static constexpr int kMostBars = 4;
  static int BarsOf(int lagMs);

  explicit DeviceState(QObject* parent = nullptr);
  void Refresh();
};
