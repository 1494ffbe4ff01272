#pragma once

#include <vector>

#include "problems_versus/battle/grinder_question_data.h"

struct PlayerLADEndInfo {
  int order = 0;
  quint32 UID = 0;
  QString Dan, name;
  int TotalRightNum = 0;
  std::vector<int> ResultPerAnswer;
  bool IsContinue = false;
};

// How the last battle ended, for the end panel.
class LADEndResultData : public SingletonBase<LADEndResultData> {
 public:
  enum Kind : int { Matched = 0, Invited = 1 };

  int GameType = Matched;
  int Level = 1;  // of an invite room's rule
  int MyOrder = 1;
  int AddCoin = 0;
  int room_id = 0;
  GrinderQuestionData::Players playersList;
  std::vector<PlayerLADEndInfo> EndInfoList;

  void SetEndInfo(std::vector<PlayerLADEndInfo> list, int order, int level) {
    EndInfoList = std::move(list);
    MyOrder = order;
    Level = level;
  }
  // The player's entry with its new state; none when he isn't listed.
  const ldvs::PlayerStatus* SetAgreement(qint64 uid, bool agrees) {
    for (ldvs::PlayerStatus& player : playersList)
      if (player.has_uid() && player.uid() == uid) {
        player.set_status(agrees ? ldvs::E_PST_Restart : ldvs::E_PST_AnswerOver);
        return &player;
      }
    return nullptr;
  }
};
