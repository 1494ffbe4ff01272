/*
 * Runs the screen of one stored record, whose state hangs on curBookRoom. OnShow takes the room
 * first, then sets up players, tabs, board and bar, and starts the explanation or the review where
 * the record allows it. A press on the board or an opened variation begins a try: stones can then
 * be dropped, the slider moves the tried line instead of the commentary, and OnEndTry brings the
 * record back. Book and ViewRound read through curBookRoom without a test, so code that can run
 * before a room is set has to check it first.
 */
#include "records/view/record/ui_gaming_chessbook_view.h"

#include <QUrl>

#include "analysis/kairo_mgr_command.h"
#include "analysis/review.h"
#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/session.h"
#include "hall/share/share_panel.h"
#include "platform/profile.h"
#include "players/profile/profile_service.h"
#include "records/library/chess_book_header.h"
#include "state/user_info_data.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_manager.h"

UIGamingChessbookView::UIGamingChessbookView(QQuickItem* parent) : UIBookPlayerViewBase(parent) {
  settingType = SettingType::Live;
  // The titles stand in the order of the Tab enum, because ResetTabs finds the toggles by those
  // values. A new tab has to be added at the same place in both.
  for (const char* title : {"解说", "推荐", "胜率", "吻合度", "失误", "巅峰", "AI复盘"})
    toggleSwitchPage->AddTab(QString::fromUtf8(title));
  toggleSwitchPage->InitActions([](int) {});
  for (GamingChartBase* chart : Charts()) chart->SetBookPlayer(bookPlayer);
  kairoFupan->SetBookPlayer(bookPlayer);
  gamingTry->chessBoard = chessBoard;
  // Looked up whenever the try panel asks, since both values change while the screen is open. A
  // review still being requested counts as one.
  gamingTry->isReviewed = [this] { return isEixtCurve || kairoFupan->Requesting(); };
  connect(chessBoard, &ChessBoardBase::pointerPressed, this, [this] { CheckTry(); });
}

void UIGamingChessbookView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, true, true, UIPageName::pageBook);
}

void UIGamingChessbookView::RegEvents() {
  UIBookPlayerViewBase::RegEvents();
  Msgs::Inst().Reg(eEventType::SHARE_VIEW_GET_SHARE_URL, this, &UIGamingChessbookView::InitShareTitleAndUrl);
  // Also a curve that the review panel asks for is stored here.
  Msgs::Inst().OnRegister(KairoMgrCommand::Key(proto::kairo::MTID_SC_WINRATE), this,
                          &UIGamingChessbookView::OnFupanWinRateRsp);
}

// --- Showing ---

void UIGamingChessbookView::OnShow(const Args& args, bool isResume) {
  UIBookPlayerViewBase::OnShow(args, isResume);
  const auto room = Arg<std::shared_ptr<ChessbookRoom>>(args, 0);
  // Being shown again with the room it already has leaves the screen as it was; setting it up once
  // more would reset the tab and repeat the requests.
  if (!room || !room->chessbook || room == curBookRoom) return;
  // Has to come before everything below, as Book() and the helpers read through it.
  curBookRoom = room;
  room->fuPanData->id = Book().id;
  room->fuPanData->fuPanType = GetFuPanType(Book());
  if (room->GetChessData().GetJieshuo()) Book().commenttype = 1;

  ShowPlayers();
  SetGameRuleText();
  narrate->InitModule(room);
  ResetTabs();
  chessBoard->InitBoard(ModuleUsage::ChessBook, this);
  RefreshBoard();
  bookPlayer->InitModule(this, chessBoard);
  if (Book().isJingjie) SetChartsData();
  if (CanBeReviewed(*room)) SetKairoFuPan();

  // These two events carry the record's id in their key, so they can be registered only now that
  // the record is known, unlike those in RegEvents.
  const QString id = QString::number(Book().id);
  Msgs::Inst().Reg(eEventType::OPENREFBOOK, id, this, &UIGamingChessbookView::OnOpenRefBook);
  Msgs::Inst().Reg(u"FuPan_KaiRoTuiJian"_s + id, this, &UIGamingChessbookView::OnFuPanTuiJianReq);
}

