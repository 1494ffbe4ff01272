/*
 * Moves the panel into a strip beside the board: its present place on the screen goes to
 * ImmersePlacing, whose centre and scale go on to MoveTo.
 */
#include "game_view/frame/immerse_ui_trans_config.h"

void ImmerseUITransConfig::EnterImmerseMode(QQuickItem* strip, const ImmerseLayout::Strip& region,
                                            const ImmerseLayout& layout, const QSizeF& screen) {
  const ImmersePlacing placing = {.limitMaxWidth = limitMaxWidth,
                                  .limitMaxHeight = limitMaxHeight,
                                  .customPos = customPos,
                                  .xSpace = xSpace,
                                  .ySpace = ySpace};
  // Without an ancestor of the screen's size, the topmost one serves.
  QQuickItem* root = this;
  while (root->parentItem() && root->size() != screen) root = root->parentItem();
  const QPointF from =
      mapToItem(root, QPointF(width() / 2, height() / 2)) - QPointF(screen.width(), screen.height()) / 2;
  const auto place = placing.In(layout, region, screen, size(), from);
  // The size stays unscaled, because an item scales about its centre by default and so keeps
  // place.centre.
  MoveTo(strip, {place.centre - QPointF(width(), height()) / 2, size()}, place.scale, changeParentIndex);
}
