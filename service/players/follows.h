#pragma once

#include "service/handlers.h"

// Who follows whom.
namespace follows {

bool Has(Store& store, qint64 uid, qint64 target);
int Fans(Store& store, qint64 uid);

}  // namespace follows
