/*
 * Shows one broadcast room: board, players, clocks, move bar and the side pages. OnShow creates a
 * RoomFollower, takes its model as curLiveRoom and hands it the operations already known; from
 * then on the follower's signals decide what is redrawn. A single operation goes through
 * OnApplied, while a whole list goes through OnLostStep, which notes where the watcher was, and
 * OnReplayed, which takes him back. follower_ is set just as long as the room is open, and many
 * handlers test it first. isTry keeps the board and the bar from being changed under a watcher who
 * tries out moves, and isJustEnter_ mutes what is shown again.
 */
#include "live/view/ui_gaming_live_view.h"

#include "board/rooms/room_manage.h"
#include "chat/room/chat_manage.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "game/game_end_dto.h"
#include "game/messages/game_result.pb.h"
#include "game_view/end/ui_gaming_end.h"
#include "live/broadcast/broadcast_command.h"
#include "live/broadcast/live_events.h"
#include "live/broadcast/live_info_mgr.h"
#include "live/view/live_texts.h"
#include "net/gateway/channel_mgr.h"
#include "state/user_info_data.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_manager.h"

// --- The screen ---

void UIGamingLiveView::Create() {
  UIBookPlayerViewBase::Create();
  settingType = SettingType::Live;
  useBgChange = true;
  _gamingTry->SetShown(false);
  _winRateChart->SetBookPlayer(_chessBookPlayer);
  // The order of the tabs must be that of the Page values, since Toggle, ToToggle and ShowPage use
  // these as indices.
  for (const QString& page : {u"解说"_s, u"胜率"_s, u"聊天"_s, u"观众"_s}) _toggleSwitchPage->AddTab(page);
  _toggleSwitchPage->InitActions([this](int) { ShowPage(); });
  _GamingChat->textPageToggle = _toggleSwitchPage->Toggle(Chat);
  connect(chessBoard, &ChessBoardBase::pointerPressed, this, &UIGamingLiveView::CheckTry);
  btnToNewest->OnClick(this, [this] { _chessBookPlayer->ChangeSliderValue(_chessBookPlayer->curMaxHand); });
}

void UIGamingLiveView::RegEvents() {
  UIBookPlayerViewBase::RegEvents();
  Msgs::Inst().Reg(eEventType::SHARE_VIEW_GET_SHARE_URL, this, &UIGamingLiveView::InitShareTitleAndUrl);
  // What is left of a player's last game goes when his next begins, or each rematch would leave a page
  // behind.
  const auto closeOwnGame = [this](const Args&) {
    // follower_ is tested first because a hidden page keeps its curLiveRoom and would otherwise
    // still react.
    if (follower_ && IsGameEnd() && IsOwnGame()) Close();
  };
  for (const eEventType start : {eEventType::NOTFIY_GAME_START, eEventType::OnGameSvrConnected})
    Msgs::Inst().Reg(start, this, closeOwnGame);
}

void UIGamingLiveView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, true, true, UIPageName::pageLive);
}

void UIGamingLiveView::ResetTabName() {
  if (pcPage && curLiveRoom) pcPage->ResetPageName(LiveTexts(curLiveRoom->Game(), Entry()).TabName());
}

void UIGamingLiveView::OnShow(const Args& args, bool isResume) {
  UIBookPlayerViewBase::OnShow(args, isResume);
  UIManager::Inst().HideLoadRing();
  const auto key = Arg<std::shared_ptr<const proto::game::RoomKey>>(args, 0);
  if (!key || follower_) return;  // a room that is open has missed nothing
  // Stays true to the end of this method: until then RefreshBoard makes no sound, and OnLostStep
  // takes the watcher to be at the newest move.
  isJustEnter_ = true;
  roomKey = *key;
  // Has to come before the modules, which are given curLiveRoom, and before the list is handed
  // over, so that the follower's signals already have their receivers.
  Follow();
  _GamingChat->InitParam(roomKey, this, true);
  _narrate->InitModule(curLiveRoom);
  follower_->ExtractAllOperationList(RoomManage::Inst().GetLiveRoom(roomKey)->CurOperationList());
  _memberList->Init(roomKey, curLiveRoom);
  SetSwitchPage();
  if (IsGameEnd() && IsOwnGame()) {
    Msgs::Inst().Fire(RoomEvent("ShowEndChatDes", roomKey));
    if (IsCounted(curLiveRoom->Game())) chessBoard->OnTrendJudgeRequest();  // what both have agreed to
    UIManager::Inst().HideLoadRing();  // the other may ask for a rematch meanwhile
  }
  isJustEnter_ = false;
}

