#pragma once

#include <QObject>
#include <QSizeF>

#include "engine/singleton.h"

enum class PCScreenType { NORMAL, SMALL, SPECIAL, VERTICAL };

// Reference sizes of the layouts, in pixels.
struct CommonDefine {
  static constexpr QSizeF vec_MaxDesignReso_PC{1920, 1040};
  static constexpr QSizeF vec_MinDesignReso_PC{1024, 768};
  static constexpr QSizeF vec_DesignResolution_Mobile{750, 1334};
  static constexpr int int_GapTimeSecond = 172800;
  static constexpr auto str_PrivateServiceRead = "PrivateServiceRead";
};

// Watches the size of the window and classifies it. After each change the typed events
// "PCScreenScaleChangedPre" and "PCScreenScaleChanged" go out with true; every view hears the latter as
// OnScreenSizeChanged.
class PCScreenManager : public QObject, public SingletonBase<PCScreenManager> {
  Q_OBJECT

 public:
  static PCScreenType TypeOf(double width, double height);
  static double ScalerOf(double width, double height);

  void Init();
  void SetScreenSize(const QSizeF& size) { size_ = size; }  // the window reports it
  QSizeF ScreenSize() const { return size_; }
  void CheckScreen();

  double ScreenScaler() const { return scaler_; }
  PCScreenType ScreenType() const { return type_; }
  bool ScreenTypeChanged() const { return changed_; }

 private:
  QSizeF size_, last_;
  double scaler_ = 1;
  PCScreenType type_ = PCScreenType::NORMAL;
  bool changed_ = false;
};
