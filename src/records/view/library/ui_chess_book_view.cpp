/*
 * Runs a tabbed page over lists from four sources: the web service, the favourites reply that
 * arrives as a message, the recently opened records in the local settings, and the AI service for
 * the review tab. Choosing a tab sets curPage_, refills the drop-down and calls LoadPage, which
 * empties the list and picks the source. Replies come later, so the handlers that fill a list or
 * the drop-down here first check that they still belong to what is on show.
 */
#include "records/view/library/ui_chess_book_view.h"

#include "analysis/kairo_mgr_command.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "records/library/record_web.h"
#include "records/view/search/ui_search_control.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/tips/failure.h"

namespace {

// The table of these is read at curPage_ - 1 and its order is also that of the tabs, so it must
// follow the enum: MyRecord is 3 and uses entry 2. A listType of 0 marks pages that take their
// type from a sub-page or do not use the web list.
struct LibraryPage {
  const char *title, *whyEmpty;
  int listType = 0;  // where the page has one of its own
};

// By ChessBookPageType, from 1.
constexpr LibraryPage kLibraryPages[] = {
    {"我的对局", "还没有对局，和棋手下完的棋都会留在这里", RecordWeb::Own},
    {"我的收藏", "还没有收藏，点棋谱上的星就能收藏"},
    {"我的记谱", "还没有记完的棋谱，从主页的“记谱”开始或继续", RecordWeb::KeptByHand},
    {"最近打开", "还没有打开过棋谱"},
    {"职业棋谱", "还没有职业棋谱", RecordWeb::Professional},
    {"棋谱大全", "这里还没有棋谱"},
    {"解说棋谱", "还没有带解说的棋谱", RecordWeb::Commented},
    {"AI 棋谱", "还没有 AI 下的棋谱"},
    {"直播棋谱", "还没有直播过的棋谱", RecordWeb::Broadcast},
    {"AI复盘", "这里还没有可以复盘的 19 路棋谱"},
};

void LibraryTip(const char* key) {
  UIManager::Inst().ShowCommonTipSmall(LanguageManager::Inst().GetText(key));
}

}  // namespace

UIChessBookView::UIChessBookView(QQuickItem* parent) : UIChessBookListBase(parent) {
  for (const LibraryPage& page : kLibraryPages) switchPage->AddTab(QString::fromUtf8(page.title));
  switchPage->InitActions([this](int index) { OnTogSwitch(index); });
  dropDown->Hide();
  // A choice here reloads without touching subPageInfoList, so a tab with fetched sub-pages goes
  // straight on to its records.
  dropDown->OnChange(this, [this] { LoadPage(); });
  btnSearch->OnClick(this, &UIChessBookView::OnBtnSearchClick);
  inputSearch->OnSubmit(this, &UIChessBookView::OnBtnSearchClick);
}

void UIChessBookView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageBook);
}

void UIChessBookView::RegEvents() {
  UIChessBookListBase::RegEvents();
  Msgs::Inst().Reg(u"OnNEXACGIGetFavoriteChessListRsp"_s, this, &UIChessBookView::GetCollectBookListRsp);
}

void UIChessBookView::OnShow(const Args& args, bool isResume) {
  UIChessBookListBase::OnShow(args, isResume);
  const int asked = Arg<int>(args, 0);
  // A value below 1 keeps the current page. On the first show curPage_ is None, so 0 is clamped to
  // 1 and gives tab 0; KairoJingjie, 11, has no tab here and is clamped to KairoFupan, tab 9.
  const int index = std::clamp<int>(asked >= 1 ? asked : curPage_, MyZhanNei, KairoFupan) - 1;
  // The tab that is already on is loaded by a direct call, so that opening the page again
  // refreshes it.
  index == switchPage->CurIndex() ? OnTogSwitch(index) : switchPage->SetDefaultTogOn(index);
}

// Games that have ended meanwhile come in front, and the player finds his place again.
void UIChessBookView::OnResumeTab() {
  UIChessBookListBase::OnResumeTab();
  if (curPage_ == RecentOpen) return ShowRecent();
  if (curPage_ != MyZhanNei && curPage_ != MyRecord && curPage_ != KairoFupan) return;
  if (chessBookList.empty()) return LoadPage();
  // Neither branch starts the list over, so the rows stay in place. The review request leaves
  // curKairoFupanPage alone, and its page 0 is put in front when it arrives.
  curPage_ == KairoFupan ? SendKairoFuPanListReq(0) : FetchNewest(RecordsForm(), curPage_ != MyZhanNei);
}

void UIChessBookView::OnBtnSearchClick() {
  UISearchControl::OpenSearchPanel(inputSearch->Text().trimmed());
}

// --- Pages ---

