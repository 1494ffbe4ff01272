import QtQuick
import QtQuick.Templates as T
import Client.Kit

// Content higher than its place. Give the content a width of its own, or let it take `width` from here.
Flickable {
  id: root
  property UIScroll part: null
  property bool busy: false
  visible: !part || part.visible
  clip: contentHeight > height + 1 || contentWidth > width + 1  // else the frame of what has the keyboard shows whole
  boundsBehavior: Flickable.StopAtBounds
  contentWidth: width
  contentHeight: contentItem.children.length > 0 ? contentItem.children[0].height : 0
  T.ScrollBar.vertical: AppScrollBar {}

  function place() {  // where the part says
    if (busy || !part) return
    busy = true
    contentX = part.horizontal * Math.max(0, contentWidth - width)
    contentY = (1 - part.vertical) * Math.max(0, contentHeight - height)
    busy = false
  }
  function report() {
    if (busy || !part) return
    busy = true
    part.horizontal = contentWidth > width ? contentX / (contentWidth - width) : 0
    part.vertical = contentHeight > height ? 1 - contentY / (contentHeight - height) : 1
    busy = false
  }
  onContentXChanged: report()
  onContentYChanged: report()
  Connections {
    target: root.part
    function onVerticalChanged() { root.place() }
    function onHorizontalChanged() { root.place() }
  }
}
