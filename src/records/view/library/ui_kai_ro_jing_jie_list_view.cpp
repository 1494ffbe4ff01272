/*
 * Lists the games that the AI explains, searches them, and opens one once the service has answered
 * for it. Requests and replies are handled by separate methods, so members carry the context
 * between them: curPage and listedWords_ tell what the list shows, askedWords_ what is being
 * searched for, and curClickChess which game is awaited. Both kinds of list reply end in
 * ReceiveList, and paging continues whichever list is shown.
 */
#include "records/view/library/ui_kai_ro_jing_jie_list_view.h"

#include "analysis/kairo_mgr_command.h"
#include "analysis/kairo_task_and_score_data.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "records/library/pc_chess_book_manager.h"
#include "records/view/library/record_row.h"
#include "state/user_info_data.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_manager.h"

namespace kairo = proto::kairo;

UIKaiRoJingJieListView::UIKaiRoJingJieListView(QQuickItem* parent) : UIChessBookListBase(parent) {
  btnSearch->OnClick(this, &UIKaiRoJingJieListView::BtnSearchClick);
  inputSearch->OnSubmit(this, &UIKaiRoJingJieListView::BtnSearchClick);
  loopView->SetEmptyText(u"还没有精解"_s);
}

void UIKaiRoJingJieListView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageJingJieList);
}

void UIKaiRoJingJieListView::RegEvents() {
  UIChessBookListBase::RegEvents();
  Msgs::Inst().Reg(eEventType::KAIRO_TASKANDSCORE_RefreshTaskList, this,
                   &UIKaiRoJingJieListView::SetScoreTip);
}

void UIKaiRoJingJieListView::OnShow(const Args& args, bool isResume) {
  UIChessBookListBase::OnShow(args, isResume);
  SetScoreTip();
  // curPage leaves -1 only when a list is received, so showing the page again keeps the list,
  // while a first request that failed is tried anew.
  if (curPage == -1) GetJingJieChess();
}

void UIKaiRoJingJieListView::SetScoreTip(const Args&) {
  textTip->SetText(LanguageManager::Inst().GetText(u"JingJie_Score_Tip"_s,
                                                   MakeArgs(1, KairoTaskAndScoreData::Inst().totalNum)));
}

// --- The list ---

// A request that gets no reply must not block the next one.
void UIKaiRoJingJieListView::Wait() {
  loopView->SetLoading(true);
  FrameLoop::Inst().After(
      this, KairoMgrCommand::kTimeOut,
      [this] {
        IsSearching = false;
        if (loopView->Loading()) ShowFailure();
      },
      u"wait"_s);
}

void UIKaiRoJingJieListView::GetJingJieChess() {
  // More rows for a search result must come from the same search: with its page 0 listed, this
  // asks for page 1. On the plain list the first request turns -1 into page 0.
  if (!listedWords_.isEmpty()) return SearchJingjie(listedWords_, curPage + 1);
  auto request = KairoMgrCommand::OwnRequest<kairo::EssenceMenuReq>();
  request.set_page(curPage + 1);
  request.set_type(UserInfoData::Inst().Self->AccountType);
  Wait();
  KairoMgrCommand::Inst().Request(kairo::MTID_CS_ESSENCE_MENU, request, kairo::MTID_SC_ESSENCE_MENU, this,
                                  &UIKaiRoJingJieListView::GetJingJieRsp);
}

void UIKaiRoJingJieListView::GetJingJieRsp(const QByteArray& body) {
  const auto reply = KairoSuccess<kairo::EssenceMenuResp>(body);
  if (!reply) return ShowFailure();
  loopView->SetLoading(false);
  // A reply to the plain list that arrives after a search has been listed is dropped, or its games
  // would mix with the results.
  if (listedWords_.isEmpty()) ReceiveList(reply->item(), reply->curpage());
}

void UIKaiRoJingJieListView::BtnSearchClick() {
  SearchJingjie(inputSearch->Text().trimmed(), 0);
}