void UIGamingLiveView::OnHide() {
  UIBookPlayerViewBase::OnHide();
  // Nothing to leave when no room was opened or it has been left already. After this method
  // follower_ is empty, so the next OnShow follows the room afresh.
  if (!follower_) return;
  // The try is ended while follower_ still exists, because RefreshBoard draws nothing without it.
  _chessBookPlayer->ClickEndTry();
  follower_.reset();
  _memberList->LeaveRoom();
  _GamingChat->LeaveRoom();
}

void UIGamingLiveView::Destroy() {
  UIBookPlayerViewBase::Destroy();
  // For a page that is destroyed without having been hidden; after OnHide it does nothing. The
  // client leaves the room with its last follower, so it must not linger.
  follower_.reset();
}

void UIGamingLiveView::Follow() {
  follower_ = std::make_unique<RoomFollower>(roomKey, RoomFollower::Reader::Watcher, nullptr);
  RoomFollower* follower = follower_.get();
  // The model is shared, so the page may go on reading it after the follower is gone.
  curLiveRoom = follower->Room();
  curLiveRoom->Game().rule().SetGameType(GameType::GT_LIVE);  // until the start says what it is
  connect(follower, &RoomFollower::lostStep, this, &UIGamingLiveView::OnLostStep);
  connect(follower, &RoomFollower::replayed, this, &UIGamingLiveView::OnReplayed);
  connect(follower, &RoomFollower::applied, this, &UIGamingLiveView::OnApplied);
  connect(follower, &RoomFollower::closed, this, &UIGamingLiveView::OnRoomClosedNotify);
  // The room's other events end with the follower too.
  const auto hear = [&](const QString& event, void (UIGamingLiveView::*handler)(const Args&)) {
    // Registered in the follower's name. `handler` is captured by value, as the lambda outlives
    // this call.
    Msgs::Inst().Reg(event, follower, [this, handler](const Args& args) { (this->*handler)(args); });
  };
  hear(RoomEvent(eEventType::LIVE_VIEW_CHAT_OPENREFBOOK, roomKey), &UIGamingLiveView::OnOpenRefBook);
  hear(RoomEvent(eEventType::LIVE_PB_GET_OB_PLAYER_COUNT_RSP, roomKey),
       &UIGamingLiveView::GetOBCountResponse);
  hear(RoomEvent(LiveMsgID::GET_WINRATE, roomKey), &UIGamingLiveView::ResponseWinRateData);
}

// The reference leads into the shared list of rooms: what is written through it, such as the
// number of watchers, changes the entry for everybody who reads it.
LiveInfoStruct& UIGamingLiveView::Entry() const {
  return LiveInfoMgr::Inst().GetLiveInfo(roomKey);
}

bool UIGamingLiveView::IsOwnGame() const {
  return curLiveRoom && curLiveRoom->Game().isPlayer(UserInfoData::Inst().Self->uid);
}

void UIGamingLiveView::SetSwitchPage() {
  // A room without a guide has neither commentary nor curve, so both tabs are hidden and the chat
  // is opened instead.
  const bool hasGuide = Entry().IsHasGuide();
  for (const Page page : {Commentary, WinRate})
    hasGuide ? _toggleSwitchPage->ShowToggle(page) : _toggleSwitchPage->HideToggle(page);
  _toggleSwitchPage->ToToggle(hasGuide ? Commentary : Chat);
  ShowPage();
}

void UIGamingLiveView::ShowPage() {
  // Indexed by Page, so the order must be that of its values. During a try no page is shown at
  // all, whichever tab is chosen.
  UIControllerBase* const pages[] = {_narrate, _winRateChart, _GamingChat, _memberList};
  for (const Page page : {Commentary, WinRate, Chat, Members})
    pages[page]->SetShown(!isTry && page == _toggleSwitchPage->CurIndex());
}

// --- Losing the room and finding it again ---

// A board that stands still would pass for a long thought.
void UIGamingLiveView::OnFGWReconnectDisconect(const Args& args) {
  UIBookPlayerViewBase::OnFGWReconnectDisconect(args);
  // The exchange stands last, so isCutOff_ is set only when the loss is really told. Repeated
  // losses are told once, and OnFGWReconnectSuccess announces a recovery only after a loss that
  // was announced.
  if (follower_ && !IsGameEnd() && !curLiveRoom->IsRoomClosed && !std::exchange(isCutOff_, true))
    TellAtOnce(u"网络断开，正在重新连接"_s);
}

