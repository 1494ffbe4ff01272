/*
 * Fills the two player cards, the rule line with its popup, and the line that tells the side to
 * move or the result, all read from the room's Game. InitModule has to come first: it keeps the
 * room and hands each PlayerFace its player, which the other methods then read. After that no one
 * has to announce a move, because FixedUpdate polls the room and SetCurMarksState picks ShowTurn
 * or ShowGameResult. Names and full user records arrive later through callbacks, which check that
 * the face still belongs to their request before they write.
 */
#include "game_view/panels/gaming_player_info.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "game/messages/kobachess.pb.h"
#include "http/pictures/image_loader.h"
#include "players/profile/player_nick_manager.h"
#include "players/profile/profile_service.h"
#include "service_desk/moderator/gm_quick_menu.h"
#include "state/user_info_data.h"
#include "ui/shell/press_guard.h"
#include "ui/tips/talk.h"
#include "ui/ui_base.h"
#include "ui/ui_manager.h"

using namespace KOBAChess;

namespace {

// The tag needs a rich text part to show as colour; SetRuleText turns that on for the values.
QString InColor(const QString& text) {
  return u"<color=#fffc9f>%1</color>"_s.arg(text);
}
// Anything but black comes out as white, so the name means something only for a real stone colour.
QString ColorName(StoneColor color) {
  return color == StoneColor::SC_BLACK ? u"黑"_s : u"白"_s;
}

// A missing player or one without a colour matches neither colour.
bool ColorIs(const GameUserInfoPtr& player, StoneColor color) {
  return player && player->has_stone_color() && player->stone_color() == static_cast<int>(color);
}

}  // namespace

// Writes all three texts each time, so that a result in one form leaves nothing behind from the
// other.
void ResultBoard::SetTexts(const QString& up, const QString& down, const QString& mid) {
  UP->SetText(up);
  Down->SetText(down);
  MID->SetText(mid);
}

// --- A game ---

GamingPlayerInfo::GamingPlayerInfo(QObject* parent) : UIControllerBase(parent) {
  for (UIPart* part : std::initializer_list<UIPart*>{goRule, imgResult, goFeiDaoHeader, textChiZiDes})
    part->Hide();
  btnRule->OnClick(this, [this] { goRule->SetVisible(!goRule->Visible()); });
  for (PlayerFace* face : {left, right}) {
    face->btnHead->OnClick(this, [this, face] {
      // There is no player on the face until InitModule has run with a room.
      if (face->info) OnPlayerHeadClick(face->info->uid());
    });
    face->btnHead->OnRightClick(this, [this, face] { OpenModeratorMenu(face); });
    face->btnHead->OnLongPress(this, [this, face] { OpenModeratorMenu(face); });
  }
}

// The game must have both players, since UpdatePlayerInfo and the profile request read them
// without a check. The faces get their players before UpdatePlayerInfo, and that sets the stones
// which SetCurMarksState needs for the turn and the captures.
void GamingPlayerInfo::InitModule(std::shared_ptr<Room> room, bool isGameEnd, ModuleUsage usage,
                                  bool playerIsBlack) {
  // Set and announced before the test for a room, so that ownGame is right even when there is
  // none.
  usage_ = usage;
  emit ownGameChanged();
  room_ = std::move(room);
  if (!room_) return;
  const Game& game = room_->Game();
  SetGameRule(game.rule());
  left->info = playerIsBlack ? game.GetBlackPlayer() : game.GetWhitePlayer();
  right->info = playerIsBlack ? game.GetWhitePlayer() : game.GetBlackPlayer();
  UpdatePlayerInfo();
  SetCurMarksState(isGameEnd);
  for (PlayerFace* face : {left, right}) {
    // The former player's record must go at once; until a new one arrives, WillUpgrade counts it
    // as unknown.
    face->user = nullptr;
    if (!UserInfoData::Inst().Self->IsGM) continue;
    ProfileService::Inst().GetUserInfo(QString::number(face->info->uid()), DstEnum::uid, this,
                                       [face, asked = face->info](const UserPtr& user) {
                                         // The face may have been given another player while the
                                         // request was under way; an answer for the earlier one is
                                         // dropped.
                                         if (face->info == asked) face->user = user;
                                       });
  }
}

// --- Rule ---

QString GamingPlayerInfo::RuleLabels() {
  return QStringList{GameText("Gaming_Rule_Black"), GameText("Gaming_Rule_Jushi"),
                     GameText("Gaming_Rule_Dumiao"), GameText("Gaming_Rule_Dumiao_Cishu")}
      .join(u'\n');
}

