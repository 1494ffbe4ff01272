#include "game_view/end/ui_gaming_end.h"

#include "chat/room/chat_manage.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"
#include "game/session/game_result_data.h"
#include "game/talk.h"
#include "game_view/end/game_end_rewards.h"

namespace {

constexpr int kShownToWatchers = 10;  // seconds
const QString kTick = u"CountDown"_s;

// In flying-knife games the field's stake changes hands, whatever else the result says.
double CoinChange(const Room& room, int record) {
  GameResultData& data = GameResultData::Inst();
  const double change = std::exchange(data.PlayerGameResult.GoldChanged, 0);
  if (room.Game().rule().AdditionRuleType() != AdditionalRuleType::EN_ADDI_FLY_CUTTER) return change;
  return static_cast<double>(record * data.FieldCfg.capital_money());
}

}  // namespace

void UIGamingEnd::Create() {
  UIBase::Create();
  btnConfirm->OnClick(this, [this] { Close(); });
}

void UIGamingEnd::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const auto end = Arg<GameEndDto>(args, 0);
  const auto room = Arg<std::shared_ptr<Room>>(args, 1);
  const bool isPlayer = Arg<bool>(args, 2);
  if (!room) return;
  rematch->Reset();
  FrameLoop::Inst().Cancel(this, kTick);
  textTopReason->SetText(GetTopReasonDes(end, *room));
  textReason->SetText(GetResultDes(end, *room));
  textTopReason->SetVisible(!textTopReason->Text().endsWith(textReason->Text()));
  OfferEndChatDes(*room);
  for (UIPart* part : std::initializer_list<UIPart*>{imageResultWin, imageResultLose, imageResultDraw,
                                                     textReward, textRewardNum})
    part->Hide();
  rematch->btnContinue->SetVisible(isPlayer);
  // That a game is void stands in the lines below it already.
  textWatcherResult->SetVisible(!isPlayer && !IsVoidGame(end.winnerColor, end.reason));
  btnConfirm->SetText(GameText("CommonTip_Btn_2"));
  if (isPlayer)
    ShowForPlayer(end, *room);
  else
    ShowForWatcher(end);
}

void UIGamingEnd::OnHide() {
  rematch->Leave();
  UIBase::OnHide();
}

// A live screen asks for the result as a line of its chat.
void UIGamingEnd::OfferEndChatDes(const Room& room) {
  Msgs::Inst().UnReg(endChatEvent_, this);
  const RoomKeyPtr key = room.GetRoomKey();
  if (!key) return;
  endChatEvent_ = u"ShowEndChatDes"_s + CommonTool::GetRoomKeyString(*key);
  Msgs::Inst().Reg(endChatEvent_, this, [this, key](const Args&) {
    const QString text = GameEndTexts::InOneLine(textReason->Text(), textTopReason->Text());
    Msgs::Inst().Fire(ChatItemMsg::ADD_CHAT_to_List,
                      MakeArgs(ChatManage::GetSystemChatInfoByRoomKey(*key, text)));
  });
}

void UIGamingEnd::ShowForPlayer(const GameEndDto& end, const Room& room) {
  const bool won =
      end.leftPlayer && end.leftPlayer->has_stone_color() && end.leftPlayer->stone_color() == end.winnerColor;
  const int record = won ? 1 : end.winnerColor != 0 ? -1 : 0;
  if (!IsVoidGame(end.winnerColor, end.reason))
    (record > 0 ? imageResultWin : record < 0 ? imageResultLose : imageResultDraw)->Show();
  textReward->Show();
  GameEndRewards::ShowRecord(textReward, record);
  GameEndRewards::ShowCoins(textRewardNum, CoinChange(room, record));
  GameEndRewards::ShowGradeChangeLater();
}

void UIGamingEnd::ShowForWatcher(const GameEndDto& end) {
  textWatcherResult->SetText(end.winnerColor == 1 ? u"黑胜"_s : end.winnerColor == 2 ? u"白胜"_s : u"和棋"_s);
  remainTime_ = kShownToWatchers;
  FrameLoop::Inst().Every(
      this, 1, [this] { CountDown(); }, kTick, kShownToWatchers);
}

void UIGamingEnd::CountDown() {
  btnConfirm->SetText(GameText("CommonTip_Btn_2") + u"(%1)"_s.arg(remainTime_));
  if (--remainTime_ <= 0) Close();
}