void UIGamingLiveView::OnFGWReconnectSuccess(const Args& args) {
  UIBookPlayerViewBase::OnFGWReconnectSuccess(args);
  if (std::exchange(isCutOff_, false)) TellAtOnce(u"网络已恢复"_s);
}

void UIGamingLiveView::OnApplicationPause(bool paused) {
  UIBookPlayerViewBase::OnApplicationPause(paused);
  if (paused) return _chessBookPlayer->ClickEndTry();
  // Operations may have been missed during the pause. Without a connection there is no need to ask
  // here, since the follower asks by itself once the channel is back.
  if (follower_ && ChannelMgr::Inst().FGWChannelIsConnected()) follower_->AskForAll();
}

// The model is still the old one here, which makes this the last moment to read the watcher's
// place. Whoever was at the newest move, or is just entering, will be taken to the newest one
// again; for others the value of the bar is kept.
void UIGamingLiveView::OnLostStep() {
  isRealTimeState_ = isJustEnter_ || IsRealTimeProcess();
  leaveHand_ = _chessBookPlayer->GetCurValue();
}

void UIGamingLiveView::OnReplayed() {
  const bool wasEntering = std::exchange(isJustEnter_, true);  // what is shown again makes no sound
  // Must be compared before ShowGame, which overwrites shownGameNo_. A place noted in the previous
  // game means nothing in this one, so the watcher goes to the newest move.
  if (curLiveRoom->Game().GetGameNo() != shownGameNo_) {       // the next game began meanwhile
    _chessBookPlayer->ClickEndTry();
    isRealTimeState_ = true;
  }
  ShowGame();
  if (isTry)  // the room was built anew, and has forgotten that tried stones are numbered
    curLiveRoom->getChessboardPanelData().SetShowRound(SHOW_ROUND_TYPE::ALL_ROUND, tryStartHand_);
  // Takes back to his move a watcher who was looking back. During a try the bar belongs to the try
  // and is left alone.
  if (!isRealTimeState_ && !isTry) _chessBookPlayer->ChangeSliderValue(leaveHand_);
  // Put back and not simply cleared: when the list is replayed within OnShow, the rest of that
  // method still counts as entering.
  isJustEnter_ = wasEntering;
}

// The follower is kept, so the moves can still be looked through; only the clocks stop and the
// chat and the list of members learn of the closing.
void UIGamingLiveView::OnRoomClosedNotify() {
  TellAtOnce(u"房间已关闭"_s);
  _GamingChat->SetRoomState(true);
  _memberList->OnRoomClosed();
  _timer->timerIsActive = false;
}

void UIGamingLiveView::TellAtOnce(const QString& text) {
  TellInChat(text);
  // The chat gets the text in either case. The floating tip is for a watcher who is on this page
  // but has another tab open and would miss it.
  if (IsActiving() && !_GamingChat->IsShown()) UIManager::Inst().ShowFloatOnTip(text);
}

void UIGamingLiveView::TellInChat(const QString& text) {
  _GamingChat->OnReceiveChat(MakeArgs(ChatManage::GetSystemChatInfoByRoomKey(roomKey, text)));
}

// --- The game ---

bool UIGamingLiveView::IsGameEnd() {
  // No room counts as ended, so callers may use curLiveRoom once this has returned false. Any
  // state but RGS_PLAY counts as ended too.
  return !curLiveRoom || curLiveRoom->GetGameTime().GetGameState() != RoomGameStatus::RGS_PLAY;
}

bool UIGamingLiveView::IsRealTimeProcess() const {
  return curLiveRoom && curLiveRoom->GetChessData().IsLastRound() && !isTry;
}