// The lines must keep the order of RuleLabels, because the two columns are separate texts matched
// only by line. Main time is cut to whole minutes: 3600 seconds give 60, and 90 would give 1.
QString GamingPlayerInfo::RuleValues(const GameRule& rule) {
  const auto line = [](int number, const char* unit) {
    return InColor(QString::number(number)) + GameText(unit);
  };
  return QStringList{InColor(Game::GetKomiTip(rule.komi(), rule.chessRule())),
                     line(rule.totalTime() / 60, "Gaming_Rule_Minute"),
                     line(rule.countdownTime(), "Gaming_Rule_Second"),
                     line(rule.countdownCount(), "Gaming_Rule_Count")}
      .join(u'\n');
}

void GamingPlayerInfo::SetGameRule(const GameRule& rule) {
  SetRuleText(u"对战规则"_s, RuleLabels(), RuleValues(rule));
  textKomi->SetText(Game::GetKomiTip(rule.komi(), rule.chessRule()));
  // Reads back the komi text, so textKomi has to be set before this.
  btnRule->SetText(UIHelper::GetHandicapString(rule.handicap()) + u" · "_s + textKomi->Text());
  // The first match decides: a friendly game keeps that title even if it is also a promotion or
  // capture game. Only the last branch puts the board size into the title.
  if (rule.GameType() == GameType::GT_FRIENDLY) {
    SetGameTitleText(GameText("Gaming_Start_Friend"));
  } else if (rule.IsPromotion()) {
    SetGameTitleText(GameText("Gaming_Start_Duan"));
  } else {
    const QString key = rule.IsChiZiRule() ? u"Gaming_Start_Chizi"_s : u"Gaming_Start_Game"_s;
    SetGameTitleText(LanguageManager::Inst().GetText(key, MakeArgs(rule.boardSize())));
  }
  SetChiZiDisplay(rule.IsChiZiRule());
  SetFeiDaoDisplay(rule.AdditionRuleType() == AdditionalRuleType::EN_ADDI_FLY_CUTTER);
}

void GamingPlayerInfo::SetRuleText(const QString& title, const QString& ruleTitles,
                                   const QString& ruleValues) {
  textGameTitle_1->SetText(title);
  textRuleTitle->SetText(ruleTitles);
  textRuleContent->SetText(ruleValues);
  textRuleContent->SetRich(true);
}

void GamingPlayerInfo::SetChiZiDisplay(bool on) {
  textChiZiDes->SetVisible(on);
  // Size 0 stands for switched off or no room and matches neither board below, so the text stays
  // as it was.
  const int size = on && room_ ? room_->Game().rule().boardSize() : 0;
  if (size == BS_13) textChiZiDes->SetText(u"吃5子胜"_s);
  if (size == BS_9) textChiZiDes->SetText(u"吃3子胜"_s);
}

void GamingPlayerInfo::SetFeiDaoDisplay(bool on) {
  goFeiDaoHeader->SetVisible(on);
  if (on) UpDateFeiDaoNum();
}

void GamingPlayerInfo::UpDateFeiDaoNum() {
  // When SetGameRule calls this from InitModule, the faces still hold the former players or none,
  // hence the 0; UpdatePlayerInfo calls it again with the new ones.
  for (PlayerFace* face : {left, right})
    face->textFeiDaoCount->SetText(QString::number(face->info ? face->info->fly_cutter_left_num() : 0));
}

// --- Players ---

void GamingPlayerInfo::UpdatePlayerInfo() {
  if (!room_) return;
  // Makes all earlier name lookups stale: one that was sent with 4 is ignored once the counter is
  // 5.
  ++names_;
  const bool isRecord = room_->Game().rule().GameType() == GameType::GT_RECORDCHESS;
  for (PlayerFace* face : {left, right}) {
    const proto::game::GameUserInfo& player = *face->info;
    face->textGrade->SetText(player.has_grade() ? UIHelper::GetGradeString(player.grade()) : QString());
    face->textGrade->SetVisible(!isRecord);
    // A player without a colour counts as white here, and the turn and capture displays go by this
    // value.
    face->SetStone(ColorIs(face->info, StoneColor::SC_BLACK) ? 1 : 2);
    ShowName(face);
    // The user's own game draws the head through PlayerHead, a watched one loads a plain picture;
    // other usages leave both alone.
    if (usage_ == ModuleUsage::Game) face->head->Init(player);
    if (usage_ == ModuleUsage::Live)
      ImageLoader::GetSingleton().SetPlayerHead(
          player.has_avatar() ? std::optional(player.avatar()) : std::nullopt,
          QString::fromStdString(player.avatar_url()), face->imgHead);
  }
  UpDateFeiDaoNum();
}

