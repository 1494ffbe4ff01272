#include "game_view/end/game_end_rewards.h"

#include "board/rooms/room_manage.h"
#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/session.h"
#include "game/session/game_result_data.h"
#include "game/talk.h"
#include "game_view/end/game_end_texts.h"
#include "state/user_info_data.h"

namespace {

// "Better than n % of today's players", by how new the player is.
void ShowFirstWin() {
  static constexpr int kRanges[][2] = {{0, 0}, {80, 95}, {60, 80}, {50, 60}};
  const int level = UserInfoData::Inst().FirstWinLevel();
  if (level < 1 || level > 3) return;
  const int percent = Clock::Inst().Random(kRanges[level][0], kRanges[level][1]);
  UIManager::Inst().ShowCommonTipSmall({.title = u"CommonTip_Title_4"_s,
                                        .content = GameText("Game_End_First_Win", MakeArgs(percent)),
                                        .closeEvent = EventName(eEventType::NOTFIY_GAME_START)});
  ++UserInfoData::Inst().Self->totalwin;  // which is fetched with the main page only
}

// Not over the next game, should that have begun.
void ShowGradeChange(int change) {
  FrameLoop::Inst().After(
      &UIManager::Inst(), 1.5,
      [change] {
        if (RoomManage::Inst().IsPlayerInNormalGame()) return ShowGradeChange(change);
        if (Session::Inst().IsSignedIn())
          UIManager::Inst().ShowUI(UIType::UIGameUpDownGrade, MakeArgs(change));
      },
      u"ShowGradeChanged"_s);
}

QString ColorOf(bool isGain) {
  return isGain ? u"good"_s : u"softInk"_s;
}

}  // namespace

void GameEndRewards::ShowRecord(UIText* text, int record) {
  text->SetText(record == 0 ? QString()
                            : GameText(record > 0 ? "Game_End_Record_Win" : "Game_End_Record_Lose"));
  text->SetColor(ColorOf(record > 0));
  if (record > 0) ShowFirstWin();
}

void GameEndRewards::ShowCoins(UIText* text, double change) {
  text->SetVisible(change != 0);
  text->SetText((change > 0 ? u"+"_s : QString()) + GameEndTexts::Plain(change));
  text->SetColor(ColorOf(change > 0));
}

void GameEndRewards::ShowGradeChangeLater() {
  const int change = std::exchange(GameResultData::Inst().PlayerGameResult.GradeChanged, 0);
  if (change != 0) ShowGradeChange(change);
}
