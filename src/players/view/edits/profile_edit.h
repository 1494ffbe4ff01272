#pragma once

#include <QObject>

#include <functional>

#include "engine/text/json.h"

// Posts a change of the own profile, with the session's sign at its end. `tip` words the service's result for
// the player; after a success UPDATE_HEAD_IMAGE makes the screens fetch the profile again. The view closes
// whatever comes of it.
class UIBase;
void PostProfileEdit(UIBase* view, const QString& url, Json change, std::function<QString(int result)> tip);