// Shows the name that came with the game at once, so that the card isn't blank during the lookup.
// Game records stop there and keep the recorded name.
void GamingPlayerInfo::ShowName(PlayerFace* face) {
  const proto::game::GameUserInfo& player = *face->info;
  const QString own =
      UIHelper::GetNickOrUserName(player.country(), QString::fromStdString(player.globalname()),
                                  QString::fromStdString(player.nickname()));
  face->textName->SetText(own);
  if (room_->Game().rule().GameType() == GameType::GT_RECORDCHESS) return;
  // A name may come after the panel has turned to another game.
  PlayerNickManager::Inst().GetPlayerNick(
      player.uid(), this,
      [this, request = names_, face](const QString& name) {
        if (names_ == request) face->textName->SetText(name);
      },
      own);
}

void GamingPlayerInfo::OnPlayerHeadClick(qint64 uid) {
  constexpr qint64 kLargestPlayer = 999999999;
  Log::Info(u"ClickId=%1"_s.arg(uid));
  // Relayed games are known only by their title, so a change of that wording would open the
  // profiles again.
  if (textGameTitle->Text().contains(u"苍隼转播"_s))
    return UIManager::Inst().ShowCommonTipSmall({.content = u"转播对局不能查看棋手详细信息"_s});
  // In a game against the program, whichever player isn't the user is the program and has no
  // profile to open.
  const bool isProgram =
      room_ && room_->Game().rule().GameType() == GameType::GT_AI && uid != UserInfoData::Inst().Self->uid;
  if (uid <= kLargestPlayer && !isProgram)
    ProfileService::Inst().ShowUserInfoPanel(QString::number(uid), DstEnum::uid);
}

void GamingPlayerInfo::OpenModeratorMenu(const PlayerFace* face) {
  if (!room_ || !face->info || !room_->GetRoomKey()) return;
  // The click handlers pass no position, so the place of the last press is taken and turned from
  // scene into view coordinates.
  const QPointF at = View()->mapFromScene(PressGuard::LastPlace());
  GMQuickMenu::ShowGMQuickMenu(QMenu, {*room_->GetRoomKey(), {}, QString::number(face->info->uid())}, at);
}

// Friendly games are ruled out first. A missing record on either side then gives true, which is
// the usual answer for users who aren't moderators, as InitModule requests no records for them.
// With both known, a single 1 in either nCondition is enough: {3, 1} counts, {3, 2} doesn't.
bool GamingPlayerInfo::WillUpgrade() const {
  if (!room_ || room_->Game().rule().GameType() == GameType::GT_FRIENDLY) return false;
  if (!left->user || !right->user) return true;
  const auto isClose = [](const UserPtr& user) {
    return std::find(user->nCondition.begin(), user->nCondition.end(), 1) != user->nCondition.end();
  };
  return isClose(left->user) || isClose(right->user);
}

// --- Turn and result ---

bool GamingPlayerInfo::IsLeftTurn() const {
  // False also when there is no room or the left player has no colour, and ShowTurn then treats
  // the right side as the mover.
  return room_ && ColorIs(left->info, room_->GetCurChessData().boardData().GetCurrStone());
}

// Keeps the move number instead of a flag, so the notice ends by itself: set at 57, it no longer
// matches at 58. The value -1 means no notice.
void GamingPlayerInfo::ShowOpponentsPass(bool show) {
  passedAt_ = show && room_ ? room_->GetMainTotalRound() : -1;
}

void GamingPlayerInfo::ShowAwaitedAnswer(bool show) {
  askedAt_ = show && room_ ? room_->GetMainTotalRound() : -1;
}

// Polls every sixth frame, which picks up moves, captures and the end of the game without any
// event.
void GamingPlayerInfo::FixedUpdate() {
  if (room_ && FrameLoop::Inst().FrameCount() % 6 == 0) SetCurMarksState(room_->Game().IsGameEnd());
}

// Runs again and again, also after the end, so what it calls must give the same picture when
// repeated. A result that changes later is picked up the same way.
void GamingPlayerInfo::SetCurMarksState(bool isGameEnd) {
  if (!room_) return;
  if (isGameEnd)
    ShowGameResult();
  else
    ShowTurn();
  const BoardData& board = room_->GetCurChessData().boardData();
  textHandNum->SetText(u"第%1手"_s.arg(board.DisPlayRound()));
  for (PlayerFace* face : {left, right}) {
    const int taken = face->Stone() == 1 ? board.blackTaken() : board.whiteTaken();
    face->textTaken->SetText(LanguageManager::Inst().GetText(u"CurScore_Eat"_s, MakeArgs(taken)));
  }
}

