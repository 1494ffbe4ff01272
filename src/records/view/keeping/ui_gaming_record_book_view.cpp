/*
 * Runs the page on which a user records a game by hand or by camera. A stone, pass or deletion is
 * first checked against the state of the page (trying, camera running, game judged) and then goes
 * to RecordBookCommand, which works on the room in curLiveRoom. Changes come back as messages that
 * redraw the board, the names or the result. Trying out moves touches only the local room and ends
 * by redrawing from the record. OnShow must have set curLiveRoom before the other methods use it,
 * and OnHide gives the room back.
 */
#include "records/view/keeping/ui_gaming_record_book_view.h"

#include "analysis/kairo_data.h"
#include "board/rooms/room_manage.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/common_tool.h"
#include "game_view/dialogs/ui_judge_winner_view.h"
#include "hall/share/share_panel.h"
#include "live/record_chess/live_commands.h"
#include "live/record_chess/live_net_events.h"
#include "live/record_chess/record_book_command.h"
#include "live/record_chess/video_notation_info_manager.h"
#include "platform/profile.h"
#include "records/keeping/recording_rules.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/tips/failure.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

const QString kCameraRecords = u"当前为视频记谱状态，不可操作棋盘"_s;

void ToastOfKey(const char* key) {
  UIManager::Inst().ShowFloatOnTip(LanguageManager::Inst().GetText(key));
}

QString RecordedName(const GameUserInfoPtr& player) {
  return QString::fromStdString(player->nickname());
}

}  // namespace

void UIGamingRecordBookView::Create() {
  UIBookPlayerViewBase::Create();
  using enum GamingFuncType;
  settingType = SettingType::Game;
  _funcBtns->InitFunc({DeletePiece, PauseOneHand, JudgeWinner, ModifyGameInfo}, this);
  textKairoVarGraph2->Hide();
  btnKairoTuiJian->OnClick(this, &UIGamingRecordBookView::onKairoTJClick);
  textKairoVarGraph->OnClick(this, &UIGamingRecordBookView::ShowKairoTry);
  // NowCanDropPiece refuses stones while the camera records, so a press on the board gets an
  // explanation instead of silence.
  connect(chessBoard, &ChessBoardBase::pointerPressed, this, [this] {
    if (IsVideoRecording && !isTry && chessBoard->RaycastHit()) Tell(kCameraRecords);
  });
  connect(&advisor_, &FreeRecommendation::waitingChanged, this,
          &UIGamingRecordBookView::RefreshKairoVarGraphText);
  // Answers kept from earlier sessions must be loaded before the first lookup, or known positions
  // would be asked about again.
  KairoData::Inst().notationState.LoadState();
}

void UIGamingRecordBookView::RegEvents() {
  UIBookPlayerViewBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(RecordChessMsg::RECORD_CHESS_MODIFY_INFO, this, [this](const Args& args) {
    // Only a first argument of 0 redraws the names.
    if (Arg<int>(args, 0) == 0) ShowPlayers();
  });
  msgs.Reg(RecordChessMsg::MTID_CS_LIVE_REFRESH_BOARD, this, &UIGamingRecordBookView::OnRecordChanged);
  msgs.Reg(RecordChessMsg::RECORD_CHESS_TWO_LISTS, this, &UIGamingRecordBookView::AskWhichGoesOn);
  msgs.Reg(RecordChessMsg::MTID_SC_SET_LIVE_RESULT, this, &UIGamingRecordBookView::SetRecordResult);
  msgs.Reg(eEventType::SHARE_VIEW_GET_SHARE_URL, this, &UIGamingRecordBookView::InitShareTitleAndUrl);
}

void UIGamingRecordBookView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageRecordBook);
}

void UIGamingRecordBookView::ResetTabName() {
  if (pcPage && curLiveRoom) pcPage->ResetPageName(Versus(u" VS "_s) + u'-' + UIPageName::pageRecordBook);
}

// --- Showing ---

void UIGamingRecordBookView::OnShow(const Args& args, bool isResume) {
  UIBookPlayerViewBase::OnShow(args, isResume);
  // Without arguments the page keeps the room and the state it had.
  if (args.isEmpty()) return;
  // Everything below reads the room, so it is fetched first.
  curLiveRoom = RoomManage::Inst().GetCurRecordBookRoom();
  curLiveRoom->Game().rule().SetGameType(GameType::GT_RECORDCHESS);
  isVideo = Arg<bool>(args, 0);
  JiPuMessage->Clear();
  chessBoard->InitBoard(ModuleUsage::JiPu, this);
  ShowPlayers();
  _chessBookPlayer->InitModule(this, chessBoard);
  // A try left over from the last showing ends only here, because OnEndTry needs both the new room
  // and an initialised player.
  if (isTry) OnEndTry();
  RefreshBoard();
  KairoBtnInit();
  if (isVideo) videoEntry->Open(this);
}

