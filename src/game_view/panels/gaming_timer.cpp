/*
 * Shows both players' clocks out of the room's GameTimeData and corrects that model with the
 * countdowns the server sends. InitModule binds the panel to a room and registers its clock, and
 * Leave undoes both. Each redraw goes through RefreshTimerUI, which also speaks the last seconds
 * if asked. Server messages take the path from OnSetPiece or OnCountdowns to SetPlayerTimer, which
 * writes the model first and then redraws, and they count only while this room is the one being
 * played.
 */
#include "game_view/panels/gaming_timer.h"

#include <algorithm>

#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/common_tool.h"
#include "state/game_timer_manager.h"
#include "state/user_info_data.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/ui_manager.h"

ClockFace::ClockFace(QObject* parent) : QObject(parent) {
  textOfflineTimer->Hide();
}

// --- A game ---

void GamingTimer::InitModule(std::shared_ptr<RemoteRoom> room, IGamingTimer* gameView) {
  // Must come before room_ and clockKey_ change, as the former clock is removed under its old key.
  Leave();
  room_ = std::move(room);
  gameView_ = gameView;
  const Game& game = room_->Game();
  const proto::game::GameUserInfo &black = *game.GetBlackPlayer(), &white = *game.GetWhitePlayer();
  const bool leftIsBlack = black.has_uid() && black.uid() == UserInfoData::Inst().Self->uid;
  const auto side = [&](ClockFace* face, bool isBlack) {
    return Side{.face = face, .color = isBlack ? 1 : 2, .uid = isBlack ? black.uid() : white.uid()};
  };
  // New Sides also clear the flags for what has been spoken or urged, so each game starts fresh.
  sides_ = {side(left, leftIsBlack), side(right, !leftIsBlack)};

  // Two pages may show one game, each with a model of its own, and both clocks run.
  clockKey_ = QString::number(reinterpret_cast<quintptr>(room_.get()));
  GameTimerManager::Inst().AddRoom(clockKey_, room_.get());
  for (const Side& one : sides_)
    one.face->textTickTimer->SetText(u"%1秒"_s.arg(static_cast<int>(Clocks().DuMiaoBase())));
  HideOfflineGo();
  RefreshTimerUI(true);
}

void GamingTimer::Leave() {
  // The manager may already be gone when the panel closes, and asking for it then must be avoided.
  if (room_ && GameTimerManager::HasInst()) GameTimerManager::Inst().RemoveRoom(clockKey_, room_.get());
  room_.reset();
}

int GamingTimer::ColorToMove() const {
  return static_cast<int>(room_->GetCurChessData().boardData().GetCurrStone());
}

// --- Drawing ---

void GamingTimer::RefreshTimerUI(bool needReadSec) {
  if (!room_) return;
  // While frozen, the times keep their last text and only the offline counters disappear.
  if (!timerIsActive) return HideOfflineGo();
  for (Side& side : sides_) {
    const int seconds = SecondsOf(side);
    side.face->SetShownPhase(PhaseOf(side));
    side.face->textTickNum->SetText(u"%1次"_s.arg(Clocks().Timer(side.color).duMiaoCount));
    side.face->textTimer->SetText(ToolTimeHelper::GetMSTime(seconds, u"00"_s));
    // Only the clock of the side to move runs down, so the other is never spoken.
    if (needReadSec && side.color == ColorToMove()) ReadLastTenSecond(side, seconds);
  }
  RefreshOfflineTimer();
}

// The first move of each side has a limit of its own, so that nobody waits for a player who isn't there.
bool GamingTimer::FirstMoveIsLimited() const {
  const GameRule& rule = room_->Game().rule();
  // All conditions must hold. The limit ends when CurRound reaches 3, and main time of 60 seconds
  // or less never has it.
  return rule.totalTime() > 60 && rule.InviteType() != InviteType::IT_MANUAL &&
         rule.GameType() != GameType::GT_AI && room_->viewType() == RoomViewType::RVT_PLAY &&
         room_->GetCurChessData().boardData().CurRound() < 3 &&
         Clocks().GetCheckSyn().Seq < 2;  // not again after a take-back
}

ClockFace::Phase GamingTimer::PhaseOf(const Side& side) const {
  using enum ClockFace::Phase;
  const PlayerTimerInfo& clock = Clocks().Timer(side.color);
  if (room_->Game().IsGameEnd()) return MainTime;
  if (side.color == ColorToMove() && FirstMoveIsLimited()) return FirstMove;
  // Main time counts as long as any is left, or if there are no periods at all. With none left,
  // three periods give Period and one gives LastPeriod.
  if (clock.juShi > 0 || clock.duMiaoCount < 1) return MainTime;
  return clock.duMiaoCount == 1 ? LastPeriod : Period;
}

// During a limited first move this is the rest of that limit, not of the main time. After 12
// seconds a game of 300 seconds shows 18, out of 30, and one of 3600 shows 48, out of 60.
int GamingTimer::SecondsOf(Side& side) const {
  if (side.color != ColorToMove() || !FirstMoveIsLimited()) return Clocks().GetCurLeftTime(side.color);
  const bool isQuick = room_->Game().rule().totalTime() < 600;
  const int used = std::max(0, Clocks().GetUseJuShi(side.color));
  // The flag is spent only when the first two tests hold, so further redraws within the tenth
  // second don't repeat the tip.
  if (used == 10 && side.face == left && !std::exchange(side.firstMoveUrged, true))
    UIManager::Inst().ShowFloatOnTip(isQuick ? u"第一手请在30秒内落子"_s : u"第一手请在1分钟内落子"_s);
  return std::max(0, (isQuick ? 30 : 60) - used);
}