void UIChessBookView::OnTogSwitch(int index) {
  curPage_ = static_cast<ChessBookPageType>(index + 1);
  const LanguageManager& texts = LanguageManager::Inst();
  // Other tabs get an empty list on purpose: it makes LoadPage fetch the sub-pages for BookEncy
  // and BookAI, and keeps RecordsForm from using those of the tab before. The review tab's
  // fetchtype becomes the qipu type of its requests, so the order shown, 0, 2, 1, is free to
  // differ from the numbers.
  SetSubDropDown(curPage_ != KairoFupan ? std::vector<SubPageFetchInfo>()
                                        : std::vector<SubPageFetchInfo>{
                                              {u"0"_s, {}, {}, texts.GetText("QiPu_Kairo_MyGame")},
                                              {u"2"_s, {}, {}, texts.GetText("QiPu_Kairo_MyRecord")},
                                              {u"1"_s, {}, {}, texts.GetText("QiPu_Kairo_OthersGame")}});
  LoadPage();
}

// The options must keep the order of subPageInfoList, because dropDown->CurIndex() is used as an
// index into it.
void UIChessBookView::SetSubDropDown(std::vector<SubPageFetchInfo> subPages) {
  subPageInfoList = std::move(subPages);
  QStringList titles;
  for (const SubPageFetchInfo& page : subPageInfoList) titles += page.title;
  dropDown->SetOptions(titles);
  dropDown->SetVisible(!titles.isEmpty());
}

void UIChessBookView::LoadPage() {
  StartOver(QString::fromUtf8(kLibraryPages[curPage_ - 1].whyEmpty));
  if (curPage_ == MyCollect) return RecordWeb::AskForFavorites();
  if (curPage_ == KairoFupan) return GetKairoFuPanListReq(0);
  // These two tabs cannot ask for records until their sub-pages are known; FetchSubPages goes on
  // to FetchRecords itself once they have arrived.
  if ((curPage_ == BookEncy || curPage_ == BookAI) && subPageInfoList.empty())
    return FetchSubPages(curPage_ == BookEncy ? 1 : 2);
  curPage_ == RecentOpen ? ShowRecent() : FetchRecords();
}

void UIChessBookView::ShowRecent() {
  // InitZuijin comes before the list is read, with this session's uid, just as Delete calls it
  // before forgetting a record.
  XmlSetting::Inst().InitZuijin(QString::number(Session::Inst().uid));
  chessBookList = XmlSetting::Inst().chessBookList;
  ShowBooks();
}

void UIChessBookView::OnDragNewData() {
  // These two lists arrive whole, so there is nothing further to ask for at their end.
  if (curPage_ == MyCollect || curPage_ == RecentOpen) return;
  if (curPage_ != KairoFupan) return FetchRecords();
  if (curKairoFupanPage < curKairoFupanTotalPage) GetKairoFuPanListReq(curKairoFupanPage + 1);
}

void UIChessBookView::FetchSubPages(int type) {
  RecordWeb::FetchSubPages(type, Requests(), [this, asker = Requests()](const Json& reply) {
    // If Requests() has changed since the question was asked, the reply belongs to an earlier load
    // and must not fill the drop-down of the present tab.
    if (asker != Requests()) return;
    if (RecordWeb::ResultOf(reply) != 0) return ShowFailure();
    std::vector<SubPageFetchInfo> pages;
    const Json list = reply["cfglist"];
    for (const Json& page : list.Items())
      pages.push_back({page["fetchtype"].ToText(), page["keytype"].ToText(), page["key"].ToText(),
                       page["title"].ToText()});
    SetSubDropDown(std::move(pages));
    // Without sub-pages the empty list is shown as it is; fetching would fall back on the table's
    // listType, which is 0 for these tabs.
    subPageInfoList.empty() ? ShowBooks() : FetchRecords();
  });
}

void UIChessBookView::FetchRecords() {
  FetchPage(RecordsForm(), curPage_ != MyZhanNei);
}

Json UIChessBookView::RecordsForm() const {
  const quint32 self = Session::Inst().uid;
  // The type comes from the chosen sub-page where there are some, otherwise from the table.
  const SubPageFetchInfo sub =
      subPageInfoList.empty()
          ? SubPageFetchInfo{QString::number(kLibraryPages[curPage_ - 1].listType), {}, {}, {}}
          : subPageInfoList[dropDown->CurIndex()];
  Json form = RecordWeb::ListForm(sub.fetchtype);
  if (curPage_ == MyZhanNei) form.Set(u"dstuid"_s, self);
  // Records kept by hand are selected by who recorded them, not by who played, hence dstuid 0 and
  // the player's own uid in recorderuid.
  if (sub.fetchtype.toInt() == RecordWeb::KeptByHand) form.Set(u"dstuid"_s, 0).Set(u"recorderuid"_s, self);
  // The keytype decides which field carries the key; with a value other than 1 or 2 the key is not
  // sent.
  if (sub.keytype == u"1") form.Set(u"username"_s, sub.key);
  if (sub.keytype == u"2") form.Set(u"searchkey"_s, sub.key);
  return form;
}

// --- Favourites ---

void UIChessBookView::GetCollectBookListRsp(const Args& args) {
  // The message can arrive after the player has moved to another tab, whose list it must not
  // replace.
  if (curPage_ != MyCollect) return;
  const Json reply = Json::Parse(Arg<QString>(args, 0).toUtf8());
  const int result = RecordWeb::ResultOf(reply);
  if (result != 0) {
    Log::Error(u"GetCollectBookListRsp result=%1"_s.arg(result));
    ShowFailure();
  }
  const Json records = result == 0 ? reply["chesslist"] : Json();
  chessBookList.clear();
  for (const Json& record : records.Items())
    chessBookList.emplace_back(GetChessBookByDic(record, true))->isFavorate = true;
  ShowBooks();
}

