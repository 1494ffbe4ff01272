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

  keyNavigationEnabled: false
  Keys.onUpPressed: scrollBy(-60)
  Keys.onDownPressed: scrollBy(60)
  onContentYChanged: if (byReader) notePlace()
  onHeightChanged: stayAtEnd()
  onWidthChanged: stayAtEnd()
  onVisibleChanged: stayAtEnd()
}