void GamingTimer::HideOfflineGo() {
  left->textOfflineTimer->Hide();
  right->textOfflineTimer->Hide();
}

void GamingTimer::RefreshOfflineTimer() {
  for (const Side& side : sides_) {
    side.face->textOfflineTimer->SetText(QString::number(Clocks().GetCurOfflineTime(side.color)));
    side.face->textOfflineTimer->SetVisible(Clocks().Timer(side.color).isOffline &&
                                            !room_->Game().IsGameEnd());
  }
}

void GamingTimer::SetPlayerConnectState(qint64 uid, int state) {
  // The faces are null until InitModule has run, so an early call changes nothing.
  for (const Side& side : sides_)
    if (side.face && side.uid == uid) side.face->textOfflineTimer->SetVisible(state == 1);
  RefreshTimerUI(true);
}

// --- Speaking ---

bool GamingTimer::SoundIsOn() const {
  const XmlSetting& setting = XmlSetting::Inst();
  // Without a view the mode is All, which ends in the default and means silence.
  switch (gameView_ ? gameView_->UseSettingMode() : SettingType::All) {
    case SettingType::Game:
      return setting.m_bSoundPlayer;
    case SettingType::Live:
      return setting.m_bSoundWatch;
    case SettingType::Lad:
      return setting.m_bSoundLad;
    default:
      return false;
  }
}

void GamingTimer::ReadLastTenSecond(Side& side, int seconds) {
  const PlayerTimerInfo& clock = Clocks().Timer(side.color);
  // SoundIsOn has to be tested first: it is false without a view, which keeps gameView_ from being
  // used while null.
  if (!SoundIsOn() || gameView_->IsGameEnd() || Clocks().HasPlayerOffline() || clock.juShi > 0) return;
  using Sound = ShareSounds::SoundEffectType;
  const int periods = clock.duMiaoCount;
  // With periods of 30 seconds, 28 and above count as the beginning. The number of periods is
  // spoken once for each of 3, 2 and 1, and the range test also keeps the index inside the array.
  if (seconds >= Clocks().DuMiaoBase() - 2) {  // a period has just begun
    if (periods < 1 || periods > 3 || std::exchange(side.announced[periods], true)) return;
    return ShareSounds::Inst().PlayGamingSound(Sound::DuMiaoCishu, SettingType::Game, periods);
  }
  if (seconds < 1 || seconds > 10) return;
  // Once the last period has been announced, its final second is spoken a single time, however
  // often the panel is redrawn. In earlier periods it is spoken each time.
  if (seconds == 1 && side.announced[1] && std::exchange(side.lastSecondRead, true)) return;
  ShareSounds::Inst().PlayGamingSound(Sound::DuMiao, SettingType::Game, seconds);
}

// --- The server's clocks ---

bool GamingTimer::IsOfTheSession() const {
  // The messages reach every registered panel, so one that shows another room has to ignore them.
  return room_ && room_ == RoomManage::Inst().PlayRoomInst();
}

void GamingTimer::SetPlayerTimer(qint64 uid, const proto::game::GameCountdownNotify& countdown) {
  const auto side = std::find_if(sides_.begin(), sides_.end(), [uid](const Side& s) { return s.uid == uid; });
  if (side == sides_.end()) return Log::Info(u"<color=orange>SetPlayerTimer: 玩家id不匹配</color>"_s);
  // A field that is missing would read as its default, so the model is changed only when all four
  // are there; the redraw follows either way.
  if (countdown.has_remaining_jushi_time() && countdown.has_remaining_dumiao_time() &&
      countdown.has_remaining_dumiao_num() && countdown.has_remaining_offline_time())
    Clocks().SynGameTime(side->color, countdown.remaining_jushi_time(), countdown.remaining_dumiao_time(),
                         countdown.remaining_dumiao_num(), countdown.remaining_offline_time());
  RefreshTimerUI(true);
}

void GamingTimer::OnSetPiece(const Args& args) {
  const auto notify = Arg<std::shared_ptr<const proto::game::SetPieceNotify>>(args, 0);
  if (!IsOfTheSession() || !notify) return;
  if (notify->uid() == sides_[0].uid || notify->uid() == sides_[1].uid)
    SetPlayerTimer(notify->uid(), notify->countdown());
}

void GamingTimer::OnCountdowns(const Args& args) {
  if (!IsOfTheSession()) return;
  Log::Info(u"同步计时器"_s);
  const auto countdowns = Arg<GameCountdowns>(args, 0);
  if (countdowns.empty()) return Log::Error(u"计时信息不存在"_s);
  // Both players must be listed before either clock is set, so that the two never come from
  // different updates.
  if (!countdowns.contains(sides_[0].uid) || !countdowns.contains(sides_[1].uid))
    return Log::Info(u"玩家id不匹配"_s);
  for (const auto& [uid, countdown] : countdowns) SetPlayerTimer(uid, countdown);
}

void GamingTimer::Freeze(bool frozen) {
  if (IsOfTheSession()) timerIsActive = !frozen;
}

void GamingTimer::RegEvent() {
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(eEventType::GC_SET_PIECE_NOTIFY, this, &GamingTimer::OnSetPiece);
  msgs.Reg(eEventType::GC_FETCH_GAME_COUNTDOWN_REQUEST, this, &GamingTimer::OnCountdowns);
  msgs.Reg(eEventType::OnDisableGameTimer, this, [this](const Args&) { Freeze(true); });
  msgs.Reg(eEventType::OnEnableGameTimer, this, [this](const Args&) { Freeze(false); });
}

void GamingTimer::UnRegEvent() {
  // Without a room, RefreshTimerUI does nothing until the next InitModule.
  Leave();
}
