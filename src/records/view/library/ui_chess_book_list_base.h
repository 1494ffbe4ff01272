#pragma once

#include "records/library/chess_book_header.h"
#include "ui/elements/quick_menu.h"
#include "ui/kit/controls.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/ui_base.h"

// A page with one list of records, which open when they are pressed and have a star for the favourites.
// RecordGrid draws the list.
class UIChessBookListBase : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UILoopViewPlus,
          loopView)  // rows of RecordRow; pressed with "open", "collect", "menu" and a page's own
  UI_PART(QuickMenu, vipQMenu)

 public:
  explicit UIChessBookListBase(QQuickItem* parent = nullptr);

  void OnScreenSizeChanged(bool isInitShow = false) override;

  static constexpr int kDragTime = 800;  // ms from reaching a list's end to asking for more
  static int RecordsInARow();

 protected:
  virtual QVariantMap SetChessBookItem(const PCChessBook& book) const;
  virtual qint64 LeftUid(const PCChessBook& book) const;  // who stands on the left when playing black
  virtual void OnItemPress(const PCChessBookPtr& book, const QString& what);
  virtual void OnChessBookItemClick(const PCChessBookPtr& book);
  virtual void OnDragNewData() = 0;
  virtual void OnFavoriteRemoved() {}

  // Empties the list; replies that were asked for before are no longer heard.
  void StartOver(const QString& whyEmpty);
  QObject* Requests() const { return requests_; }
  // Asks the web service for the records after those listed, and appends them.
  void FetchPage(Json form, bool dayAndHalf);
  void FetchNewest(const Json& form, bool dayAndHalf);  // in silence, for a list that is shown again
  void Append(const ChessBooks& page);
  void PutFirst(const ChessBooks& page);  // the first page, before what is listed beyond it
  void ShowBooks();
  void ShowFailure();  // a list that could not be fetched must not pass for an empty one

  ChessBooks chessBookList;

 private:
  void Fetch(const Json& form, bool dayAndHalf, std::function<void(const std::optional<ChessBooks>&)> done);
  void OnCollectValueChanged(const PCChessBookPtr& book);
  void AskForNames();
  void FillRows();

  QObject* requests_ = new QObject(this);
  QSet<qint64> namesAsked_;
};
