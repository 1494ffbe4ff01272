#include "game_view/study/chess_book_player_info.h"

// The names in a record that was kept by hand stand for no account.
void ChessBookPlayerInfo::InitModule(std::shared_ptr<Room> room, bool, ModuleUsage usage,
                                     bool playerIsBlack) {
  const bool byHand = room && room->Game().rule().GameType() == GameType::GT_RECORDCHESS;
  GamingPlayerInfo::InitModule(std::move(room), true, usage, playerIsBlack);
  for (PlayerFace* face : {left, right})
    face->btnHead->SetInteractable(!byHand && face->info && face->info->uid() > 0);
}
