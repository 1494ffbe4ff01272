/*
 * Sends the searches for one text and gathers their rows by list in DicTypeData. Search empties
 * everything and starts all four lists; each reply appends its rows and emits arrived on its own,
 * in no fixed order. FetchMore continues a list from its last row.
 */
#include "records/view/search/ui_search_control.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"
#include "records/library/record_web.h"
#include "ui/ui_manager.h"

void UISearchControl::OpenSearchPanel(const QString& text) {
  UIManager::Inst().ShowUI(UIType::UISearchPage, MakeArgs(text), TabName(text));
}

QString UISearchControl::TabName(const QString& text) {
  return text.isEmpty() ? u"搜索"_s : u"搜索-"_s + text;
}

bool UISearchControl::IsSearching() const {
  return std::ranges::count(isGetting_, true) > 0;
}

void UISearchControl::Search(const QString& text) {
  // Callers wait until IsSearching is false. Fetch skips a list whose request is still out, and
  // that older reply would be stored under the new text.
  text_ = text;
  DicTypeData = {};
  hasFailed_ = false;
  if (text.isEmpty()) return;
  for (const GListType list : {RecentManual, SearchedPlayer, MatchManual, PlayerManual}) Fetch(list);
}

void UISearchControl::FetchMore(GListType list) {
  if ((list == RecentManual || list == PlayerManual) && !DicTypeData[list].empty()) Fetch(list);
}

void UISearchControl::Fetch(GListType list) {
  // One request for each list at a time, so repeated dragging can't fetch the same page twice.
  if (std::exchange(isGetting_[list], true)) return;
  const auto take = [this, list](const Json& reply) {
    const int result = RecordWeb::ResultOf(reply);
    if (result != 0) Log::Error(u"reslut error=%1"_s.arg(result));
    hasFailed_ |= result != 0;
    const Json page = result == 0 ? reply[list == SearchedPlayer ? "playerlist" : "chesslist"] : Json();
    // Read before the rows are appended, or no page would count as first.
    const bool isFirstPage = DicTypeData[list].empty();
    std::ranges::copy(page.Items(), std::back_inserter(DicTypeData[list]));
    // Cleared before the signal, so that listeners find IsSearching up to date.
    isGetting_[list] = false;
    emit arrived(list, isFirstPage);
  };
  if (list == SearchedPlayer) return RecordWeb::SearchPlayers(text_, this, take);

  const auto [type, key] = list == RecentManual  ? std::pair(RecordWeb::RecentOfAName, u"username"_s)
                           : list == MatchManual ? std::pair(RecordWeb::Broadcast, u"searchkey"_s)
                                                 : std::pair(RecordWeb::KeptByHand, u"recordkey"_s);
  Json form = RecordWeb::ListForm(QString::number(type)).Set(key, text_);
  if (list == MatchManual) form.Remove(u"fetchnum"_s);
  // The last row marks where the next page begins: if its chessid is 812, lastCode is 812.
  if (!DicTypeData[list].empty()) form.Set(u"lastCode"_s, DicTypeData[list].back()["chessid"]);
  RecordWeb::FetchList(form, this, take);
}
