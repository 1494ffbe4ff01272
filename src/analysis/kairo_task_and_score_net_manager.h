#pragma once

#include <QObject>
#include <QStringList>

#include "analysis/kairo_data.h"
#include "engine/args.h"
#include "engine/singleton.h"

// The requests about AI points, tasks and the inviter. Replies fill KairoData and KairoTaskAndScoreData, and
// the screens hear of them by the events KAIRO_….
class KairoTaskAndScoreNetManager : public QObject, public SingletonBase<KairoTaskAndScoreNetManager> {
 public:
  void Init();
  void BeforeDrop() { UnRegister(); }
  void UnRegister();

  void GetKairoTaskInfo();
  void KaiRoJiFenQueryReq();  // the points alone
  void GetKairoConfig();
  void getKairoPoint();
  QStringList GetKairoRuleDes() const;
  void ShowKairoRuleDes() const;  // what every help button of the AI opens

  void GetScoreByType(int taskType);
  void OneKeyTakeAllScoreReq();
  void Get();  // claims the task in `info`
  void GoShare();

  void ClickTypeXiangqing();  // the times at which the AI was used
  void OnHandleKaiRoUseRecordsRsp(int kind, const proto::kairo::QueryCurveRecordResp& reply);

  void ClickSearchBtn(const QString& text);
  bool ClickSure();  // the player found last is the inviter; false: nobody was asked
  void ForgetFoundPlayer() { invitedUid = 0, ++searches_; }  // nor will one be found that was searched for
  static bool GetIsId(const QString& text);

  TaskItemInfo info;

 private:
  void GetTaskInfo(const QByteArray& body);
  void KaiRoJiFenQueryRsp(const QByteArray& body);
  void Resp(const QByteArray& body);
  void OnKairoRuleRsp(const QByteArray& body);
  void RedPoint(const QByteArray& body);
  void GetScore(const QByteArray& body);
  void GetScore1(const QByteArray& body);
  void OneKeyTakeAllScoreRsp(const QByteArray& body);
  void ShareBack(const QByteArray& body);
  void OnKaiRoFuPanUseRecordRsp(const QByteArray& body);
  void OnKaiRoJingJieUseRecordRsp(const QByteArray& body);
  void TakeUseRecords(const QByteArray& body, int kind, bool& arrived);
  void SearchPlayer(const Args& args);
  void FillInviter(const QByteArray& body);

  bool isFuPanRsp = false, isJingjieRsp = false;
  qint64 invitedUid = 0;
  int searches_ = 0;
  QString invitedName, invitedGrad;
};
