#include "service_desk/service_desk_services.h"

void StartServiceDeskServices() {}
