#include "live/live_services.h"

void StartLiveServices() {}
