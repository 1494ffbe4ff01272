#pragma once

#include <QObject>
#include <QStringList>

#include <array>
#include <map>
#include <vector>

#include "analysis/messages/kairo.pb.h"
#include "analysis/notation_hand_state.h"
#include "engine/singleton.h"
#include "state/kairo_data.h"

enum class TaskErrorCode {
  SYSTEM_ERROR = -20,
  USER_JIFENLACK = -19,
  USER_WEEKLY_MAXTIMES = -18,
  USER_FULLED_INVITER = -17,
  USER_DONOT_SELF = -16,
  USER_SCORE_MAX = -15,
  USER_SUCCEED = 0,
};

struct KaiRoRecommendIndex {
  qint64 chessId = 0;
  int handNum = 0;
  auto operator<=>(const KaiRoRecommendIndex&) const = default;
};

struct TabBtnInfo {  // a fixed search of the explained games
  uint seq = 0;
  QString keywords;
  int searchtype = 0;
  qint64 id = 0;
};

struct TaskItemInfo {
  QString title, des, iconSpName, btnSpName;
  proto::kairo::ItemStatus state;
};

struct KaiRoRecordItem {  // one use of the AI
  enum Type { Explained = 1, Review = 2 };
  int kaiRoType = 0;
  qint64 timeStamp = 0;
};

// What belongs to the signed-in player in KairoData.
struct KairoPlayerState {
  int kairoScore = 0;
  int NotationRemainNum = 0, NotationUseNum = 0;  // recommendations for free positions
  std::map<KaiRoRecommendIndex, HandState> handState;
  qint64 qipuId = 0;                                            // whose places in the queue are asked for
  std::map<int, std::vector<KaiRoRecordItem>> KaiRoUseRocords;  // by type; under 0 all, the newest first

  // Filled by KairoData::GetKairoTaskInfo.
  std::vector<TaskItemInfo> itemStates;
  bool isinit = false;
  int kairoNum = 0, isfilli_invitor = 0;
  QString latest_time;
  qint64 invitId = 0;
};

// What the client knows of the AI service between screens: points, allowances, rules, paid recommendations.
class KairoData : public QObject, public KairoPlayerState, public SingletonBase<KairoData> {
 public:
  void Init();

  int recommend_freq = 0, exchange_rate = 0;
  bool isShowRedPoint = false;
  std::vector<QStringList> kairoExplain, taskExplain;
  NotationHandState notationState;
  std::array<TabBtnInfo, 4> DicTabCatalogBtns;

  static QString ShowKaiRoErrorCodeTip(int code);
  static QString GetXiangqingTime(qint64 seconds);
  static int Price();  // in points, of a review or of twenty more recommendations; members pay less

  void GetKairoTaskInfo();
  void SetWaiteNum(int hand);
  int GetQueenPos(qint64 chessId, int handNum) const;
  void GoShare();
  void EssenceCategoryReq();
  void KaiRoJingJieSearchQipuReq(qint64 chessId, int searchType, int page);

 private:
  void GetTaskInfo(const QByteArray& body);
  void QueenPosCallback(const QByteArray& body);
  void ShareBack(const QByteArray& body);
  void EssenceCategoryResp(const QByteArray& body);
};