// An explained game keeps its room, and with it the explanation, for the next time.
void UIGamingChessbookView::OnHide() {
  UIBookPlayerViewBase::OnHide();
  if (!curBookRoom) return;
  // Ended for a room that is kept as well, so that the record doesn't open next time in the middle
  // of an old try.
  curBookRoom->EndTry();
  if (Book().isJingjie) return;
  RoomManage::Inst().RemoveRefRoom(QString::number(Book().id));
  RoomManage::Inst().RemoveBookRoom(QString::number(Book().id));
}

void UIGamingChessbookView::ShowPlayers() {
  const PCChessBook& book = Book();
  // Both players need an account. A game with just one known uid is treated like one without
  // accounts.
  const bool hasAccounts = book.gameType != PCChessBookType::JiPu && book.black_uid > 0 && book.white_uid > 0;
  playerInfo->InitModule(curBookRoom, true, ModuleUsage::ChessBook, false);
  // Grade 0 may be a real grade for an account, so it is shown there; without accounts it means
  // that no grade is known, and the label is hidden.
  playerInfo->left->textGrade->SetVisible(hasAccounts || book.whiteGrade != 0);
  playerInfo->right->textGrade->SetVisible(hasAccounts || book.blackGrade != 0);
  _curScoreView->InitModule(book.white_uid, book.black_uid, book.whiteNickname, book.blackNickname,
                            hasAccounts);
  if (!hasAccounts) return;
  // The pictures come later, one reply for each side. The callback keeps isLeft, so the order of
  // the replies doesn't matter; left is White.
  for (const bool isLeft : {true, false})
    ProfileService::Inst().GetUserInfo(
        QString::number(isLeft ? book.white_uid : book.black_uid), DstEnum::uid, this,
        [this, isLeft](const UserPtr& player) { playerInfo->SetPlayerImg(*player, isLeft); });
}

void UIGamingChessbookView::ResetTabs() {
  // The commentary tab and the five explanation tabs, Candidates to Peaks, exclude each other
  // through isJingjie. The review tab depends on CanBeReviewed alone and can stand beside either.
  for (int tab = Commentary; tab <= Review; ++tab)
    toggleSwitchPage->Toggle(tab)->SetVisible(tab == Commentary ? Book().HasJieShuo() && !Book().isJingjie
                                              : tab == Review   ? CanBeReviewed(*curBookRoom)
                                                                : Book().isJingjie);
  // The first visible tab is opened. If none is visible, no tab is chosen.
  for (int tab = Commentary; tab <= Review; ++tab)
    if (toggleSwitchPage->Toggle(tab)->Visible()) return toggleSwitchPage->SetDefaultTogOn(tab);
}

void UIGamingChessbookView::ResetTabName() {
  // The name can be asked for before the screen has a room or a page of its own.
  if (!curBookRoom || !pcPage) return;
  const QString kind =
      LanguageManager::Inst().GetText(Book().isJingjie ? "Kairo_Jingjie" : "Main_Page_BtnChessBook");
  // If the user played Black, or neither side, White's name stands first.
  const bool isWhite = Book().white_uid == UserInfoData::Inst().Self->uid;  // the opponent comes first
  const QString &first = isWhite ? Book().blackNickname : Book().whiteNickname,
                &second = isWhite ? Book().whiteNickname : Book().blackNickname;
  pcPage->ResetPageName(u"%1 vs %2 - %3"_s.arg(first, second, kind));
}

void UIGamingChessbookView::SetGameRuleText() {
  const LanguageManager& texts = LanguageManager::Inst();
  const GameRule& rule = curBookRoom->Game().rule();
  // 0 is an even game, 1 gives the first move without komi stones being placed, and from 2 on the
  // number of stones is written out, as in 让2子.
  const QString handicap = rule.handicap() == 0   ? u"分先"_s
                           : rule.handicap() == 1 ? u"让先"_s
                                                  : u"让%1子"_s.arg(rule.handicap());
  // Outside the Chinese rules komi is held in hundredths: 650 becomes 6.5. The division is by
  // 100.0, since a whole-number division would lose the half point.
  const QString komi =
      rule.chineseRule() ? UIHelper::GetChineseKomi(rule.komi()) : QString::number(rule.komi() / 100.0);
  playerInfo->SetGameTitleText(ChessBookTitle(Book()));
  playerInfo->SetRuleText(
      ChessBookTitle(Book()),
      texts.GetText("Gaming_Rule_Room_Rule") + u'\n' +
          texts.GetText(rule.chineseRule() ? "Gaming_Rule_Tiezi_8" : "Gaming_Rule_Tiezi_9"),
      u"<color=#fffc9f>%1</color>\n<color=#fffc9f>%2</color>"_s.arg(handicap, komi));
  playerInfo->SetChiZiDisplay(false);
  playerInfo->SetFeiDaoDisplay(false);
}

