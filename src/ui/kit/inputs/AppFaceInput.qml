import QtQuick
import Client.Kit

// A field for one line with faces in it; the enter key submits it, unless it ends an input method's composition.
AppField {
  id: root
  readonly property UIFaceInput faces: part as UIFaceInput
  readonly property var method: Qt.inputMethod
  editor: field

  function give() {}  // the part writes into the editor itself
  function enter() {
    if (field.inputMethodComposing) method.commit()
    else submit()
  }

  Component.onCompleted: faces.Attach(field.textDocument)
  Connections {
    target: root.faces
    function onCursorPlaced(position) { field.cursorPosition = Math.min(position, field.length) }
    function onUnfocusRequested() { root.focus = false }
  }
  TextEdit {
    id: field
    width: Math.max(implicitWidth, parent.width)
    height: parent.height
    focus: true
    activeFocusOnTab: true
    textFormat: TextEdit.PlainText
    horizontalAlignment: TextEdit.AlignLeft
    verticalAlignment: TextEdit.AlignVCenter
    selectByMouse: true
    color: root.enabled ? Theme.ink : Theme.softInk
    selectionColor: Theme.accent
    selectedTextColor: Theme.onFill
    font.family: Theme.font
    font.pixelSize: Theme.textSize
    onCursorVisibleChanged: if (cursorVisible && !activeFocus) cursorVisible = false  // an input method's last word comes later
    onTextChanged: root.faces.TakeEdit(cursorPosition)
    onCursorPositionChanged: root.faces.FollowCursor(cursorPosition)
    // It slides only as far as it takes to keep the cursor in sight, and the end of what is being composed: some
    // input methods leave the cursor before that.
    function keepInSight() {
      const end = preeditText === "" ? cursorRectangle.x
                                     : positionToRectangle(cursorPosition).x + composed.advanceWidth
      x = Math.min(0, parent.width - end - 2, Math.max(-cursorRectangle.x, parent.width - width - 2, x))
    }
    TextMetrics { id: composed; font: field.font; text: field.preeditText }
    onCursorRectangleChanged: keepInSight()
    onPreeditTextChanged: Qt.callLater(keepInSight)  // qmllint disable type

    // The editor itself would copy a face as a character that nobody can read.
    Keys.onPressed: event => {
      const cuts = event.matches(StandardKey.Cut)
      if (selectionStart === selectionEnd || !cuts && !event.matches(StandardKey.Copy)) return
      root.faces.Copy(selectionStart, selectionEnd)
      if (cuts) remove(selectionStart, selectionEnd)
      event.accepted = true
    }
    Keys.onReturnPressed: root.enter()
    Keys.onEnterPressed: root.enter()
    Keys.onTabPressed: nextItemInFocusChain().forceActiveFocus(Qt.TabFocusReason)
  }
}
