#include "problems_versus/problems_versus_services.h"

void StartProblemsVersusServices() {}