void UIChessBookView::OnFavoriteRemoved() {
  // The list is asked for again instead of dropping the row here; on other tabs the record stays
  // listed, as it is not there for being a favourite.
  if (curPage_ == MyCollect) RecordWeb::AskForFavorites();
}

// --- What the AI reviews ---

void UIChessBookView::GetKairoFuPanListReq(int page) {
  // -1 means that no page has been received, so the reply check, at most curKairoFupanPage + 1,
  // lets only page 0 begin the list.
  if (page == 0) curKairoFupanPage = -1;
  curKairoFupanType = subPageInfoList[dropDown->CurIndex()].fetchtype.toInt();
  // The service may not answer at all; a list that is still loading after kTimeOut is then shown
  // as failed.
  FrameLoop::Inst().After(Requests(), KairoMgrCommand::kTimeOut, [this] {
    if (loopView->Loading()) ShowFailure();
  });
  SendKairoFuPanListReq(page);
}

// Kept apart from GetKairoFuPanListReq so that OnResumeTab can refresh page 0 without resetting
// the paging or starting the timeout.
void UIChessBookView::SendKairoFuPanListReq(int page) {
  using namespace proto::kairo;
  auto request = KairoMgrCommand::OwnRequest<ChessBookReqMobile>();
  request.set_page(page);
  request.set_qipu_type(curKairoFupanType);
  KairoMgrCommand::Inst().Request(MTID_CS_MENUMOBILE, request, MTID_SC_MENUMOBILE, this,
                                  &UIChessBookView::GetKairoFuPanListRsp);
}

void UIChessBookView::GetKairoFuPanListRsp(const QByteArray& body) {
  const auto reply = KairoReply<proto::kairo::ChessBookResp>(body);
  // A reply for another sub-page is dropped, since the player may have changed the drop-down
  // meanwhile. One that does not name its type is accepted.
  if (!reply || curPage_ != KairoFupan || (reply->has_qipu_type() && reply->qipu_type() != curKairoFupanType))
    return;
  // A page may be repeated or be the next one, but not leave a gap: with page 1 received last, 2
  // is taken and 3 is not.
  if (reply->errcode() == 0 && reply->curpage() <= curKairoFupanPage + 1) {
    // The maximum keeps the place when a refresh brings page 0 again: after page 3 the next
    // request is still for page 4.
    curKairoFupanPage = std::max(curKairoFupanPage, reply->curpage());
    curKairoFupanTotalPage = reply->totalpage();
    ChessBooks page;
    for (const proto::kairo::ChessBookItem& item : reply->item()) {
      const PCChessBookPtr book =
          GetChessBookByDic(Json::Parse(QByteArray::fromStdString(item.content())), true);
      book->isKairoOk = item.status();
      book->fuPanType = curKairoFupanType;
      page.push_back(book);
    }
    reply->curpage() == 0 ? PutFirst(page) : Append(page);
  }
  ShowBooks();
}

// --- One record ---

QVariantMap UIChessBookView::SetChessBookItem(const PCChessBook& book) const {
  QVariantMap row = UIChessBookListBase::SetChessBookItem(book);
  row[u"Button_Delete"_s] = curPage_ == MyRecord;
  if (book.isKairoOk) row[u"note"_s] = u"已复盘"_s;
  return row;
}

void UIChessBookView::OnItemPress(const PCChessBookPtr& book, const QString& what) {
  if (what != u"delete" || curPage_ != MyRecord) return UIChessBookListBase::OnItemPress(book, what);
  // The question stays open while the page lives on, so the answer is guarded by this page and
  // holds the record itself, not its place in the list.
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = LanguageManager::Inst().GetText("QiPu_Delete_Tip"),
                                        .actionCommit = Guarded(this, [this, book] { Delete(book); })});
}

void UIChessBookView::Delete(const PCChessBookPtr& book) {
  RecordWeb::Inst().Delete(book->id, this, [this, id = book->id](int result) {
    // No answer is told apart from a refusal, because the record may or may not have been deleted.
    if (result == RecordWeb::kNoAnswer) return TellFailure();
    LibraryTip(result == 0 ? "QiPu_Delete_Tip_Succ" : "QiPu_Delete_Tip_Failed");
    if (result == 0) {
      // A deleted record must also leave the recently opened ones, or that tab would still offer
      // it.
      XmlSetting::Inst().InitZuijin(QString::number(Session::Inst().uid));
      XmlSetting::Inst().ForgetChessBook(id);
    }
    // The tab may have changed during the request; erase_if returns how many rows went, so the
    // list is redrawn only if the record was still in it.
    if (result == 0 &&
        std::erase_if(chessBookList, [id](const PCChessBookPtr& listed) { return listed->id == id; }))
      ShowBooks();
  });
}
