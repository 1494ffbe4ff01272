#pragma once

#include <QString>

#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "problems_versus/messages/game_ldvs_mgr.pb.h"
#include "problems_versus/messages/game_match.pb.h"

enum class LADChoiceType { MyLibrary = 0, Bank = 1, Random = 2, Passthrough = 3, FriendInvite = 4 };

struct LadLocalFieldCfg {
  LADChoiceType type;
  QString name;
  QString bgPicName;  // empty for none
  int bgColorType;    // 0 green, 1 yellow
};

// What the hall of problems shows: the fields to battle on, the other ways to do problems, and the player's
// figures. The services that hear of them fill it.
class LADChoiceData : public SingletonBase<LADChoiceData> {
 public:
  std::vector<proto::game_match::FieldCfg> mLADSceneList;
  std::vector<LadLocalFieldCfg> mLADLocalSceneList;
  int mAnsweredNum = 0;
  int mChampionNum = 0;                                        // battles won
  std::vector<proto::game_ldvs_mgr::FieldInfo> fieldInfoList;  // how many play on each field

  void Init() { SetLocalLADFieldCfgs(); }
  void SetLocalLADFieldCfgs();
  int GetNumBySceneid(std::optional<int> fieldId) const;
  int GetLADTotalNum() const;
};
