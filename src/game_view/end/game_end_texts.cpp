#include "game_view/end/game_end_texts.h"

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "ui/tips/talk.h"

using namespace KOBAChess;

namespace {

constexpr int kBlack = 1, kWhite = 2;

QString NameOf(const Room& room, int color) {
  const auto& player = color == kBlack ? *room.Game().GetBlackPlayer() : *room.Game().GetWhitePlayer();
  return UIHelper::GetNickOrUserName(player.country(), QString::fromStdString(player.globalname()),
                                     QString::fromStdString(player.nickname()));
}
QString NameAndColor(const Room& room, int color) {
  return NameOf(room, color) + GameText(color == kBlack ? "Game_Black" : "Game_White");
}
QString NameAndSide(const Room& room, int color) {
  return NameOf(room, color) + u' ' +
         GameText(color == kBlack ? "Game_End_Result_ZhiHei" : "Game_End_Result_ZhiBai") + u' ';
}

}  // namespace

QString GameEndTexts::Plain(double number) {
  return QString::number(number, 'g', 7);
}

QString GameEndTexts::TopReason(const GameEndDto& end, const Room& room) {
  const QString title = GameText("Game_End_Result_PreTitle");
  if (room.Game().rule().GameType() == GameType::GT_LIVE)
    return title + GameText("Game_End_Result_Tournament");
  const QString loser = NameAndColor(room, end.winnerColor == kWhite ? kBlack : kWhite);
  switch (end.reason) {
    case EER_REASON_UNKNOWN:
    case EER_SKIP_FORCE_CALCULATE:
      return title;
    case EER_CALCULATE_END:
      return title + GameText("Game_End_Result_Agree_End");
    case EER_OPP_OVERTIME:
      return title + loser + GameText("Game_End_Result_OverTime");
    case EER_OPP_RESIGN:
      return title + loser + GameText("Game_End_Result_Resign");
    case EER_DRAW_AGREE:
      return title + GameText("Game_End_Result_Agree_Draw");
    case EER_OPP_OFFLINE_TIMEOUT:
      return title + loser + GameText("Game_End_Result_Offline");
    case EER_INVALIDGAME_ROUNDNUM_TOO_SMALL:
    case EER_ESCAPE_ROUNDNUM_TOO_SMALL:
    case EER_FIRST_STONE_TIMEOUT:
      return title + GameText("Game_End_Result_Invalid");
    case EER_ADMIN_JUDGE:
      return title + GameText("Game_End_Result_GM_Judge");
    case EER_AI_JUDGE: {
      const bool whiteMoves = const_cast<Room&>(room).GetCurChessData().currStone() == StoneColor::SC_WHITE;
      return title + NameAndColor(room, whiteMoves ? kWhite : kBlack) + GameText("Game_EndResult_AI_Judge");
    }
    default:
      return title + GameText("Game_End_Result_Tournament");
  }
}

QString GameEndTexts::Result(const GameEndDto& end, const Room& room) {
  if (end.winnerColor == 0) {
    switch (end.reason) {
      case EER_CALCULATE_END:
        return GameText("Game_End_Draw");
      case EER_INVALIDGAME_ROUNDNUM_TOO_SMALL:
      case EER_ESCAPE_ROUNDNUM_TOO_SMALL:
      case EER_FIRST_STONE_TIMEOUT:
        return end.des.isEmpty() ? GameText("Game_End_Result_Invalid") : end.des;
      case EER_ADMIN_JUDGE:
        return GameText("Game_End_Result_GM_Judge_Draw");
      default:
        return GameText("Game_End_Result_Agree_Draw");
    }
  }
  const int loser = end.winnerColor == kWhite ? kBlack : kWhite;
  if (end.reason == EER_OPP_OVERTIME)
    return NameAndSide(room, loser) + GameText("Game_End_Result_TimeOut_Lose");
  if (end.reason == EER_OPP_OFFLINE_TIMEOUT)
    return NameAndSide(room, loser) + GameText("Game_End_Result_Offline_Lose");
  const QString winner = NameAndSide(room, end.winnerColor == kBlack ? kBlack : kWhite);
  if (end.point <= 0) return winner + GameText("Game_End_Result_ZhongPan");
  return winner + GameText("Game_Win") +
         (room.Game().rule().chineseRule() ? UIHelper::GetChineseKomi(end.point / 100)
                                           : Plain(end.point) + GameText("Gaming_Rule_Mu"));
}

// Where nobody won, the reason often ends with the very words of the result.
QString GameEndTexts::InOneLine(const QString& result, const QString& topReason) {
  return topReason.endsWith(result) ? topReason : u"%1(%2)"_s.arg(result, topReason);
}

QString GameEndTexts::ShortResult(int winnerColor, int reason, double point, const QString& margin) {
  if (winnerColor == 0) return GameText("Game_End_Result_4");
  if (winnerColor != kBlack && winnerColor != kWhite) return GameText("Game_End_WhiteWin");
  const bool black = winnerColor == kBlack;
  switch (reason) {
    case EER_OPP_OVERTIME:
      return GameText(black ? "Game_End_Result_7" : "Game_End_Result_11");
    case EER_OPP_OFFLINE_TIMEOUT:
      return GameText(black ? "Game_End_Result_8" : "Game_End_Result_12");
    case EER_CHIZI_FORCE:
      return GameText(black ? "Game_End_Result_10" : "Game_End_Result_6");
    case EER_OPP_RESIGN:
      break;
    default:
      if (point > 0) return GameText(black ? "Game_End_BlackWin" : "Game_End_WhiteWin") + u" : "_s + margin;
  }
  return GameText(black ? "Game_End_Result_9" : "Game_End_Result_5");
}
