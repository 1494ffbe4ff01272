#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

namespace proto::game {
class CalculateHttpResponse;
}
struct PosJudegeRespone;
struct ChinaPosJudgeRspStruct;

struct ScoreViewInfo {
  qint64 wUid = 0, bUid = 0;
  QString wName, bName;
  bool getName = false;  // look the nicknames up; the names above are what is shown until then
};

// The figures of a positional judgement: names, scores, prisoners, who leads by how much, komi.
// Drawn by ScoreLine { part: view.curScoreView }.
class GamingCurScoreView : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIText, textWhiteName)
  UI_PART(UIText, textBlackName)
  UI_PART(UIText, textWhiteScore)
  UI_PART(UIText, textBlackScore)
  UI_PART(UIText, textWhiteEat)
  UI_PART(UIText, textBlackEat)
  UI_PART(UIText, textSummary)
  UI_PART(UIText, textRule)

 public:
  explicit GamingCurScoreView(QObject* parent = nullptr) : UIControllerBase(parent) {}

  void InitModule(const ScoreViewInfo& info);
  void InitModule(qint64 wUid, qint64 bUid, const QString& whiteName, const QString& blackName,
                  bool getPlayerName);
  void SetScoreInfo(const PosJudegeRespone& rsp);                    // from the judgement service
  void SetScoreInfo(const proto::game::CalculateHttpResponse& rsp);  // from the game server
  void SetScoreInfoChinaRule(const ChinaPosJudgeRspStruct& rsp);     // area counting
  const ScoreViewInfo& ViewInfo() const { return viewInfo_; }

 private:
  void ShowFigures(const QString& unit, const QString& white, const QString& black, int whiteEat,
                   int blackEat);

  ScoreViewInfo viewInfo_;
  int names_ = 0;  // which lookup the names belong to
};
