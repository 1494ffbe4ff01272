#pragma once

#include "board/rooms/play_room.h"
#include "game/ai/ai_game.h"
#include "game/messages/ai_svr.pb.h"
#include "game/messages/kobachess.pb.h"
#include "ui/ui_controller_base.h"

// Plays a game against the AI: keeps its room, asks the server for the AI's moves and ends it. The AI game
// screen owns one as a sub-controller; they talk by the events of AIGameMsgID only. Init takes an
// AIGameInitDto.
class UIAIGamingCtrl : public UIControllerBase {
  Q_OBJECT
 public:
  using UIControllerBase::UIControllerBase;

  void Init(const Args& args = {}) override;  // starts that game, in place of one that is open
  void RegEvent() override;
  void UnRegEvent() override;

  std::shared_ptr<PlayRoom> Room() const { return _room; }
  bool IsWaittingAI() const { return _WaittingAI; }

 private:
  enum class AIPieceType { SetPiece, Skip, Defult };
  struct AIPiece {
    qint64 uid = 0;  // 0: the AI's, or there from the start
    AIPieceType type = AIPieceType::Defult;
    proto::game::SetPieceNotify pieces;
  };

  void StartGame();
  void CreatRoom();
  void InitPieceList();
  void GetNextMove();
  void AskAgain();
  void StopAsking();
  bool Playing() const;
  bool UsersTurn() const;
  bool Belongs(const proto::ai_svr::GetNextMoveResponse& reply) const;
  bool Put(int x, int y, int color, qint64 uid);
  void Pass(qint64 uid);
  void RefreshBoard();
  void EndGame(int winner, KOBAChess::ENGameEndReason reason);

  void SetPiece(int x, int y, int color);
  void AINextMove(const proto::ai_svr::GetNextMoveResponse& reply);
  void OnSkip(const Args&);
  void OnRegret(const Args&);
  void OnSurrender(const Args&);
  void OnReStart(const Args&);
  void OnDraw(const Args&);
  void OnFGWReconnectSuccess(const Args&);

  std::shared_ptr<PlayRoom> _room;
  AIGameInitDto initData;
  std::vector<AIPiece> _pieceList;  // the stones of the start, then every move and pass
  bool _WaittingAI = false;
  int askedRound_ = 0;  // of the position that the AI was last asked about
  int failures_ = 0;    // in a row
  double skippedAt_ = -1000, regrettedAt_ = -1000;
};