void UIGamingRecordBookView::OnHide() {
  UIBookPlayerViewBase::OnHide();
  videoEntry->Shut();
  // The question's buttons would act on a room that is given up below.
  UIManager::Inst().HideCommonTip(question_);
  RoomManage& rooms = RoomManage::Inst();
  // Without a room or its key there is nothing to release.
  if (!curLiveRoom || !curLiveRoom->roomKey) return;
  rooms.RemoveRefRoom(CommonTool::GetRoomKeyString(*curLiveRoom->roomKey));
  rooms.RemoveLiveRoom(*curLiveRoom->roomKey);
  // The current room is cleared only if it is still this one; another record may have taken its
  // place meanwhile.
  if (rooms.GetCurRecordBookRoom() == curLiveRoom) rooms.RemoveCurRecordBookRoom();
}

// Also runs after the game info was modified and after the result came in, so it must be
// repeatable and read everything from the room again.
void UIGamingRecordBookView::ShowPlayers() {
  const Game& game = curLiveRoom->Game();
  ResetTabName();
  _curScoreView->InitModule(0, 0, RecordedName(game.GetWhitePlayer()), RecordedName(game.GetBlackPlayer()),
                            true);
  _playerInfo->InitModule(curLiveRoom, game.IsGameEnd(), ModuleUsage::Game, false);
  _playerInfo->SetGameTitleText(game._gameName);
  for (PlayerFace* face : {_playerInfo->left, _playerInfo->right}) {  // they are names, not accounts
    face->textGrade->Hide();
    face->btnHead->SetInteractable(false);
  }
}

QString UIGamingRecordBookView::Versus(const QString& between) const {
  return RecordedName(curLiveRoom->Game().GetBlackPlayer()) + between +
         RecordedName(curLiveRoom->Game().GetWhitePlayer());
}

// The room stays owned by curLiveRoom, so the pointer is valid only as long as that is; it is null
// before a room is set.
Room* UIGamingRecordBookView::GetCurRoom() {
  return curLiveRoom.get();
}

// Counts from 1 for the empty board: after the first move it is 2. The number of the viewed move
// is therefore ViewRound() - 1.
int UIGamingRecordBookView::ViewRound() const {
  return curLiveRoom->GetCurChessData().setPieceData().GetViewRound();
}

// Both arguments are ignored; each caller gets the same full refresh, followed by the marks and
// the recommendation for the viewed move.
void UIGamingRecordBookView::RefreshBoard(int, bool) {
  UIBookPlayerViewBase::RefreshBoard(-1, true);
  _playerInfo->SetCurMarksState(curLiveRoom->Game().IsGameEnd());
  RefreshKairoVarGraphText();
}

// Serves both the refresh message and the end of a try. The number of hands is set anew before the
// slider, which moves within it.
void UIGamingRecordBookView::OnRecordChanged(const Args&) {
  if (!curLiveRoom) return;
  _chessBookPlayer->toggleTrend->SetIsOn(false);
  _chessBookPlayer->SetInitHands();
  _chessBookPlayer->SetSliderValue(true);
  RefreshBoard();
}

void UIGamingRecordBookView::OnFGWReconnectDisconect(const Args&) {
  Tell(u"网络断开，请检查网络；也可继续记谱，等网络恢复时将自动保存记谱结果"_s);
}

void UIGamingRecordBookView::OnFGWReconnectSuccess(const Args&) {
  Tell(u"网络已恢复"_s);
  // After a break only a game that is still going is compared with the server again; a judged one
  // no longer changes.
  if (curLiveRoom && curLiveRoom->Game().IsInGame()) RecordBookCommand::LookAgain(*curLiveRoom->roomKey);
}

void UIGamingRecordBookView::OnEnable() {
  UIBookPlayerViewBase::OnEnable();
  RecordBookCommand::LookForMissing();
}