// While the whole list is awaited the model may be wrong, so nothing of it is shown.
void UIGamingLiveView::OnApplied(int type, const RoomFollower::Notice& notice, bool) {
  using namespace proto::game;
  if (follower_->IsWaiting()) return;
  // Types without a case change the model but nothing on this page.
  switch (type) {
    case GC_START_SET_PIECE_NOTIFY:
      _chessBookPlayer->ClickEndTry();
      return ShowGame();
    case GC_SET_PIECE_NOTIFY:
    case GC_SKIP_SET_PIECE_NOTIFY:
    case GC_UNDO_SET_PIECE_REQ_NOTIFY:
    case GC_UNDO_SET_PIECE_NOTIFY:
    case GC_SET_SEQUENCE_PIECE_NOTIFY:
      // Goes on to the clocks, because a move or its undoing changes whose time runs.
      ShowMoves();
      [[fallthrough]];
    case GC_GAME_COUNTDOWN_NOTIFY:
    case GC_GAME_PAUSE_NOTIFY:
    case GC_GAME_RESUME_NOTIFY:
    case GC_OPPONENT_OFFLINE_NOTIFY:
    case GC_OPPONENT_RECONNECT_NOTIFY:
      return _timer->RefreshTimerUI(false);
    case GC_ADD_COMMENT_NOTIFY:
    case GC_ADD_REF_BRANCH_NOTIFY:
    case GC_DEL_REF_BRANCH_NOTIFY:
      if (!isTry) _narrate->SwitchToHand(ShownMove());
      return SetChartData();
    case GC_EXCHANGE_BLACK_WHITE_NOTIFY:
    case GC_MODIFY_GAME_INFO_NOTIFY:
      ShowPlayers();
      return RefreshBoard();
    case GC_SET_GAME_RESULT_NOTIFY:
      // The cast relies on the follower's promise that `notice` is the message of its type.
      return ShowEnd(static_cast<const SetGameResultNotify&>(notice));
  }
}

void UIGamingLiveView::ShowGame() {
  shownGameNo_ = curLiveRoom->Game().GetGameNo();
  ShowPlayers();
  // During a try the board and the bar keep the tried moves; only the players and what ShowMoves
  // does outside its own test are renewed.
  if (!isTry) {
    chessBoard->InitBoard(ModuleUsage::Live, this);
    chessBoard->SetBoardCanClick(true);
    _chessBookPlayer->InitModule(this, chessBoard);
  }
  ShowMoves();
}

// White is on the left, unless the watcher played black himself: that is where the clocks put him.
void UIGamingLiveView::ShowPlayers() {
  const Game& game = curLiveRoom->Game();
  const proto::game::GameUserInfo &black = *game.GetBlackPlayer(), &white = *game.GetWhitePlayer();
  _playerInfo->InitModule(curLiveRoom, game.IsGameEnd(), ModuleUsage::Live,
                          black.uid() == UserInfoData::Inst().Self->uid);
  _curScoreView->InitModule({.wUid = white.uid(),
                             .bUid = black.uid(),
                             .wName = QString::fromStdString(white.nickname()),
                             .bName = QString::fromStdString(black.nickname()),
                             .getName = true});
  // Either a main time or a countdown time is enough to make a game a timed one.
  SetIsTimed(game.rule().totalTime() > 0 || game.rule().countdownTime() > 0);
  // InitModule runs with active clocks even for an ended game; the assignment after it is the one
  // that lasts and lets them stand.
  _timer->timerIsActive = true;
  _timer->InitModule(curLiveRoom, this);
  _timer->timerIsActive = !IsGameEnd();
  SetGameRuleText();
  ResetTabName();
}

// A try has the bar to itself; a watcher who looks back only sees it grow.
void UIGamingLiveView::ShowMoves() {
  if (!isTry) {
    // To be read before the bar is renewed. The bar counts one more than the move: move 12 is
    // shown at 13. If it stands there already, it won't move and so won't redraw, and the branch
    // below does that by hand.
    const bool sliderStays = _chessBookPlayer->GetCurValue() == ShownMove() + 1;
    _chessBookPlayer->SetInitHands();
    _chessBookPlayer->SetSliderValue(true);  // redraws when it moves
    if (sliderStays && IsRealTimeProcess()) {
      HideTrend();
      RefreshBoard();
      DoChangeHand(ShownMove() + 1);
    }
    btnToNewest->SetVisible(!IsRealTimeProcess());
  }
  _playerInfo->SetCurMarksState(curLiveRoom->Game().IsGameEnd());
  SetChartData();
}

// Gate for all drawing of the board: with no follower, or with the whole list awaited, the last
// picture stays. Sounds are dropped while a room is entered or replayed.
void UIGamingLiveView::RefreshBoard(int viewRound, bool canPlaySound) {
  if (follower_ && !follower_->IsWaiting())
    UIBookPlayerViewBase::RefreshBoard(viewRound, canPlaySound && !isJustEnter_);
}

void UIGamingLiveView::RefreshUI() {
  RefreshBoard();
  SetGameRuleText();
}