// --- Stepping ---

void UIGamingChessbookView::RefreshBoard(int viewRound, bool canPlaySound) {
  UIBookPlayerViewBase::RefreshBoard(viewRound, canPlaySound);
  playerInfo->SetCurMarksState(true);
}

void UIGamingChessbookView::DoChangeHand(int hand) {
  // During a try the slider belongs to the tried line, and commentary and explanation stay at the
  // position they had.
  if (isTry) return gamingTry->OnSliderChange(hand);
  // The bar counts hands from 1 and these panels from 0, so hand 1 is their entry 0.
  if (Book().HasJieShuo()) narrate->SwitchToHand(hand - 1);
  if (Book().isJingjie) kairoRecommend->SwitchToHand(hand - 1);
}

ChessBookDownloadInfo UIGamingChessbookView::GetDownloadInfo() {
  return {UIHelper::ReFileName(Book().blackNickname), UIHelper::ReFileName(Book().whiteNickname),
          UIHelper::ReFileName(Book().desc), Book().id, curBookRoom->ChessBookOriginData};
}

// --- Trying ---

// The press that begins the try goes on to place its first stone, so it must be where one can lie.
void UIGamingChessbookView::CheckTry() {
  QPoint point;
  if (curBookRoom && !isTry && chessBoard->RaycastHit(&point)) OnStartTry();
}

void UIGamingChessbookView::OnStartTry() {
  UIBookPlayerViewBase::OnStartTry();
  // Read before StartTry changes what the room shows, so that the try and the bar both begin at
  // the round the player was looking at.
  const int round = ViewRound();
  kairoFupan->tuiJianPointPool->SetVisible(false);
  gamingTry->SetShown(true);
  gamingTry->OnShow(GamingTryGo::Plain, curBookRoom);
  HideTrend();
  chessBoard->SetIsTry(true);
  curBookRoom->StartTry(TryType::None, round, 0);
  bookPlayer->OnStartTry(round);
}

void UIGamingChessbookView::ShowTriedLine() {
  // The start of the bar can only move back here. If it stands at 50, a variation from round 30
  // moves it to 30, while one from round 60 leaves it at 50.
  bookPlayer->curStartHand = std::min(bookPlayer->curStartHand, curBookRoom->GetBoardOpStatus()._startRound);
  bookPlayer->ChangeTryMaxHand(ViewRound());
  bookPlayer->ChangeTryShowHand(ViewRound());
  RefreshBoard();
}

void UIGamingChessbookView::DoDropPiece(int x, int y, StoneColor color) {
  int taken = 0;
  // The stone goes down first, so ViewRound already counts it below. If it becomes round 35,
  // numbering restarts from 34 and the stone is number 1. The mark is cleared by the same step, so
  // later stones go on counting.
  curBookRoom->PutStoneLocal(x, y, color, taken);
  // After a variation the numbers begin anew with the player's own stone.
  if (std::exchange(OpenRefBookMark, false)) curBookRoom->StartTryRound(ViewRound() - 1);
  // The player's own stone leaves the variation, so the panel returns to its plain form without
  // the AI's figures.
  gamingTry->ShowType(GamingTryGo::Plain);
  gamingTry->OnSliderChange(ViewRound());
  ShowTriedLine();
}

