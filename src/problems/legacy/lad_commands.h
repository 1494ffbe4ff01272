#pragma once

#include <google/protobuf/message_lite.h>

#include <QtGlobal>

#include "engine/singleton.h"

// The requests to the question-library server: its graded problems, and problems that players put up for one
// another. Those that put one up send the problem in the registry's current problem room. No screen uses
// them yet.
class LADCommands : public SingletonBase<LADCommands> {
 public:
  void LdqInitReq();

  void LdMakeAQuestionReq(int reward_quorum, quint64 reward_amount);
  void LdMakeAPSQuestionReq();
  void LdMakeQBQuestionReq(quint32 qb_item_id, int reward_quorum, quint64 reward_amount);
  void OpenAMakeQuestionReq(quint32 item_id, int answer_page_itemnum);
  void OpenAPSQuestionReq(quint32 itemid, int answer_page_itemnum);
  void OpenAQBQuestionReq(int item_id, int answer_page_itemnum);

  void FetchRequestReq(int num, int grade);
  void SubmitAnswerReq(int ques_id, int star);
  void UpdownQuesReq(int ques_id, int direction);
  void SeeAnswerReq(int ques_id);
  void BeginAnswerReq(int ques_id);

 private:
  static void SendNewFgwMessage(int messageId, const google::protobuf::MessageLite& request);
};