// `hand` is a value of the bar, hence the commentary is given one less.
void UIGamingLiveView::DoChangeHand(int hand) {
  if (isTry) return;
  _narrate->SwitchToHand(hand - 1);
  btnToNewest->SetVisible(!IsRealTimeProcess());
}

void UIGamingLiveView::Update() {
  // Lets one tick in each second through, so the seconds are spoken and the clocks redrawn once a
  // second.
  if (FrameLoop::Inst().FrameCount() % FrameLoop::kTicksPerSecond != 0) return;
  // IsGameEnd has to be asked first, since it also covers the case that there is no room. A
  // watcher who looks back or tries moves hears no seconds, nor does one in a room with a guide.
  if (IsGameEnd() || curLiveRoom->IsRoomClosed || !IsRealTimeProcess() || Entry().IsHasGuide()) return;
  if (!curLiveRoom->GetGameTime().IsTimerActiver()) return;  // or a second that stands is spoken again
  ChessBoardReadSecond();
  _timer->RefreshTimerUI(true);
}

void UIGamingLiveView::ShowEnd(const proto::game::SetGameResultNotify& result) {
  const Game& game = curLiveRoom->Game();
  _timer->timerIsActive = false;
  _timer->HideOfflineGo();
  chessBoard->HideTimer();
  _playerInfo->SetCurMarksState(true);
  SetChartData();
  // White is given as the left player. Under the Chinese rule the points are passed on as they
  // came; otherwise they are divided by 100, so 650 becomes 6.5.
  const GameEndDto end{.leftPlayer = game.GetWhitePlayer(),
                       .rightPlayer = game.GetBlackPlayer(),
                       .winnerColor = result.winner(),
                       .point = static_cast<float>(result.points()) / (game.rule().IsChinaRule() ? 1 : 100),
                       .reason = static_cast<KOBAChess::ENGameEndReason>(result.reason()),
                       .des = QString::fromStdString(result.desc())};
  TellInChat(GameEndTexts::InOneLine(UIGamingEnd::GetResultDes(end, *curLiveRoom),
                                     UIGamingEnd::GetTopReasonDes(end, *curLiveRoom)));
  // The result is in the chat by now for everybody; the window opens only over a page that is
  // active.
  if (IsActiveNow())
    UIManager::Inst().ShowUI(UIType::UIGamingEnd, MakeArgs(end, std::shared_ptr<Room>(curLiveRoom), false));
}

void UIGamingLiveView::SetGameRuleText() {
  const LiveTexts texts(curLiveRoom->Game(), Entry());
  _playerInfo->SetGameTitleText(Entry().RoomName);
  _playerInfo->SetRuleText(Entry().RoomName, texts.RuleLabels(), texts.RuleValues(roomKey.room_id()));
  _playerInfo->SetChiZiDisplay(false);
  _playerInfo->SetFeiDaoDisplay(false);
}

// --- Figures ---

void UIGamingLiveView::SetChartData() {
  if (!Entry().IsHasGuide()) return;
  const int hand = curLiveRoom->GetMainTotalRound() + 1;
  _winRateChart->AddFakeWinRate(hand - 1);
  _winRateChart->SetHandInfo(hand);  // it stays where the bar is
  // Comments come by the dozen, and each answer is the whole curve: one request serves them all.
  FrameLoop::Inst().After(
      follower_.get(), 0, [this, hand] { BroadcastCommand::Inst().GetWinRateRequest(roomKey, 1, hand); },
      u"WinRate"_s);
}

void UIGamingLiveView::ResponseWinRateData(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::broadcast::GetWinRateResponse>>(args, 0);
  // Without a reply the curve stays as it was.
  if (!reply) return;
  _winRateChart->SetLiveChartInfo(reply->start(), {reply->winrates().begin(), reply->winrates().end()},
                                  {reply->scores().begin(), reply->scores().end()},
                                  curLiveRoom->Game().rule().IsChinaRule());
  _winRateChart->SetDesText();
}

void UIGamingLiveView::ReqLivePeopeoNum() {
  BroadcastCommand::Inst().GET_OB_PLAYER_COUNT(roomKey);
}

void UIGamingLiveView::GetOBCountResponse(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::broadcast_svr_mgr::GetOBCountResponse>>(args, 0);
  if (!reply) return;
  // Written to the shared entry first, because SetGameRuleText reads that same entry.
  Entry().RoomPeopleNum = reply->ob_count();
  SetGameRuleText();
}
