#pragma once

#include <QString>

// The main page's events on Msgs. Any feature sets the red point of a door by its button's name; without a
// count it is a dot:
//   Msgs::Inst().Send(MainPageMsg::REFRESH_BUTTON_RED_POINT, "BtnChat", true, 3);
struct MainPageMsg {
  inline static const QString REFRESH_BUTTON_STATE = QStringLiteral("REFRESH_BUTTON_STATE");  // by Fire()
  inline static const QString REFRESH_BUTTON_RED_POINT = QStringLiteral("REFRESH_BUTTON_RED_POINT");
};