void GamingPlayerInfo::ShowTurn() {
  const GameRule& rule = room_->Game().rule();
  const bool leftTurn = IsLeftTurn();
  const bool isPlayed = rule.IsGameOrLive();
  left->curPlayer->SetVisible(isPlayed && leftTurn);
  right->curPlayer->SetVisible(isPlayed && !leftTurn);
  // Goes by the stone on the card of the side to move, so UpdatePlayerInfo must have set it.
  const bool isBlack = (leftTurn ? left : right)->Stone() == 1;
  imgResult->Hide();
  // Capture games show textChiZiDes instead; the text set below then stays unseen.
  imgCurMover->SetVisible(!rule.IsChiZiRule());
  imgCurMover->SetSprite(isBlack ? u"Board/black"_s : u"Board/white"_s);
  // Drops the pass notice as soon as the turn or the move number has changed, before the texts
  // below look at it.
  if (!leftTurn || room_->GetMainTotalRound() != passedAt_) passedAt_ = -1;
  // The order is the priority: a pending question hides the pass notice, and both hide the plain
  // turn text. Watchers read a colour, the user reads whether it is their own turn.
  if (askedAt_ == room_->GetMainTotalRound())
    imgCurMover->SetText(u"等待对方答复"_s);
  else if (passedAt_ >= 0)
    imgCurMover->SetText(u"对方停一手，轮到你落子"_s);
  else if (!IsOwnGame())
    imgCurMover->SetText(isBlack ? u"黑棋落子"_s : u"白棋落子"_s);
  else
    imgCurMover->SetText(leftTurn ? u"轮到你落子"_s : u"等待对方落子"_s);
}

// Turns the end reason into one or two lines on imgResult. The labels of the running game are
// hidden here; ShowTurn doesn't bring back the capture and knife labels, SetGameRule does in the
// next InitModule.
void GamingPlayerInfo::ShowGameResult() {
  StoneColor winner;
  int points, reason;
  QString desc;
  room_->Game().GetResult(winner, points, reason, desc);
  const bool hasWinner = ChessUtil::IsStone(winner);
  // A game that nobody wins was let down by whoever was to move.
  const StoneColor loser =
      hasWinner ? ChessUtil::GetOpponentStone(winner) : room_->GetChessData().currStone();
  const QString won = ColorName(winner), lost = ColorName(loser);
  for (UIPart* part : std::initializer_list<UIPart*>{imgCurMover, textChiZiDes, goFeiDaoHeader,
                                                     left->curPlayer, right->curPlayer})
    part->Hide();
  imgResult->Show();
  const QString draw = u"和棋"_s, victory = won + u"胜"_s;
  switch (reason) {
    case kNoResult:
      return imgResult->Set(desc);
    case EER_FIRST_STONE_TIMEOUT:
      // Without a winner the missed first move voids the game; with one it falls through and reads
      // as a loss on time.
      if (!hasWinner) return imgResult->Set(u"本局无效"_s);
      [[fallthrough]];
    case EER_OPP_OVERTIME:
      return imgResult->Set(lost, u"超时负"_s);
    case EER_OPP_OFFLINE_TIMEOUT:
      return imgResult->Set(lost, u"掉线负"_s);
    case EER_OPP_RESIGN:
      return hasWinner ? imgResult->Set(won, u"中盘胜"_s) : imgResult->Set(draw);
    case EER_DRAW_AGREE:
      return imgResult->Set(u"协商和局"_s);
    case EER_LATE_FOR_TOURNAMENT:
      return imgResult->Set(victory);
    case EER_REASON_UNKNOWN:
    case EER_SYS_CALCULATE_ERR:
      return imgResult->Set(draw);
    case EER_INVALIDGAME_ROUNDNUM_TOO_SMALL:
    case EER_ESCAPE_ROUNDNUM_TOO_SMALL:
      return imgResult->Set(u"本局无效"_s);
    case EER_CALCULATE_END:
    case EER_FORCE_CALCULATE:
    case EER_ADMIN_JUDGE:
    case EER_SKIP_FORCE_CALCULATE:
    case EER_AI_JUDGE:
    case EER_CHIZI_FORCE: {
      if (!hasWinner) return imgResult->Set(draw);
      // A winner with less than one point has no margin to show, so the win is worded like one by
      // resignation.
      if (points < 1) return imgResult->Set(won, u"中盘胜"_s);
      // Points come in hundredths: 375 is 3.75, which Chinese rules pass on to GetChineseKomi, and
      // 650 is 6.5, shown as "6.5目" under other rules.
      const double margin = points / 100.0;
      return imgResult->Set(victory, room_->Game().rule().IsChinaRule() ? UIHelper::GetChineseKomi(margin)
                                                                        : QString::number(margin) + u"目"_s);
    }
    default:
      return;
  }
}
