#pragma once

#include <array>
#include <vector>

#include "engine/text/json.h"
#include "ui/ui_controller_base.h"

enum GListType { RecentManual, SearchedPlayer, MatchManual, PlayerManual, kSearchLists };

// The four requests of the record search, and what they have found.
class UISearchControl : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")

 public:
  explicit UISearchControl(QObject* parent) : UIControllerBase(parent) {}

  static void OpenSearchPanel(const QString& text);
  static QString TabName(const QString& text);

  void Search(const QString& text);  // forgets what was found before
  void FetchMore(GListType list);    // only the two lists of a player's records have further pages
  bool IsSearching() const;
  bool HasFailed() const { return hasFailed_; }  // for one of the lists at least
  const QString& SearchText() const { return text_; }

  std::array<std::vector<Json>, kSearchLists> DicTypeData;

 signals:
  void arrived(GListType list, bool isFirstPage);

 private:
  void Fetch(GListType list);

  QString text_;
  bool hasFailed_ = false;
  std::array<bool, kSearchLists> isGetting_{};
};
