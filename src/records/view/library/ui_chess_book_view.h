/*
 * Holds the state that decides what the library page fetches. curPage_ picks the source,
 * subPageInfoList matches the drop-down by index, and the curKairoFupan fields follow the paging
 * of the review tab.
 */
#pragma once

#include "records/view/library/ui_chess_book_list_base.h"
#include "ui/kit/widgets/toggle_switch_page.h"

// The library of records: the player's own, the professionals', and those that the AI reviews.
// Opened with MakeArgs(page), a ChessBookPageType; None keeps the page shown last.
class UIChessBookView : public UIChessBookListBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ToggleSwitchPage, switchPage)
  UI_PART(UIDropDown, dropDown)  // the page's sub-pages
  UI_PART(UIInput, inputSearch)
  UI_PART(UIButton, btnSearch)

 public:
  // From MyZhanNei to KairoFupan a value is the tab index plus one, so a new page needs its title
  // in the same place in kLibraryPages. KairoJingjie lies beyond the tabs.
  enum ChessBookPageType {
    None,
    MyZhanNei,
    MyCollect,
    MyRecord,
    RecentOpen,
    BookProf,
    BookEncy,
    BookNarrate,
    BookAI,
    BookLive,
    KairoFupan,
    KairoJingjie,
  };

  explicit UIChessBookView(QQuickItem* parent = nullptr);

  void InitPCPageInfo() override;
  void RegEvents() override;
  void OnResumeTab() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 protected:
  QVariantMap SetChessBookItem(const PCChessBook& book) const override;
  void OnItemPress(const PCChessBookPtr& book, const QString& what) override;
  void OnDragNewData() override;
  void OnFavoriteRemoved() override;

 private:
  // A keytype of "1" sends key as the user name and "2" as the search key.
  struct SubPageFetchInfo {
    QString fetchtype, keytype, key, title;
  };

  void OnTogSwitch(int index);
  void SetSubDropDown(std::vector<SubPageFetchInfo> subPages);
  void FetchSubPages(int type);
  void LoadPage();
  void ShowRecent();
  void FetchRecords();
  Json RecordsForm() const;
  void GetCollectBookListRsp(const Args& args);
  void GetKairoFuPanListReq(int page);
  void SendKairoFuPanListReq(int page);
  void GetKairoFuPanListRsp(const QByteArray& body);
  void Delete(const PCChessBookPtr& book);
  void OnBtnSearchClick();

  ChessBookPageType curPage_ = None;
  std::vector<SubPageFetchInfo> subPageInfoList;
  // The page is the highest one received, counted from 0, and -1 while a fresh load is waiting for
  // its first.
  int curKairoFupanPage = 0, curKairoFupanTotalPage = 0, curKairoFupanType = 0;
};
