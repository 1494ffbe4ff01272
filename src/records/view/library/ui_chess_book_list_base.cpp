/*
 * Loads a list of recorded games page by page and handles the presses on its rows. FetchPage adds
 * older records at the end and FetchNewest puts fresh ones in front; both go through Fetch, which
 * turns a reply into books. chessBookList is what counts, and FillRows rebuilds the rows from it
 * in the same order, so a row's index is also the book's. StartOver has to come before a different
 * list is fetched.
 */
#include "records/view/library/ui_chess_book_list_base.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "platform/profile.h"
#include "players/profile/player_nick_manager.h"
#include "records/library/pc_chess_book_manager.h"
#include "records/library/record_web.h"
#include "records/view/library/record_row.h"
#include "service_desk/moderator/gm_quick_menu.h"
#include "ui/shell/pc_screen_manager.h"
#include "ui/shell/press_guard.h"
#include "ui/tips/failure.h"

UIChessBookListBase::UIChessBookListBase(QQuickItem* parent) : UIBase(parent) {
  loopView->SetKey(u"id"_s);
  loopView->SetDragDataAction(kDragTime, nullptr, [this] { OnDragNewData(); });
  loopView->OnPress(this, [this](int index, const QString& what) {
    // The index may be past the end if the list has shrunk since. A copy of the pointer is passed
    // on, because a reference into the list would dangle if the handler cleared it.
    if (index < std::ssize(chessBookList)) OnItemPress(PCChessBookPtr(chessBookList[index]), what);
  });
}

int UIChessBookListBase::RecordsInARow() {
  const PCScreenType screen = PCScreenManager::Inst().ScreenType();
  return screen == PCScreenType::NORMAL || screen == PCScreenType::SPECIAL ? 2 : 1;
}

void UIChessBookListBase::OnScreenSizeChanged(bool) {
  if (!IsPhone()) loopView->SetNumPerColOrRow(RecordsInARow());
}

// --- Filling the list ---

void UIChessBookListBase::StartOver(const QString& whyEmpty) {
  // Replacing the owner object outdates the requests still under way: Fetch remembers which one it
  // was called with and compares.
  std::exchange(requests_, new QObject(this))->deleteLater();
  FrameLoop::Inst().CancelAll(loopView);  // a drag past the end of the old list
  chessBookList.clear();
  loopView->Clear();
  loopView->SetEmptyText(whyEmpty);
  loopView->SetLoading(true);
}

void UIChessBookListBase::FetchPage(Json form, bool dayAndHalf) {
  // The last book's id marks where the next page begins; with an empty list it is left out.
  if (!chessBookList.empty()) form.Set(u"lastCode"_s, chessBookList.back()->id);
  loopView->SetLoading(true);
  Fetch(form, dayAndHalf, [this](const std::optional<ChessBooks>& page) {
    // After a failure the books loaded earlier are still shown.
    page ? Append(*page) : ShowFailure();
    ShowBooks();
  });
}

void UIChessBookListBase::FetchNewest(const Json& form, bool dayAndHalf) {
  Fetch(form, dayAndHalf, [this](const std::optional<ChessBooks>& page) {
    // Fails quietly and leaves the list on screen as it was.
    if (!page) return;
    PutFirst(*page);
    ShowBooks();
  });
}

void UIChessBookListBase::Fetch(const Json& form, bool dayAndHalf,
                                std::function<void(const std::optional<ChessBooks>&)> done) {
  RecordWeb::FetchList(form, requests_, [=, this, asker = requests_](const Json& reply) {
    // Without this, a late reply to the previous list would be mixed into the new one.
    if (asker != requests_) return;
    if (const int result = RecordWeb::ResultOf(reply); result != 0) {
      Log::Error(u"GetOtherChess reslut =%1"_s.arg(result));
      // No value means failure, while an empty page is a valid answer without records.
      return done(std::nullopt);
    }
    ChessBooks page;
    const Json records = reply["chesslist"];
    for (const Json& record : records.Items()) page.push_back(GetChessBookByDic(record, dayAndHalf));
    done(std::move(page));
  });
}

void UIChessBookListBase::Append(const ChessBooks& page) {
  for (const PCChessBookPtr& book : page) AppendNewBook(chessBookList, book);
}

