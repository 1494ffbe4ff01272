#include "analysis/analysis_services.h"

void StartAnalysisServices() {}
