import QtQuick
import QtQuick.Templates as T
import Client.Kit
import Client.Chat

// The rows of a chat. It stays at its end, also when it changes size, until the reader scrolls up.
AppList {
  id: root
  readonly property ChatRows rows: part as ChatRows
  property Item menuArea: parent  // what the chat's QuickMenuPanel fills
  readonly property bool byReader: moving || T.ScrollBar.vertical.pressed

  function press(index: int, what: string, item: Item, x: real, y: real) {
    rows.pointer = item.mapToItem(menuArea, x, y)
    rows.Press(index, what)
  }
  function notePlace() {
    rows.scrolledUp = contentY + height < originY + contentHeight - 40
    if (rows.scrolledUp && contentY <= originY) rows.PullDown()  // for what was said before
  }
  function stayAtEnd() { if (visible && !byReader && !rows.scrolledUp) rows.ToLatest() }
  function scrollBy(distance: real) {
    contentY = Math.max(originY, Math.min(contentY + distance, originY + contentHeight - height))
    notePlace()
  }

  // What was said before comes in above the first row. The last of it is shown then, and below it what was being read.
  property int earlier: 0
  Timer {
    id: toEarlier
    interval: 0
    onTriggered: {
      if (root.dragging) {  // a finger that still pulls would take the list on to the new top
        root.enabled = false
        root.enabled = true
      }
      if (root.rows.scrolledUp) root.positionViewAtIndex(root.earlier - 1, ListView.Beginning)
      root.earlier = 0
    }
  }
  Connections {
    target: root.part
    function onRowsInserted(parent, first, last) {
      if (first > 0 || root.contentY > root.originY) return
      root.earlier += last + 1
      toEarlier.restart()
    }
  }

  keyNavigationEnabled: false
  Keys.onUpPressed: scrollBy(-60)
  Keys.onDownPressed: scrollBy(60)
  onContentYChanged: if (byReader) notePlace()
  onHeightChanged: stayAtEnd()
  onWidthChanged: stayAtEnd()
  onVisibleChanged: stayAtEnd()
}
