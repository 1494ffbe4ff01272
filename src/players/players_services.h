#pragma once

// Makes the presence and privacy servers heard, and fills what the links, the login and the game session ask
// of the players' services. Called once at start-up, after ChannelMgr, StartGameServices() and
// StartLoginServices().
void StartPlayersServices();
