#pragma once

// Makes the session hear the game server, the game-server manager, the AI opponent and the member-list
// server, and starts clocks and heartbeats. Called once at start-up, after ChannelMgr.
void StartGameServices();
