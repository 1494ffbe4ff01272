#pragma once

#include <map>
#include <set>

#include "game_view/charts/explained_charts.h"
#include "game_view/study/chess_book_player_info.h"
#include "game_view/study/gaming_kairo_fu_pan.h"
#include "game_view/study/gaming_kairo_recommend.h"
#include "game_view/study/gaming_try_go.h"
#include "game_view/study/ui_book_player_view_base.h"
#include "ui/kit/widgets/toggle_switch_page.h"

// A stored record: step through it, try moves on any position, read its commentary or explanation, have the
// AI review it. Opened by PCChessBookManager with MakeArgs(std::shared_ptr<ChessbookRoom>).
class UIGamingChessbookView : public UIBookPlayerViewBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ChessBookPlayer, bookPlayer)
  UI_PART(ChessBookPlayerInfo, playerInfo)
  UI_PART(GamingTryGo, gamingTry)
  UI_PART(ToggleSwitchPage, toggleSwitchPage)
  UI_PART(GamingNarrate, narrate)
  UI_PART(GamingKairoRecommend, kairoRecommend)
  UI_PART(GamingChartWinRate, chartWinRate)
  UI_PART(GamingChartFitDegree, fitDegree)
  UI_PART(GamingChartDeclineMuch, declineMuch)
  UI_PART(GamingChartPeakMoment, peakMoment)
  UI_PART(GamingKairoFuPan, kairoFupan)
  UI_VALUE(bool, explaining, Explaining, false)  // the explanation is on its way

 public:
  enum Tab { Commentary, Candidates, WinRate, Agreement, Drops, Peaks, Review };
  Q_ENUM(Tab)

  explicit UIGamingChessbookView(QQuickItem* parent = nullptr);

  void InitPCPageInfo() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  void ResetTabName() override;
  void SetGameRuleText() override;
  void OnFGWReconnectSuccess(const Args& args) override;

  void CheckTry() override;
  void OnStartTry() override;
  void OnEndTry() override;

  // --- What the board and the bar ask ---
  Room* GetCurRoom() override { return curBookRoom.get(); }
  bool NowCanDropPiece() override { return isTry; }
  void DoDropPiece(int x, int y, StoneColor color) override;
  SettingType UseSettingMode() override { return SettingType::Live; }
  void RefreshBoard(int viewRound = -1, bool canPlaySound = true) override;
  void DoChangeHand(int hand) override;
  bool ShowDownLoad() override { return true; }
  ChessBookDownloadInfo GetDownloadInfo() override;

 protected:
  QString ChessId() override { return QString::number(Book().id); }
  bool IsCounted(const Game& game) const override { return !game.IsGameEnd() || game.IsChinaShuZiEnd(); }

 private:
  PCChessBook& Book() const { return *curBookRoom->chessbook; }
  const SetPieceBranchPtr& MainLine() const { return curBookRoom->GetChessData().setPieceData()._mainBranch; }
  int ViewRound() const { return curBookRoom->GetCurChessData().setPieceData().GetViewRound(); }
  std::array<GamingChartBase*, 4> Charts() const {
    return {chartWinRate, fitDegree, declineMuch, peakMoment};
  }
  void ShowPlayers();
  void ResetTabs();
  void ShowTriedLine();
  void OnOpenRefBook(const Args& args);
  void InitShareTitleAndUrl(const Args&);

  // --- The AI's review and explanation: ui_gaming_chessbook_analysis.cpp ---
  void SetKairoFuPan();
  void SetFuPan();
  void AskForSummary();
  StoneColor CurveColor() const;
  void OnSummaryRsp(const QByteArray& body);
  void OnFupanWinRateRsp(const QByteArray& body);
  void OnFuPanTuiJianReq(const Args&);
  void AskForRecommendation(int hand);
  void OnRecommendRsp(const QByteArray& body);
  void SetChartsData();
  void AskForExplanation();
  void OnJingJieDataRsp(const QByteArray& body);
  void GiveUpExplanation();
  void SetJingJieChart();

  std::shared_ptr<ChessbookRoom> curBookRoom;
  bool isEixtCurve = false;                   // the record was reviewed before
  bool OpenRefBookMark = false;               // a variation was opened, and no stone tried on it yet
  std::vector<int> advisedHands_;             // whose recommendations are fetched once the curve is here
  std::set<int> openHands_;                   // whose recommendations are on their way
  std::map<int, QByteArray> tempJingJieData;  // by the parts' numbers
};
