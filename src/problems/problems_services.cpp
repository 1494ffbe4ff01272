#include "problems/problems_services.h"

void StartProblemsServices() {}
