#pragma once

// Starts the login: the account SDK, the configuration pulls, and the answers that the ground asks of this
// feature (installation channel, store review, the servers' time, the adapter's notice of the player). Call
// it once, before the first view and after NEXAService and NetworkManager are there; then
// VersionControlMgr::CheckVersionUpdate() opens the login page.
void StartLoginServices();
