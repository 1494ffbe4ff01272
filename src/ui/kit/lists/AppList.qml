import QtQuick
import QtQuick.Templates as T
import Client.Kit

// The rows of a UIRows (or a plain `model`). Only those in sight exist. The delegate gets `row` and `index`.
ListView {
  id: root
  property UIRows part: null
  readonly property UILoopViewPlus loop: part as UILoopViewPlus
  property string emptyText: ""
  property bool pullable: false  // pulling it down at its top asks for fresh rows, as a `maxDrag` action does
  // Clear of the scroll bar, and the same while there is none: rows that changed their width with it would bring it and
  // take it away while they are laid out.
  readonly property real rowWidth: width - (Theme.phone ? 0 : bar.implicitWidth)
  property bool atEnd: true      // the end was in sight before the last change
  visible: !part || part.visible
  model: part
  clip: true
  reuseItems: true
  spacing: 0
  cacheBuffer: 0
  boundsBehavior: ends.elastic ? Flickable.DragOverBounds : Flickable.StopAtBounds
  pixelAligned: true
  activeFocusOnTab: count > 0
  highlightMoveDuration: Theme.quick
  currentIndex: -1
  highlightFollowsCurrentItem: byKey  // the pointer finds its row by itself
  keyNavigationEnabled: true
  T.ScrollBar.vertical: AppScrollBar { id: bar; visible: root.orientation === ListView.Vertical && size < 1 }
  T.ScrollBar.horizontal: AppScrollBar { visible: root.orientation === ListView.Horizontal && size < 1 }
  Accessible.role: Accessible.List

  readonly property AppPressable currentRow: currentItem as AppPressable
  Keys.onReturnPressed: if (currentRow) currentRow.click()
  Keys.onEnterPressed: if (currentRow) currentRow.click()
  readonly property bool byKey: activeFocus && KitService.byKey && keyNavigationEnabled
  onByKeyChanged: if (byKey) ends.beginKeys(root)
  onContentYChanged: if (moving || flicking) atEnd = atYEnd
  onCountChanged: if (part && part.followEnd && atEnd) toEnd.restart()

  // Behind a row that is much taller than the others the view takes the last rows for all there is, and leaves out those
  // above them. A step back makes it look again.
  function showEnd() {
    if (count === 0) return
    positionViewAtEnd()
    contentY -= 1
    positionViewAtEnd()
  }
  Timer { id: toEnd; interval: 0; onTriggered: root.showEnd() }
  Connections {
    target: root.part
    function onSeenAsked() {
      root.forceLayout()
      const last = root.indexAt(1, root.contentY + root.height - 1)
      root.part.SetSeen(Math.max(0, root.indexAt(1, root.contentY)), last < 0 ? root.count - 1 : last)
    }
    function onScrollRequested(index, atTop, seconds) {
      if (index < 0) { root.atEnd = true; return toEnd.restart() }
      ends.glide(() => root.positionViewAtIndex(index, atTop ? ListView.Beginning : ListView.Contain), seconds)
      root.atEnd = root.atYEnd
    }
  }
  AppListEnds { id: ends; list: root; part: root.part; count: root.count; emptyText: root.emptyText; pullable: root.pullable }
}
