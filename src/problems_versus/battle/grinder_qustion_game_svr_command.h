#pragma once

#include "problems_versus/battle/grinder_question_data.h"

// Requests to the battle room. All go to the server stored in GrinderQuestionData, whatever their arguments
// say; the replies reach GrinderQuestionGameSvrService, with the time of the request as their context.
class GrinderQustionGameSvrCommand : public SingletonBase<GrinderQustionGameSvrCommand> {
 public:
  void EnterRoomRequest(int roomId, int svrID);
  void ExitRoomRequest(int roomId, int svrID);
  void HeartBeatRequest();
  void ReportAnswerResultRequest(const ldvs::ReportAnswerResultRequest& req);
  void ReportAgreeRestartRequest(const ldvs::AgreeRestartRequest& req);
  void SetPieceRequest(const ldvs::SetPieceRequest& req);

  // The skill cards, played on the counted question.
  void FengHuangNiePanRequest();  // try it again
  void QiShenFuTiRequest();       // play its next right move
  void YiHuaJieMuRequest();       // exchange it
  void DouZhuanXingYiRequest();   // restart its countdown
};
