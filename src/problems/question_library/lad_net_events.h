#pragma once

#include <QByteArray>

#include <vector>

#include "engine/singleton.h"

// A reward for a shared problem: so many coins among so many who answer.
struct Rewardcfg {
  int personcount = 0;
  qint64 money = 0;
};

// The rewards that the question-library server offers to choose from.
class Ques_lib_cfg : public SingletonBase<Ques_lib_cfg> {
 public:
  std::vector<Rewardcfg> rewardcfgList;
  void SetDefaults();
};

// Hears the question-library server.
class LADNetEvents : public SingletonBase<LADNetEvents> {
 public:
  void Dispatch(int messageId, const QByteArray& body);
};
