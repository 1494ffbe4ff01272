#pragma once

// Connects the hall to its servers.
void StartHallServices();
