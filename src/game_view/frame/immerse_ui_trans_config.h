#pragma once

#include "game_view/frame/immerse_layout.h"
#include "game_view/frame/movable_panel.h"

// A panel that stays in sight while the board fills the screen, and how it is to lie beside it.
//   ImmersePanel { landscapeDir: ImmerseUITransConfig.ToLeft; limitMaxWidth: true; PlayersPanel {
//   anchors.fill: parent } }
class ImmerseUITransConfig : public MovablePanel {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(Side landscapeDir MEMBER landscapeDir)
  Q_PROPERTY(Side portraitDir MEMBER portraitDir)
  Q_PROPERTY(bool allowCoverBoard MEMBER allowCoverBoard)
  Q_PROPERTY(QQuickItem* getSizeRect MEMBER getSizeRect)
  Q_PROPERTY(int changeParentIndex MEMBER changeParentIndex)
  Q_PROPERTY(bool limitMaxWidth MEMBER limitMaxWidth)
  Q_PROPERTY(bool limitMaxHeight MEMBER limitMaxHeight)
  Q_PROPERTY(bool customPos MEMBER customPos)
  Q_PROPERTY(double xSpace MEMBER xSpace)
  Q_PROPERTY(double ySpace MEMBER ySpace)

 public:
  enum Side {
    ToLeft = static_cast<int>(PosMatchDir::ToLeft),
    ToRight = static_cast<int>(PosMatchDir::ToRight),
    ToTop = static_cast<int>(PosMatchDir::ToTop),
    ToBottom = static_cast<int>(PosMatchDir::ToBottom),
  };
  Q_ENUM(Side)
  using MovablePanel::MovablePanel;

  Side landscapeDir = ToRight, portraitDir = ToBottom;
  bool allowCoverBoard = false;      // reserves no room beside the board
  QPointer<QQuickItem> getSizeRect;  // its size counts in place of the panel's own
  int changeParentIndex = -1;
  bool limitMaxWidth = false, limitMaxHeight = false, customPos = false;
  double xSpace = 0, ySpace = 0;

  double Width() const { return getSizeRect ? getSizeRect->width() : width(); }
  double Height() const { return getSizeRect ? getSizeRect->height() : height(); }

  void EnterImmerseMode(QQuickItem* strip, const ImmerseLayout::Strip& region, const ImmerseLayout& layout,
                        const QSizeF& screen);
  void ExitImmerseMode() { MoveBack(); }
};
