#pragma once

#include "live/sync/live_controller_base.h"

// Follows a room for a moderator: beside the game it brings the room's log into the chat, and sends his
// judgement.
class UIGMLiveControl : public LiveControllerBase {
  Q_OBJECT

 public:
  static constexpr int Timestep = 300;  // ticks between two requests for the log

  using LiveControllerBase::LiveControllerBase;
  void RegEventsOnInitAfter() override;
  void StartSetPiece(const proto::game::StartSetPieceNotify& notify) override;
  void SendJudge(const Args& args);  // the winner

 protected:
  void LateUpdate() override;

 private:
  void GetRoomLog();
  void ReceiveSystemLog(const Args& args);
  void AddLogLine(const QString& text);

  QString loggedRoom_;  // to which the others belong
  int _Startindex = 0;
  double answerDue_ = 0;  // while a request is out: when it counts as lost
  bool _needChat = true;  // later the room's chat comes by itself
  bool _chatInit = false;
};