void UIKaiRoJingJieListView::SearchJingjie(const QString& words, int page) {
  // Only one search runs at a time, because the reply is matched with askedWords_, which a second
  // one would overwrite.
  if (IsSearching || words.isEmpty()) return;
  IsSearching = true;
  askedWords_ = words;
  auto request = KairoMgrCommand::OwnRequest<kairo::EssenceSearchQipuReq>();
  request.set_keywords(words.toStdString());
  request.set_page(page);
  request.set_type(UserInfoData::Inst().Self->ClientType);
  Wait();
  KairoMgrCommand::Inst().Request(kairo::MTID_CS_ESSENCE_SEARCHREQ, request,
                                  kairo::MTID_SC_ESSENCE_SEARCHRESP, this,
                                  &UIKaiRoJingJieListView::SerchJingjieRsp);
}

void UIKaiRoJingJieListView::SerchJingjieRsp(const QByteArray& body) {
  const auto reply = KairoReply<kairo::EssenceSearchQipuResp>(body);
  // Cleared before the reply is examined, so that an unreadable one also ends the search and
  // allows the next.
  IsSearching = false;
  loopView->SetLoading(false);
  if (!reply) return;
  if (reply->errcode() != 0)
    return UIManager::Inst().ShowCommonTipSmall(reply->errcode() == -1 ? u"搜索不到棋谱"_s
                                                                       : u"服务器错误 请稍后再试"_s);
  // The words are taken over only on success; a failed search leaves the old list and its paging
  // as they were. This comes before ReceiveList, whose rows depend on listedWords_ through
  // LeftUid.
  listedWords_ = askedWords_;
  ReceiveList(reply->item(), reply->curpage());
}

void UIKaiRoJingJieListView::ReceiveList(const google::protobuf::RepeatedPtrField<kairo::EssenceItem>& items,
                                         int page) {
  curPage = page;
  // The first page replaces the list, and later ones are added to it.
  if (page <= 0) StartOver(u"还没有精解"_s);
  for (const kairo::EssenceItem& item : items) {
    const PCChessBookPtr book =
        GetChessBookByDic(Json::Parse(QByteArray::fromStdString(item.content())), true);
    SetJingJieData(*book, item);
    // Games the player has viewed before are noted, so that opening them again does not raise
    // their count.
    if (item.isview()) explained_.insert(book->id);
    AppendNewBook(chessBookList, book);
  }
  ShowBooks();
}

// Who was searched for stands on the left.
qint64 UIKaiRoJingJieListView::LeftUid(const PCChessBook& book) const {
  if (listedWords_.isEmpty()) return UIChessBookListBase::LeftUid(book);
  // -1 puts White on the left, since SetChessBookItem only compares the result with black_uid.
  // Returning white_uid would fail where both uids are equal, for example both 0.
  if (listedWords_ == book.whiteNickname || listedWords_ == book.whiteUsername) return -1;
  // The words must equal a whole name; a search that matched in some other way falls back on the
  // base class's choice.
  const bool isBlack = listedWords_ == book.blackNickname || listedWords_ == book.blackUsername;
  return isBlack ? book.black_uid : UIChessBookListBase::LeftUid(book);
}

QVariantMap UIKaiRoJingJieListView::SetChessBookItem(const PCChessBook& book) const {
  QVariantMap row = RecordRow(book, LeftUid(book) == book.black_uid);
  row[u"Toggle_Like"_s] = book.isZan == 1;
  row[u"Text_LikeNum"_s] = QString::number(book.zannum);
  row[u"note"_s] = u"精解 %1 次"_s.arg(book.essentimes);
  return row;
}

// --- One game ---

void UIKaiRoJingJieListView::OnItemPress(const PCChessBookPtr& book, const QString& what) {
  what == u"like" ? OnLikeValueChange(*book) : UIChessBookListBase::OnItemPress(book, what);
}

void UIKaiRoJingJieListView::OnChessBookItemClick(const PCChessBookPtr& book) {
  // Pressing another game replaces the awaited one, and an answer for the earlier game is then
  // ignored by its id.
  curClickChess = book;
  awaited_ = AwaitedPage();
  // The ring may give up before the analysis is done. curClickChess stays set, so a later answer
  // still opens the game, as the tip promises.
  UIManager::Inst().ShowLoadRing(
      5, Guarded(this, [this] {
        if (curClickChess) UIManager::Inst().ShowFloatOnTip(u"AI 还在分析这盘棋，完成后会自动打开"_s);
      }));
  AskForExplanation();
}

