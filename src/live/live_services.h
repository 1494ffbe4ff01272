#pragma once

// Makes the services of this folder hear their servers. Once, at start-up.
void StartLiveServices();