// Until he has answered, both records stay as they are: closed away, the question comes back with the next
// move.
void UIGamingRecordBookView::AskWhichGoesOn(const Args& args) {
  if (!IsActiveNow() || !curLiveRoom) return;  // it is asked once the page is seen
  // Replaced even when the same question is still open, so that its buttons act on the newest list
  // from the other device.
  theirs_ = Arg<std::shared_ptr<const proto::record_chess::EnterRecordChessRoomResponse>>(args, 0);
  const QString question =
      u"这盘棋在另一台设备上接着记到了第%1手，本机记到第%2手，还没有保存。用哪一份继续？另一份会被替换。"_s
          .arg(theirs_->set_pieces_size())
          .arg(curLiveRoom->operatearray.size());
  // The text holds both move counts, so an equal text means nothing new to ask. If either count
  // has changed, the old question is replaced.
  if (question_ && question_->curTipData.content == question) return;
  const auto goOnWithOwn = [this] {
    // The game may have been judged while the question stood open.
    if (RefusesWhenJudged()) return;
    // The mark of the other device's list is set as the starting point before the own record is
    // kept; in the opposite order Keep would still work from the old mark.
    RecordBookCommand::StartFrom(RecordBookCommand::MarkOf(theirs_->set_pieces()));
    RecordBookCommand::Keep(*curLiveRoom);
  };
  const auto goOnWithTheirs = [this] {
    if (IsVideoRecording) videoEntry->OnStopDetectBtnClicked();  // it saw the other one
    RecordBookCommand::TakeOver(*curLiveRoom, {theirs_->set_pieces().begin(), theirs_->set_pieces().end()});
  };
  UIManager& ui = UIManager::Inst();
  ui.HideCommonTip(question_);
  ui.ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                         .content = question,
                         .contentCommit = u"用本机的"_s,
                         .contentCancel = u"用另一台的"_s,
                         .showBtnClose = true,
                         .commitStyle = TipData::ButtonStyle::Normal,
                         .actionCommit = Guarded(this, goOnWithOwn),
                         .actionCancel = Guarded(this, goOnWithTheirs)});
  // The tip just shown is the last in the list. It is remembered at once, so that OnHide and the
  // next question can close it.
  question_ = ui.CommonTips().back();
}

// --- Moves ---

bool UIGamingRecordBookView::NowCanDropPiece() {
  // Trying is allowed even when the camera runs or the game is judged, because it doesn't change
  // the record.
  return curLiveRoom && (isTry || (!IsVideoRecording && curLiveRoom->Game().IsInGame()));
}

void UIGamingRecordBookView::DoDropPiece(int x, int y, StoneColor color) {
  // At the end of the record a stone is simply added. From an earlier position it would replace
  // the moves that follow, so the user is asked first.
  if (!isTry && curLiveRoom->GetChessData().IsLastRound())
    return void(RecordBookCommand::OnDropPiece(x, y, color, *curLiveRoom));
  if (!isTry) {
    RealRefreshBoard(-1);  // the board shows the stone already, and he may refuse
    return AskToCut([=, this] { RecordBookCommand::OnDropPiece(x, y, color, *curLiveRoom); });
  }
  textKairoVarGraph2->SetText(u"- 试下中 -"_s);
  int taken = 0;
  // Tried stones go only into the local room and never to RecordBookCommand. The player's range
  // and shown hand both follow the new view round.
  curLiveRoom->PutStoneLocal(x, y, color, taken);
  _chessBookPlayer->ChangeTryMaxHand(ViewRound());
  _chessBookPlayer->ChangeTryShowHand(ViewRound());
  RefreshBoard();
}

// Shows the reason itself, so callers just return when it is true.
bool UIGamingRecordBookView::RefusesWhenJudged() const {
  if (!curLiveRoom->Game().IsInGame()) ToastOfKey("Judge_Game_Judged");
  return !curLiveRoom->Game().IsInGame();
}

void UIGamingRecordBookView::OnPauseOnHand() {
  if (isTry) return ToastOfKey("Judge_Pause_Tip_Try");
  if (RefusesWhenJudged()) return;
  // Round 1 is the empty board, and a pass may not open the record.
  if (ViewRound() < 2) return UIManager::Inst().ShowFloatOnTip(u"还没有落子，不能停一手"_s);
  if (!curLiveRoom->GetChessData().IsLastRound()) {
    if (IsVideoRecording) return Tell(kCameraRecords);
    // The moves after the viewed one are cut before the pass, which is added at the end of the
    // record.
    return AskToCut([this] {
      RecordBookCommand::CutAfterView(*curLiveRoom);
      Pass();
    });
  }
  // Checked only at the end of the record; a pass from an earlier position goes through the
  // question above.
  if (!curLiveRoom->CanSkipRoundLive()) return ToastOfKey("Judge_Pause_Dont_Conti");
  Pass();
}

