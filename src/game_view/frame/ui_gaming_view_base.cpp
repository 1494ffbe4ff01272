/*
 * Connects the board with the current room: stones, clocks and the legality of a move are read
 * from the room and handed to chessBoard or returned. The room is fetched anew on each call and
 * may be null; a method that fetches it then gives an empty answer or does nothing. While
 * immersive mode is on, Esc and the key room belong to _immerseMode.
 */
#include "game_view/frame/ui_gaming_view_base.h"

#include <algorithm>

#include "board/rooms/room.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/common_tool.h"
#include "telemetry/qelog_svr_command.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/kit/theme/game_setting_data.h"
#include "ui/ui_manager.h"

void UIGamingViewBase::OnKeyEsc() {
  if (_immerseMode->IsImmerseMode()) return _immerseMode->ExitImmerseMode(true);
  togSheet->IsOn() ? togSheet->SetIsOn(false) : UIBase::OnKeyEsc();
}

QQuickItem* UIGamingViewBase::KeyRoom() {
  return _immerseMode->IsImmerseMode() ? _immerseMode->Layer() : UIBase::KeyRoom();
}

bool UIGamingViewBase::IsActiving() {
  return IsActiveNow() && UIManager::Inst().GetCurrentActivePageId() == PageId();
}

bool UIGamingViewBase::CanPutStone(int row, int col) {
  Room* room = GetCurRoom();
  // CanMoveAt takes the column first, so the arguments change places. Without a room no move is
  // possible.
  return room && room->GetCurChessData().boardData().CanMoveAt(col, row);
}

void UIGamingViewBase::OnCallGM() {
  Log::Info(u"CallGMClick"_s);
  UIManager::Inst().ShowUI(UIType::UICallGMInGame);
}

// --- The board ---

void UIGamingViewBase::RefreshBoard(int viewRound, bool canPlaySound) {
  // The board is redrawn even when the view is inactive; only the sound is held back.
  const std::vector<TakenStone> taken = RealRefreshBoard(viewRound);
  if (!IsActiveNow() || !canPlaySound) return;
  using Sound = ShareSounds::SoundEffectType;
  // A move without captures passes -1 as the count, one that takes three stones passes 3.
  if (taken.empty())
    ShareSounds::Inst().PlayGamingSound(Sound::LuoZi, UseSettingMode(), -1);
  else
    ShareSounds::Inst().PlayGamingSound(Sound::ChiZi, UseSettingMode(), static_cast<int>(taken.size()));
}

std::vector<TakenStone> UIGamingViewBase::RealRefreshBoard(int viewRound) {
  Room* room = GetCurRoom();
  if (!room) return {};
  const ChessData& record = room->GetCurChessData();
  const int startRound = room->GetBoardOpStatus()._startRound, viewed = record.setPieceData()._viewRound;
  int lastRound = viewed;
  // Keeps the round between the start and what the room has viewed. With start 10 and viewed 50, a
  // viewRound of 5 gives 10, 30 stays 30, and 80 gives 50.
  if (viewRound != -1) lastRound = viewRound < startRound ? startRound : std::min(viewRound, viewed);
  chessBoard->RefreshBoard(record.boardData().GetCells(), startRound, lastRound);
  // These come from the board data as it stands, whatever lastRound was drawn.
  return record.boardData().GetTakenData();
}

void UIGamingViewBase::ChessBoardReadSecond() {
  Room* room = GetCurRoom();
  if (!room) return;
  const GameTimeData& clocks = room->GetGameTime();
  if (clocks.HasPlayerOffline()) return chessBoard->SetLastTenTimerCount(0, 0, 0);
  const StoneColor color = room->GetChessData().currStone();
  // With nobody to move nothing is sent, unlike the offline case above, which sends zeros.
  if (!ChessUtil::IsStone(color)) return;
  const PlayerTimerInfo& clock = clocks.Timer(static_cast<int>(color));
  chessBoard->SetLastTenTimerCount(clocks.GetCurLeftTime(static_cast<int>(color)), clock.juShi,
                                   clock.duMiaoCount);
}

// --- Immersive mode ---

void UIGamingViewBase::OnImmerseMode() {
  Room* room = GetCurRoom();
  if (!room) return;
  const RoomKeyPtr key = room->GetRoomKey();
  const bool withAI = room->Game().rule().GameType() == GameType::GT_AI;
  // A game against the AI is reported as such even if it has a key; another game without a key
  // gives an empty string.
  QelogSvrCommand::ReportSnsFlowParams(QelogSvrCommand::EPORTED_IMMERSE_ENTER, 0,
                                       withAI ? u"AI"_s
                                       : key  ? CommonTool::GetRoomKeyString(*key)
                                              : QString(),
                                       QString::number(GameSettingData::CurrentBackground().snsId),
                                       XmlSetting::Inst().m_UseJudgeAtImmerse ? u"1"_s : u"0"_s);
  _immerseMode->EnterImmerseMode(true);
}
