#pragma once

#include "service/handlers.h"

enum class NameFault { None, Taken, Reserved };  // Reserved: it poses as the staff, or is no name at all

NameFault CheckName(Players& players, const QString& name, qint64 forUid);
Json NameAnswer(NameFault fault);  // as the web services tell it