void UIGamingRecordBookView::Pass() {
  // Only the explainer of this game may pass; for others nothing happens, not even a message.
  if (!curLiveRoom->Game().IsExplainer(Session::Inst().uid)) return;
  curLiveRoom->OnSkipRound(Session::Inst().uid);
  // The camera sees no pass: it would wait for the other colour, and record the next two moves swapped.
  if (IsVideoRecording) videoEntry->OnStopDetectBtnClicked();
  RefreshBoard();
  Tell(isVideo ? VideoEntry::AfterPassText() : LanguageManager::Inst().GetText("Judge_Mes_1"));
  // Keep comes last, when the pass is already part of the room's record.
  RecordBookCommand::Keep(*curLiveRoom);
}

void UIGamingRecordBookView::OnDeletePiece() {
  if (isTry) return ToastOfKey("Judge_Del_Tip_Try");
  if (RefusesWhenJudged()) return;
  if (IsVideoRecording) return Tell(kCameraRecords);
  // The number of the viewed move: at round 31 it is move 30, and at round 1 it is 0 and nothing
  // can be deleted.
  const int viewed = ViewRound() - 1;
  if (viewed < 1) return;
  if (curLiveRoom->GetChessData().IsLastRound()) {
    constexpr int kDoubleClick = 250;  // who deletes several clicks more slowly
    // A click within 250 ms of the last accepted one is dropped. It returns before the timer is
    // set again, so a series of fast clicks doesn't extend the pause.
    if (!deletesAgain_.hasExpired()) return;
    deletesAgain_.setRemainingTime(kDoubleClick);
    return Delete(u"Judge_Mes_2"_s, viewed);
  }
  // The question names the first move that goes. The number for the message is read again on
  // commit, when the view may have moved.
  AskToCut([this] { Delete(u"Judge_Mes_3"_s, ViewRound() - 1); }, viewed);
}

// A camera that starts meanwhile has the last word, and a record that changes under the question withdraws
// it.
void UIGamingRecordBookView::AskToCut(const std::function<void()>& act, int firstCut) {
  // Both conditions are tested when the user answers, not when he is asked, because the question
  // can stay open for long.
  const auto cut = [this, act] {
    if (IsVideoRecording) return Tell(kCameraRecords);
    if (!RefusesWhenJudged()) act();
  };
  // A firstCut other than 0 picks the text that names the first move to go; 0 picks the general
  // one.
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = LanguageManager::Inst().GetText(
           firstCut ? u"Judge_Del_Tip_From"_s : u"Judge_Del_Tip_Confirm"_s, MakeArgs(firstCut)),
       .actionCommit = Guarded(this, cut),
       .closeEvent = RecordChessMsg::MTID_CS_LIVE_REFRESH_BOARD});
}

void UIGamingRecordBookView::Delete(const QString& messageKey, int move) {
  // The message appears only if the move was really taken back.
  if (RecordBookCommand::OnRetract(*curLiveRoom))
    Tell(FillPlaceholders(LanguageManager::Inst().GetText(messageKey), MakeArgs(move)));
}

// --- The result and the names ---

void UIGamingRecordBookView::OnJudgeWinner() {
  if (RefusesWhenJudged()) return;
  // The dialog may answer after the page is gone, so it holds only a weak pointer.
  UIJudgeWinnerView::ShowUI(0, [self = QPointer(this)](const UIJudgeWinnerCallBackDto& decision) {
    if (self) self->OnJudged(decision);
  });
}

