import QtQuick
import QtQuick.Templates as T
import Client.Kit

// A field for several lines; the enter key starts a new one, with control it submits.
AppField {
  id: root
  property alias text: field.text
  property int lines: 4
  property bool busy: false
  several: true
  implicitHeight: lines * 22 + 4 * Theme.step
  editor: field

  Flickable {
    id: view
    anchors.fill: parent
    contentHeight: field.height
    boundsBehavior: Flickable.StopAtBounds
    clip: true
    T.ScrollBar.vertical: AppScrollBar {}

    function keepInSight(place) {
      if (place.y < contentY) contentY = place.y
      else if (place.y + place.height > contentY + height) contentY = place.y + place.height - height
    }
    TextEdit {
      id: field
      width: view.width
      height: Math.max(implicitHeight, view.height)
      focus: true
      activeFocusOnTab: true
      readOnly: !!root.part && root.part.readOnly
      textFormat: TextEdit.PlainText
      wrapMode: TextEdit.Wrap
      selectByMouse: true
      color: root.enabled ? Theme.ink : Theme.softInk
      selectionColor: Theme.accent
      selectedTextColor: Theme.onFill
      font.family: Theme.font
      font.pixelSize: Theme.textSize
      onCursorVisibleChanged: if (cursorVisible && !activeFocus) cursorVisible = false  // an input method's last word comes later
      onCursorRectangleChanged: view.keepInSight(cursorRectangle)
      onTextChanged: {
        if (root.busy || !activeFocus) return
        root.busy = true  // cutting the text comes back here
        if (root.limit > 0 && length > root.limit) remove(root.limit, length)
        root.take()
        root.busy = false
      }
      Keys.onPressed: event => {
        if (event.key === Qt.Key_Tab) {
          event.accepted = true
          nextItemInFocusChain().forceActiveFocus(Qt.TabFocusReason)
        }
        if (!(event.modifiers & Qt.ControlModifier) || event.key !== Qt.Key_Return) return
        event.accepted = true
        root.submit()
      }
    }
  }
}
