import QtQuick
import QtQuick.Templates as T
import Client.Kit

// As AppList, in columns of equal width: as many as fit with `minCellWidth`, or `columns`.
GridView {
  id: root
  property UIRows part: null
  readonly property UILoopViewPlus loop: part as UILoopViewPlus
  property int columns: loop ? loop.numPerColOrRow : 0
  property int minCellWidth: 160
  property string emptyText: ""
  readonly property int shownColumns: columns > 0 ? columns : Math.max(1, Math.floor(width / minCellWidth))
  visible: !part || part.visible
  model: part
  clip: true
  reuseItems: true
  cacheBuffer: 0
  boundsBehavior: ends.elastic ? Flickable.DragOverBounds : Flickable.StopAtBounds
  cellWidth: Math.floor(width / shownColumns)
  activeFocusOnTab: count > 0
  currentIndex: -1
  highlightFollowsCurrentItem: byKey  // the pointer finds its row by itself
  keyNavigationEnabled: true
  T.ScrollBar.vertical: AppScrollBar {}
  Accessible.role: Accessible.List

  readonly property AppPressable currentRow: currentItem as AppPressable
  Keys.onReturnPressed: if (currentRow) currentRow.click()
  Keys.onEnterPressed: if (currentRow) currentRow.click()
  readonly property bool byKey: activeFocus && KitService.byKey
  onByKeyChanged: if (byKey) ends.beginKeys(root)

  Connections {
    target: root.part
    function onSeenAsked() {
      root.forceLayout()
      const last = root.indexAt(root.cellWidth * root.shownColumns - 1, root.contentY + root.height - 1)
      root.part.SetSeen(Math.max(0, root.indexAt(1, root.contentY)), last < 0 ? root.count - 1 : last)
    }
    function onScrollRequested(index, atTop, seconds) {
      if (index < 0) return root.positionViewAtEnd()
      ends.glide(() => root.positionViewAtIndex(index, atTop ? GridView.Beginning : GridView.Contain), seconds)
    }
  }
  AppListEnds { id: ends; list: root; part: root.part; count: root.count; emptyText: root.emptyText }
}