void UIGamingChessbookView::OnOpenRefBook(const Args& args) {
  const auto info = Arg<ChangeMapInfo>(args, 0);
  if (!IsActiveNow() || !info.HasMoves()) return;  // the same record may be open as an explained game, too
  // A variation can be opened in the middle of a try. The screen is then in try mode already, and
  // only the line is replaced.
  if (!isTry) OnStartTry();
  OpenRefBookMark = true;
  // Shown again, because OnStartTry has just opened the panel in its plain form and the figures
  // need the other one.
  gamingTry->OnShow(info.HasFigures() ? GamingTryGo::Ai : GamingTryGo::Plain, curBookRoom);
  if (info.HasFigures())
    gamingTry->RefreshKairoVarGraphText(info.FirstSide(), info.KaiRorate, info.KaiRoscore, true,
                                        StoneColor::SC_BLACK);
  curBookRoom->StartTry(*info.branch, info.branchType);
  chessBoard->RefreshDropTipCoolDown();
  ShowTriedLine();
}

void UIGamingChessbookView::OnEndTry() {
  UIBookPlayerViewBase::OnEndTry();
  // Otherwise the first stone of the next try would restart the numbering as if a variation had
  // been opened.
  OpenRefBookMark = false;
  gamingTry->SetShown(false);
  chessBoard->SetIsTry(false);
  // The room has to leave the try before RefreshBoard, or the board would draw the tried line
  // again.
  curBookRoom->EndTry();
  RefreshBoard();
  bookPlayer->OnEndTry();
  bookPlayer->SetInitHands();
  kairoFupan->ShowTuijian();
  kairoFupan->SetKairoUseNum();  // the try has drawn on the same allowance
}

// --- Sharing ---

void UIGamingChessbookView::InitShareTitleAndUrl(const Args&) {
  using enum PCChessBookType;
  // The event names no record, so each open screen gets it and only the active one may answer.
  if (!IsActiveNow() || !curBookRoom) return;
  const PCChessBook& book = Book();
  // The range test relies on the order of the enum: any type placed between ZB and DS counts as a
  // tournament.
  const bool byHand = book.gameType == JiPu, ofTournament = book.gameType >= ZB && book.gameType <= DS;
  const auto player = [&](const QString& name, int grade) {
    const bool hasRank = grade != 0 || book.black_uid > 0;  // old games name a title in its place
    // A grade of 0 with no account gives the bare name, while with an account the grade is added
    // in brackets. Records of type JiPu show bare names throughout.
    return byHand || !hasRank ? name : u"%1[%2]"_s.arg(name, UIHelper::GetGradeString(grade));
  };
  const QString players =
      player(book.whiteNickname, book.whiteGrade) + u" VS "_s + player(book.blackNickname, book.blackGrade);
  const bool online = book.gameType == SJJ || book.gameType == YYS || book.gameType == BS;
  const QString kind = ofTournament ? u"大赛棋谱"_s
                       : online     ? u"网棋棋谱"_s
                       : byHand     ? u"线下棋谱"_s
                                    : QString();
  // On mobile the kind stands in brackets before the description, and an empty kind leaves no
  // empty brackets. Elsewhere the app's name comes first, and the dash is written only if a
  // description follows.
  const QString title = AppRoot::IsMobilePlat()
                            ? (kind.isEmpty() ? kind : u"【%1】"_s.arg(kind)) + book.desc
                            : u"【科翎围棋】"_s + kind + (book.desc.isEmpty() ? book.desc : u'-' + book.desc);
  // Names and titles may hold spaces, brackets or characters such as & that would break the
  // address. The encoded result is plain ASCII, so Latin-1 loses nothing.
  const auto escaped = [](const QString& value) {
    return QString::fromLatin1(QUrl::toPercentEncoding(value));
  };
  const QString url =
      FillPlaceholders(GameUrlConfigManager::Inst().ChessH5ShareURL,
                       MakeArgs(curBookRoom->Game().rule().boardSize(), book.id, escaped(title),
                                escaped(players), static_cast<int>(book.gameType),
                                ofTournament ? 2
                                : byHand     ? 8
                                             : 4,
                                Session::Inst().info.ClientType));
  // The panel gets title and players in readable form; only the copies inside the address are
  // encoded.
  SharePanel::OpenShareChessBookPanel(title, players, url, chessBoard->Snapshot(480));
}
