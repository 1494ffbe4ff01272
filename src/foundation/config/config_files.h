#pragma once

#include "engine/text/json.h"

// A configuration table such as "MainPageFuncButtonConfig.json": the downloaded file when there is one that
// can be read, else the built-in copy.
Json LoadConfigTable(const QString& fileName);
