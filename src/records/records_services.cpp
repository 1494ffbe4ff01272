#include "records/records_services.h"

void StartRecordsServices() {}