void UIGamingRecordBookView::OnJudged(const UIJudgeWinnerCallBackDto& decision) {
  const bool isCounted = decision.judgeType == JudgeType::Count;
  // Positive means Black leads, negative White. Only a counted result has a lead; for other kinds
  // it stays 0 and the winner comes from the dialog.
  const double lead =
      isCounted ? recording::CalChineseNum(decision.points, curLiveRoom->Game().rule().handicap()) : 0;
  const int winner = !isCounted ? decision.winner : lead > 0 ? 1 : lead < 0 ? 2 : 0;
  QString result = winner == 0   ? LanguageManager::Inst().GetText("Gaming_Func_5")
                   : winner == 1 ? u"黑胜"_s
                                 : u"白胜"_s;
  // A lead of 3.75 reads 黑胜3.75子, one of -0.25 reads 白胜0.25子. A draw or an uncounted win gets no
  // number.
  if (lead != 0) result += QString::number(std::abs(lead)) + u'子';
  // Points are sent as hundredths without a sign: both 3.75 and -3.75 become 375, and the winner
  // tells the sides apart.
  const auto send = [this, winner, points = qRound(std::abs(lead) * 100),
                     type = static_cast<int>(decision.judgeType)] {
    RecordBookCommand::Keep(*curLiveRoom);  // after the result a list that was lost can't be sent again
    // If the moves are still waiting to reach the server, the result is held back and the user has
    // to judge again later.
    if (LiveCommands::Inst().mustLook) return TellFailure(u"棋谱还没有保存到服务器，请稍后再试"_s);
    LiveCommands::Inst().SetLiveResult(Session::Inst().uid, *curLiveRoom->roomKey, winner, points, type);
  };
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = u"判定胜负后，所有棋局信息都将无法修改，确定%1吗？"_s.arg(result),
       .actionCommit = Guarded(this, send)});
}

void UIGamingRecordBookView::SetRecordResult(const Args&) {
  Log::Info(u"SetRecordResult"_s);
  if (!curLiveRoom) return;
  ShowPlayers();
  _playerInfo->SetCurMarksState(true);
  // An empty record only gets the news of the result, without the claim that it was saved.
  const bool isEmpty = curLiveRoom->GetChessData().setPieceData()._mainBranch->empty();
  Tell(isEmpty ? u"胜负已判定。"_s : u"胜负已判定，棋谱已保存到“我的记谱”。"_s);
}

void UIGamingRecordBookView::OnModifyGameInfo() {
  if (RefusesWhenJudged()) return;
  const Game& game = curLiveRoom->Game();
  // The dialog gets a copy of the present values. The page itself changes nothing here; it redraws
  // the names on RECORD_CHESS_MODIFY_INFO.
  const StartRecordMessage room{.GameName = game._gameName,
                                .BlackPlayerName = RecordedName(game.GetBlackPlayer()),
                                .WhitePlayerName = RecordedName(game.GetWhitePlayer()),
                                .GameRule = game.rule().chineseRule() ? 0 : 1,
                                .GameCondition = game.rule().handicap(),
                                .IsVideo = VideoNotationInfoManager::Inst().VideoFlag,
                                .liveDelay = curLiveRoom->m_IsliveDelay};
  UIManager::Inst().ShowUI(UIType::UIRecordSetting, MakeArgs(1, room));
}

// --- Trying ---

void UIGamingRecordBookView::OnStartTry() {
  UIBookPlayerViewBase::OnStartTry();
  HideTrend();
  chessBoard->SetIsTry(true);
}

void UIGamingRecordBookView::OnEndTry() {
  UIBookPlayerViewBase::OnEndTry();
  chessBoard->SetIsTry(false);
  // The room must leave the try before OnRecordChanged, which reads the hands and the board from
  // the record again. The recommendation button returns last.
  curLiveRoom->EndTry();
  _chessBookPlayer->OnEndTry();
  OnRecordChanged();
  KairoBtnInit();
}

// --- Sharing ---

void UIGamingRecordBookView::InitShareTitleAndUrl(const Args&) {
  constexpr int kTable = 1, kRoomType = 10, kShareType = 7;
  // The message reaches hidden pages too, and only the one in view may open the share panel.
  if (!IsActiveNow() || !curLiveRoom) return;
  const Game& game = curLiveRoom->Game();
  const QString title =
      (AppRoot::IsMobilePlat() ? QString() : u"【科翎围棋】"_s) +
      (VideoNotationInfoManager::Inst().VideoFlag ? u"【视频记谱】  "_s : u"【玩家直播】  "_s) +
      game._gameName;
  const proto::game::RoomKey& key = *curLiveRoom->roomKey;
  const Session& session = Session::Inst();
  const QString link = GameUrlConfigManager::Inst().MakeH5JipuShareUrl(
      key.server_type(), key.server_id(), key.room_id(), kTable, game._gameCode, {}, title, curLiveRoom->no(),
      session.uid, 0, key.create_time(), {}, kRoomType, kShareType, session.info.ClientType);
  // The picture is taken from the board as it looks now, including the move being viewed.
  SharePanel::OpenShareChessBookPanel(title, Versus(u"  VS  "_s), link, chessBoard->Snapshot(480));
}
