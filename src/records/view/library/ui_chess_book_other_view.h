/*
 * Adds a title and a private copy of the player to the base list. The title, the requests and the
 * rows are built from curUser, which is null until OnShow receives a player; LeftUid reads it
 * unchecked.
 */
#pragma once

#include "records/view/library/ui_chess_book_list_base.h"
#include "state/user.h"

// Another player's games. Opened with MakeArgs(UserPtr).
class UIChessBookOtherView : public UIChessBookListBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)

 public:
  using UIChessBookListBase::UIChessBookListBase;

  void InitPCPageInfo() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void ResetTabName() override;

 protected:
  QVariantMap SetChessBookItem(const PCChessBook& book) const override;
  qint64 LeftUid(const PCChessBook&) const override { return curUser->uid; }
  void OnDragNewData() override { GetOtherChessList(); }

 private:
  void GetOtherChessList();

  UserPtr curUser;
};