// An answer may be lost. It is paid for once, however often it is asked for.
void UIKaiRoJingJieListView::AskForExplanation() {
  // This ends the repetition: once an answer has cleared curClickChess, the next timed call
  // returns here and schedules nothing more.
  if (!curClickChess) return;
  FrameLoop::Inst().After(
      this, 20, [this] { AskForExplanation(); }, u"ask again"_s);
  auto request = KairoMgrCommand::OwnRequest<kairo::EssenceDataReq>();
  request.set_qipu(curClickChess->id);
  request.set_type(UserInfoData::Inst().Self->ClientType);
  KairoMgrCommand::Inst().Request(kairo::MTID_CS_ESSENCE_DATA, request, kairo::MTID_SC_ESSENCE_DATA, this,
                                  &UIKaiRoJingJieListView::JingjieDataCB);
}

// Here the reply only says whether the player may look; the record's screen asks for the figures again.
void UIKaiRoJingJieListView::JingjieDataCB(const QByteArray& body) {
  const auto reply = KairoReply<kairo::EssenceDataResp>(body);
  // Asking repeatedly can bring several answers for one game. The first clears curClickChess, so
  // those after it stop here and do not open the game twice.
  if (!reply || !curClickChess || reply->qipu() != curClickChess->id) return;
  const PCChessBookPtr book = std::exchange(curClickChess, nullptr);
  UIManager::Inst().HideLoadRing();
  if (reply->errcode() == static_cast<int>(TaskErrorCode::USER_JIFENLACK))
    UIManager::Inst().ShowCommonTipSmall(KairoData::ShowKaiRoErrorCodeTip(reply->errcode()));
  if (reply->errcode() != 0) return;
  // The count on show is raised by hand, once per game: 4 becomes 5 at the first opening and stays
  // 5 at the second.
  if (!explained_.contains(book->id)) {  // the list stays open behind the game
    explained_.insert(book->id);
    ++book->essentimes;
    ShowBooks();
  }
  KairoTaskAndScoreNetManager::Inst().GetKairoTaskInfo();
  // The answer may come long after the press, when the player is busy elsewhere; then only a tip
  // is shown, and the game has to be pressed again.
  if (!awaited_.MayOpen()) return UIManager::Inst().ShowFloatOnTip(u"棋谱已经分析好，对局结束后就可以打开"_s);
  PCChessBookManager::Inst().OpenChessBook(book, true);
}

void UIKaiRoJingJieListView::OnLikeValueChange(const PCChessBook& book) {
  auto request = KairoMgrCommand::OwnRequest<kairo::EssencePraiseReq>();
  request.set_qipu_id(book.id);
  // Asks for the opposite of the present state: true when isZan is 0, false when it is 1. The row
  // itself changes only with the reply.
  request.set_opt_type(book.isZan == 0);
  KairoMgrCommand::Inst().Request(kairo::MTID_CS_ESSENCE_PRAISE_REQ, request,
                                  kairo::MTID_SC_ESSENCE_PRAISE_RESP, this,
                                  &UIKaiRoJingJieListView::OnClickLikeRsp);
}

void UIKaiRoJingJieListView::OnClickLikeRsp(const QByteArray& body) {
  const auto reply = KairoReply<kairo::EssencePraiseResp>(body);
  if (!reply) return;
  if (reply->errcode() != 0)
    return UIManager::Inst().ShowCommonTipSmall(LanguageManager::Inst().GetText("Error_00001") +
                                                QString::number(reply->errcode()));
  // The game is looked up by id because the list may have changed since the press; if it is gone,
  // nothing is altered. Fields that the reply leaves out keep their values.
  for (const PCChessBookPtr& book : chessBookList) {
    if (book->id != reply->qipu_id()) continue;
    if (reply->has_opt_type()) book->isZan = reply->opt_type();
    if (reply->has_praise_count()) book->zannum = reply->praise_count();
  }
  ShowBooks();
}
