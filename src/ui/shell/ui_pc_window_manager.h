#pragma once

#include <QObject>
#include <QPointer>

#include <functional>
#include <memory>
#include <vector>

#include "engine/args.h"
#include "engine/literals.h"

class UIBase;
class UIPageTabItem;

// How a view behaves as a tab; set it in InitPCPageInfo:
//   fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageLive);
struct PCPageFixInfo {
  PCPageFixInfo() = default;
  PCPageFixInfo(bool allowClose, bool repeat, bool destroyOnClose, const QString& defaultName)
      : allowClose(allowClose),
        allowRepeat(repeat),
        destroyGoOnClose(repeat || destroyOnClose),
        defaultName(defaultName) {}

  bool allowClose = true;         // the tab has a close button
  bool allowRepeat = false;       // several of its view type may be open, with different sub ids
  bool destroyGoOnClose = false;  // closing destroys the view instead of hiding it
  QString defaultName;            // the title while the page has none of its own
};

enum class PageStatus { Run, BackGround };

// One open page of the window. Shared by the window manager, the view and the tab.
class UIPCPage {
 public:
  UIPCPage() = default;
  UIPCPage(const QString& uiType, std::shared_ptr<PCPageFixInfo> fix, const QString& title,
           const QString& subId, const Args& showArgs)
      : pageUIType(uiType), pageSubId(subId), pageTitle(title), showArgs(showArgs), fixInfo(std::move(fix)) {}

  QString GetPageId() const { return pageUIType + QLatin1Char('_') + pageSubId; }
  bool EqualsPage(const UIPCPage& other) const { return GetPageId() == other.GetPageId(); }
  void ResetPageName(const QString& newTitle);  // views call it from ResetTabName
  void SetTabItem(UIPageTabItem* item);
  QString ShownTitle() const;  // its title, or the default name

  QString pageUIType;
  QString pageSubId = u"-1"_s;
  QString pageTitle;
  PageStatus Status = PageStatus::Run;
  QPointer<UIBase> tab;
  Args showArgs;  // the view gets them again when its tab is chosen
  QPointer<UIPageTabItem> tabItem;
  std::shared_ptr<PCPageFixInfo> fixInfo;
  bool showShareBtn = false;  // the window's share button shows while this page is in front
};
using UIPCPagePtr = std::shared_ptr<UIPCPage>;
Q_DECLARE_METATYPE(UIPCPagePtr)

// The open pages of the tabbed layout, the main page included. UIManager asks it before it shows a view and
// tells it when one is hidden; nobody else needs to.
class UIPCWindowManager : public QObject {
  Q_OBJECT

 public:
  explicit UIPCWindowManager(QObject* parent = nullptr);

  bool OpenPage(UIBase* view, const QString& pageName, const QString& subId, const Args& onShowArgs);
  void ResumePage(const UIPCPagePtr& page);
  bool CanOpenNewPage(const UIPCPage& page);
  bool CheckPageCount();  // tells the user when there are too many
  void RemovePage(const UIPCPagePtr& page);
  void ResumeLastPage();
  void UncoverCurrentPage();  // a page without a tab lay above it
  void ReSetCurrentPage(const UIPCPagePtr& newPage) { currentPage_ = newPage; }

  const std::vector<UIPCPagePtr>& PageList() const { return pageList_; }
  UIPCPagePtr CurrentPage() const { return currentPage_; }
  UIPCPagePtr FindPage(const UIPCPage& like) const;

  QPointer<UIPageTabItem> CurSelectTabItem;  // the tab right-clicked last, while the pointer is on it

  static constexpr int kMaxPageCount = 21;

 private:
  std::vector<UIPCPagePtr> pageList_;
  UIPCPagePtr currentPage_;
};
