/*
 * Fills the score panel: InitModule sets the players' names, and the SetScoreInfo methods turn
 * three kinds of judgement into points, captures, a summary and a komi line. Each of them sends
 * its figures through ShowFigures and picks its own unit, summary and rule text. The names and the
 * figures don't depend on each other; names_ ties a late answer to the players it was asked for.
 */
#include "game_view/judge/gaming_cur_score_view.h"

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "game/messages/game_judgement.pb.h"
#include "game_view/judge/pos_judge_service.h"
#include "players/profile/player_nick_manager.h"

namespace {
QString Text(const char* key, const QString& value) {
  return LanguageManager::Inst().GetText(QString::fromUtf8(key), MakeArgs(value));
}
// At most seven significant digits and no trailing zeros: 6.50 becomes 6.5, and 180 stays 180.
QString Plain(double number) {
  return QString::number(number, 'g', 7);
}
QString LeadInPoints(double margin) {
  // A margin of 0 gets Black's text. White's lead is negated to show without its sign: -3.5 reads
  // as White by 3.5.
  return margin >= 0 ? Text("CurScore_Black_Win_Mu", Plain(margin))
                     : Text("CurScore_White_Win_Mu", Plain(-margin));
}
}  // namespace

void GamingCurScoreView::InitModule(const ScoreViewInfo& info) {
  viewInfo_ = info;
  InitModule(info.wUid, info.bUid, info.wName, info.bName, info.getName);
}

void GamingCurScoreView::InitModule(qint64 wUid, qint64 bUid, const QString& whiteName,
                                    const QString& blackName, bool getPlayerName) {
  textWhiteName->SetText(whiteName);
  textBlackName->SetText(blackName);
  // Counts up even when no names are asked for, so answers still under way for the earlier players
  // are void.
  ++names_;
  if (!getPlayerName) return;
  // A name may come after the panel has turned to another game.
  const auto into = [this](UIText* text) {
    // The number is copied at the request: an answer to request 4 is dropped once names_ is 5.
    return [this, request = names_, text](const QString& name) {
      if (request == names_) text->SetText(name);
    };
  };
  PlayerNickManager::Inst().GetPlayerNick(wUid, this, into(textWhiteName), whiteName);
  PlayerNickManager::Inst().GetPlayerNick(bUid, this, into(textBlackName), blackName);
}

void GamingCurScoreView::ShowFigures(const QString& unit, const QString& white, const QString& black,
                                     int whiteEat, int blackEat) {
  const QString word = LanguageManager::Inst().GetText(unit);
  textWhiteScore->SetText(white + word);
  textBlackScore->SetText(black + word);
  textWhiteEat->SetText(Text("CurScore_Eat", QString::number(whiteEat)));
  textBlackEat->SetText(Text("CurScore_Eat", QString::number(blackEat)));
}

void GamingCurScoreView::SetScoreInfo(const PosJudegeRespone& rsp) {
  ShowFigures(u"Gaming_Rule_Mu"_s, QString::number(rsp.WhitePoints), QString::number(rsp.BlackPoints),
              rsp.WhiteCapture, rsp.BlackCapture);
  textSummary->SetText(LeadInPoints(rsp.winnerPoint));
  textRule->SetText(rsp.komiStr);
}

void GamingCurScoreView::SetScoreInfo(const proto::game::CalculateHttpResponse& rsp) {
  bool hasBlack = false, hasWhite = false, hasKomi = false;
  const QString komiText = QString::fromStdString(rsp.komi());
  // Captures are added to the points, and komi comes off Black's sum below. With 60 + 5 for Black,
  // 50 + 3 for White and komi 6.5, the margin is 65 - 6.5 - 53 = 5.5, a lead for Black.
  const double black = QString::fromStdString(rsp.black_points()).toDouble(&hasBlack) + rsp.black_capture();
  const double white = QString::fromStdString(rsp.white_points()).toDouble(&hasWhite) + rsp.white_capture();
  const double komi = komiText.toDouble(&hasKomi);
  if (!hasBlack || !hasWhite || !hasKomi || !rsp.has_black_capture() || !rsp.has_white_capture()) return;
  ShowFigures(u"Gaming_Rule_Mu"_s, Plain(white), Plain(black), rsp.white_capture(), rsp.black_capture());
  textSummary->SetText(LeadInPoints(black - komi - white));
  textRule->SetText(Text("Gaming_Rule_Tiezi_4", komiText));
}

void GamingCurScoreView::SetScoreInfoChinaRule(const ChinaPosJudgeRspStruct& rsp) {
  ShowFigures(u"Gaming_Rule_Zi"_s, Plain(rsp.white_point), Plain(rsp.black_point), rsp.white_capture,
              rsp.black_capture);
  // Any winner other than 1 reads as White; win_point itself doesn't decide the side.
  textSummary->SetText(Text(rsp.winner == 1 ? "CurScore_Black_Win_Zi" : "CurScore_White_Win_Zi",
                            UIHelper::GetChineseKomiNoZi(rsp.win_point)));
  textRule->SetText(Text("Gaming_Rule_Tiezi_2", UIHelper::GetChineseKomiNoZi(rsp.komi)));
}