void UIChessBookListBase::PutFirst(const ChessBooks& page) {
  const ChessBooks before = std::exchange(chessBookList, {});
  Append(page);
  const auto id = [](const PCChessBookPtr& book) { return book->id; };
  // With 9 8 7 6 before and a page of 10 9 8, the old list is taken up again at 8, so
  // AppendNewBook meets 8 twice. If the page's last book isn't among the old ones, records may be
  // missing in between; the old ones are then dropped, and FetchPage can load on from the page's
  // end.
  const auto last = page.empty() ? before.end() : std::ranges::find(before, page.back()->id, id);
  if (last != before.end()) Append({last, before.end()});
}

void UIChessBookListBase::ShowBooks() {
  loopView->SetLoading(false);
  FillRows();
  AskForNames();
}

void UIChessBookListBase::ShowFailure() {
  loopView->SetLoading(false);
  loopView->SetEmptyText(u"拉取棋谱列表失败，请稍后重试"_s);
}

void UIChessBookListBase::FillRows() {
  std::vector<QVariantMap> rows;
  for (const PCChessBookPtr& book : chessBookList) rows.push_back(SetChessBookItem(*book));
  loopView->Fill(rows);
}

// Players may have changed their names since.
void UIChessBookListBase::AskForNames() {
  for (const PCChessBookPtr& book : chessBookList) {
    if (book->gameType == PCChessBookType::JiPu) continue;
    for (const auto& [uid, name] :
         {std::pair(book->black_uid, book->blackNickname), std::pair(book->white_uid, book->whiteNickname)}) {
      // ShowBooks runs after each page and would otherwise ask again for players already looked
      // up. Ids of 0 or below are skipped.
      if (uid <= 0 || namesAsked_.contains(uid)) continue;
      namesAsked_.insert(uid);
      PlayerNickManager::Inst().GetPlayerNick(
          uid, this,
          [this](const QString&) {
            FrameLoop::Inst().After(
                this, 0, [this] { FillRows(); }, u"names"_s);
          },
          name);
    }
  }
}

qint64 UIChessBookListBase::LeftUid(const PCChessBook&) const {
  return Session::Inst().uid;
}

QVariantMap UIChessBookListBase::SetChessBookItem(const PCChessBook& book) const {
  // Black goes left only if the left uid is black's; when it is neither player's, white does.
  QVariantMap row = RecordRow(book, LeftUid(book) == book.black_uid);
  row[u"Toggle_Collect"_s] = book.isFavorate;
  return row;
}

// --- What is done to a record ---

void UIChessBookListBase::OnItemPress(const PCChessBookPtr& book, const QString& what) {
  // A press that names no part of the row counts as opening it.
  if (what == u"open" || what.isEmpty()) OnChessBookItemClick(book);
  if (what == u"collect") OnCollectValueChanged(book);
  if (what == u"menu")
    GMQuickMenu::ShowCopyChessBookID(QString::number(book->id), vipQMenu,
                                     mapFromScene(PressGuard::LastPlace()));
}

void UIChessBookListBase::OnChessBookItemClick(const PCChessBookPtr& book) {
  PCChessBookManager::Inst().OpenChessBook(book, false);
}

void UIChessBookListBase::OnCollectValueChanged(const PCChessBookPtr& book) {
  // Settled before the request, since the flag may have changed by the time the reply is read.
  const bool adding = !book->isFavorate;
  RecordWeb::Inst().SetFavorite(book, adding, this, [this, adding](int result) {
    // Refilling puts the toggle back to what the book says.
    if (result == RecordWeb::kNoAnswer) return FillRows(), TellFailure();
    // A removal that succeeds gives QiPu_Collect_Succ_Cancel, an addition that fails
    // QiPu_Collect_Failed.
    const QString key = result == RecordWeb::kTooManyFavorites
                            ? u"QiPu_Collect_Failed_NoMore"_s
                            : (result == 0 ? u"QiPu_Collect_Succ"_s : u"QiPu_Collect_Failed"_s) +
                                  (adding ? u""_s : u"_Cancel"_s);
    UIManager::Inst().ShowCommonTipSmall(
        LanguageManager::Inst().GetText(key, MakeArgs(RecordWeb::kMostFavorites)));
    FillRows();
    if (result == 0 && !adding) OnFavoriteRemoved();
  });
}
