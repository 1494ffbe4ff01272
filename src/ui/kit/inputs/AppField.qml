import QtQuick
import Client.Kit

// What AppInput and AppTextArea share: the frame, the hint, and keeping the part and the editor in step.
FocusScope {
  id: root
  property UIInput part: null
  property var editor
  property string placeholder: ""
  property string icon: ""
  property int characterLimit: 0
  readonly property int limit: part && part.characterLimit > 0 ? part.characterLimit : characterLimit
  readonly property string hintText: part && part.placeholder !== "" ? part.placeholder : placeholder
  property bool several: false  // lines
  property real tail: 0         // what something else takes of its right end, such as a counter
  signal submitted(string text)
  signal edited(string text)
  default property alias content: inside.data

  visible: !part || part.visible
  enabled: !part || part.interactable
  implicitWidth: 220
  implicitHeight: Theme.controlHeight
  Accessible.role: Accessible.EditableText
  Accessible.name: hintText

  function take() {  // what was typed
    if (part) {
      part.Type(typed())
      if (part.text !== typed()) give()
    }
    edited(typed())
  }
  // A line break that was pasted stays in the editor, which draws it as a space and can take the paste back.
  function typed() {
    if (several) return editor.text
    return editor.text.replace(/^[\r\n\u2028\u2029]+|[\r\n\u2028\u2029]+$/g, "").replace(/[\r\n\u2028\u2029]+/g, " ")
  }
  function give() {  // what code set; the cursor stays at the end, or keeps its place where the text allows it
    const place = editor.cursorPosition < editor.length ? editor.cursorPosition : Infinity
    editor.text = part.text
    editor.cursorPosition = Math.min(place, editor.length)
  }
  function submit() {
    submitted(typed())
    if (part) part.Submit()
  }

  Component.onCompleted: if (part && part.text !== "") give()
  Connections {
    target: root.part
    function onTextChanged() { if (root.typed() !== root.part.text) root.give() }
    function onFocusRequested() { root.editor.forceActiveFocus() }
  }
  Connections {
    target: root.editor
    function onActiveFocusChanged() {
      if (!root.part) return
      root.part.focused = root.editor.activeFocus
      if (!root.editor.activeFocus) root.part.EndEdit()
    }
  }

  Rectangle {
    anchors.fill: parent
    radius: Theme.radius
    opacity: root.enabled ? 1 : 0.6
    color: area.containsMouse && !root.activeFocus ? Theme.hovered : Theme.raised
    border.width: root.activeFocus ? 2 : 1
    border.color: root.activeFocus ? Theme.accentText : Theme.line
  }
  MouseArea {
    id: area
    anchors.fill: parent
    hoverEnabled: true
    cursorShape: Qt.IBeamCursor
    onPressed: root.editor.forceActiveFocus(Qt.MouseFocusReason)
  }
  AppIcon {
    id: picture
    visible: root.icon !== ""
    name: root.icon
    size: 18
    color: Theme.softInk
    x: Theme.gap
    y: (Theme.controlHeight - height) / 2
  }
  Item {
    id: inside
    anchors {
      fill: parent
      leftMargin: picture.visible ? picture.x + picture.width + Theme.step * 2 : Theme.gap
      rightMargin: Theme.gap + root.tail
      topMargin: root.several ? Theme.step * 2 : 0
      bottomMargin: root.several ? Theme.step * 2 : 0
    }
    clip: true
    AppText {
      width: parent.width
      height: root.several ? implicitHeight : parent.height
      verticalAlignment: Text.AlignVCenter
      visible: !!root.editor && root.editor.length === 0 && root.editor.preeditText === ""
      text: root.hintText
      color: Theme.softInk
    }
  }
}
