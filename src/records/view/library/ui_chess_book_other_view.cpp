/*
 * Lists the records of one other player, fetched page by page from the web service. Each opening
 * with a player copies that player, empties the list and asks for the first page; reaching the
 * list's end runs the same request for what follows. For a viewer with IsGM set, the rows carry a
 * reason and a move total as well.
 */
#include "records/view/library/ui_chess_book_other_view.h"

#include "engine/literals.h"
#include "players/profile/player_nick_manager.h"
#include "records/library/record_web.h"
#include "state/user_info_data.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_manager.h"

void UIChessBookOtherView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, true, true, UIPageName::pageBook);
}

void UIChessBookOtherView::OnShow(const Args& args, bool isResume) {
  UIChessBookListBase::OnShow(args, isResume);
  const auto player = Arg<UserPtr>(args, 0);
  if (!player) return;
  curUser = std::make_shared<User>(*player);  // the profile's record is filled anew for the next player
  // This must come before the fetch: FetchPage asks for what follows the listed records, so
  // leftover rows would make the new player's list begin in the middle.
  StartOver(u"还没有棋谱，或者这位棋手没有公开"_s);
  GetOtherChessList();
}

void UIChessBookOtherView::ResetTabName() {
  if (!curUser) return;
  const auto name = [this](const QString& player) {
    textTitle->SetText(player + u"的棋谱"_s);
    if (pcPage) pcPage->ResetPageName(textTitle->Text());
    ResetMobileName(textTitle->Text());
  };
  name(curUser->userName);
  // The user name is already in the title, so the tab is never blank while the nick is looked up.
  PlayerNickManager::Inst().GetPlayerNick(curUser->uid, this, name, curUser->userName);
}

void UIChessBookOtherView::GetOtherChessList() {
  if (!curUser) return;
  const int type = curUser->mark == 2 ? RecordWeb::RecentOfAName : RecordWeb::OfAPlayer;
  // False for mark 2 even when the viewer has IsGM set, because that list is of another type.
  const bool exactTimes = type == RecordWeb::OfAPlayer && UserInfoData::Inst().Self->IsGM;
  FetchPage(RecordWeb::ListForm(QString::number(type))
                .Set(u"frommobile"_s, 1)
                .Set(u"username"_s, curUser->userName),
            !exactTimes);
}

QVariantMap UIChessBookOtherView::SetChessBookItem(const PCChessBook& book) const {
  QVariantMap row = UIChessBookListBase::SetChessBookItem(book);
  if (!UserInfoData::Inst().Self->IsGM) return row;
  // An empty own name must match nothing, or a record without a white name would count as this
  // player's.
  const auto isNamed = [](const QString& name, const QString& own) { return !own.isEmpty() && name == own; };
  const bool asWhite = book.white_uid == curUser->uid || isNamed(book.whiteNickname, curUser->nickName) ||
                       isNamed(book.whiteUsername, curUser->surename);
  row[u"Text_Reason"_s] = GetReason(book, asWhite);
  row[u"note"_s] = u"总手数:%1"_s.arg(book.rounds);
  return row;
}
