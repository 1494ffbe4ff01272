import QtQuick
import QtQuick.Templates as T
import Client.Kit

// The rows of a UIRows (or a plain `model`). Only those in sight exist. The delegate gets `row` and `index`.
ListView {
  id: root
  property UIRows part: null
  readonly property UILoopViewPlus loop: part as UILoopViewPlus
  property string emptyText: ""
  property bool pullable: false  // pulling it down at its top asks for fresh rows
  readonly property real rowWidth: width - (bar.visible && !Theme.phone ? bar.width : 0)
  property bool atEnd: true      // the end was in sight before the last change
  visible: !part || part.visible
  model: part
  clip: true
  reuseItems: true
  spacing: 0
  cacheBuffer: 0
  boundsBehavior: pullable || tooShort ? Flickable.DragOverBounds : Flickable.StopAtBounds
  pixelAligned: true
  activeFocusOnTab: count > 0
  highlightMoveDuration: Theme.quick
  currentIndex: -1
  keyNavigationEnabled: true
  T.ScrollBar.vertical: AppScrollBar { id: bar; visible: root.orientation === ListView.Vertical && size < 1 }
  T.ScrollBar.horizontal: AppScrollBar { visible: root.orientation === ListView.Horizontal && size < 1 }
  Accessible.role: Accessible.List

  readonly property AppPressable currentRow: currentItem as AppPressable
  Keys.onReturnPressed: if (currentRow) currentRow.click()
  onActiveFocusChanged: if (activeFocus && currentIndex < 0) currentIndex = 0
  onContentYChanged: {
    if (moving || flicking) atEnd = atYEnd
    if (part && atYEnd && count > 0 && contentHeight > height) part.ReachEnd()
  }
  onDragEnded: {
    if (!part) return
    if (pullable && verticalOvershoot < -50) part.PullDown()
    if (tooShort && verticalOvershoot > 50) part.ReachEnd()
  }
  onCountChanged: if (part && part.followEnd && atEnd) toEnd.restart()

  // Too short to be scrolled, it asks for more when a person tries to.
  readonly property bool tooShort: !!loop && loop.loadsMore && count > 0 && contentHeight <= height
  WheelHandler {
    enabled: root.tooShort
    blocking: false
    onWheel: wheel => { if (wheel.angleDelta.y < 0) root.part.ReachEnd() }
  }

  Timer { id: toEnd; interval: 0; onTriggered: root.positionViewAtEnd() }
  Connections {
    target: root.part
    function onSeenAsked() {
      root.forceLayout()
      const last = root.indexAt(1, root.contentY + root.height - 1)
      root.part.SetSeen(Math.max(0, root.indexAt(1, root.contentY)), last < 0 ? root.count - 1 : last)
    }
    function onScrollRequested(index, atTop) {
      if (index < 0) { root.atEnd = true; return toEnd.restart() }
      root.positionViewAtIndex(index, atTop ? ListView.Beginning : ListView.Contain)
    }
  }
  AppEmpty { parent: root; part: root.part; count: root.count; text: root.emptyText }
}
