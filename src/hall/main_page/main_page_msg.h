#pragma once

#include <QString>

#include "engine/literals.h"

// The main page's events on Msgs. Any feature sets the red point of a door by its button's name; without a
// count it is a dot:
//   Msgs::Inst().Send(MainPageMsg::REFRESH_BUTTON_RED_POINT, "BtnChat", true, 3);
struct MainPageMsg {
  inline static const QString REFRESH_BUTTON_STATE = u"REFRESH_BUTTON_STATE"_s;  // by Fire()
  inline static const QString REFRESH_BUTTON_RED_POINT = u"REFRESH_BUTTON_RED_POINT"_s;
};
