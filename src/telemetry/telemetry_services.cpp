#include "telemetry/telemetry_services.h"

void StartTelemetryServices() {}
