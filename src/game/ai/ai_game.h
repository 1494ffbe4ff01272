#pragma once

#include <QString>

#include <vector>

#include "game/messages/game.pb.h"

// The events between the AI game's screens, UIAIGamingCtrl and AIServer. Sent on the typed table of Msgs
// (Register, Send) where a type is given, else fired on the loose one (Reg, Fire).
struct AIGameMsgID {
#define X(name) inline static const QString name = QStringLiteral(#name);
  X(SC_NEXT_MOVE)       // proto::ai_svr::GetNextMoveResponse
  X(SC_GAME_INIT)       // fired: error code (int); 0: the game may start
  X(CV_GAME_INIT)       // fired: std::shared_ptr<PlayRoom>
  X(CV_REFRESH_BOADR)   // BoardRedreshDataDto
  X(CV_STOP_ONE_PIECE)  // fired: the AI passed; bool: and so had the user
  X(CV_SET_GAMERESULT)  // GameEndDto
  X(VC_SET_PIECE)       // int x, int y, int color
  X(VC_REGRET)          // these fired, without arguments
  X(VC_STOP_ONE_PIECE)
  X(VC_SURRENDER)
  X(VC_CONTINIU)
  X(VC_DRAW)
#undef X
};

// The choices that start a game.
struct AIGameInitDto {
  int ai_level = 0;  // 0, 2, 4 …
  int board_size = 9;
  int handicap = 0;      // 0 even, 1 black first without komi, 2 to 9 stones
  int type = 0;          // the colour wished for: 0 any, 1 black, 2 white
  int player_color = 1;  // the user's: 1 black, 2 white
};

struct AIGetNextMoveDto {
  std::vector<proto::game::SetPieceNotify> set_pieces;
  int ai_level = 0, board_size = 0, next_color = 0, round = 0;
};
