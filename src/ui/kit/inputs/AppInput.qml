import QtQuick
import Client.Kit

// A field for one line; the enter key submits it.
AppField {
  id: root
  property bool password: !!part && part.password
  property alias text: field.text
  property alias inputMethodHints: field.inputMethodHints
  editor: field

  TextInput {
    id: field
    anchors.fill: parent
    focus: true
    activeFocusOnTab: true
    readOnly: !!root.part && root.part.readOnly
    echoMode: root.password ? TextInput.Password : TextInput.Normal
    passwordCharacter: "•"
    maximumLength: root.limit > 0 ? root.limit : 32767
    verticalAlignment: TextInput.AlignVCenter
    selectByMouse: true
    color: root.enabled ? Theme.ink : Theme.softInk
    selectionColor: Theme.accent
    selectedTextColor: Theme.onFill
    font.family: Theme.font
    font.pixelSize: Theme.textSize
    onTextEdited: root.take()
    onAccepted: root.submit()
  }
}
