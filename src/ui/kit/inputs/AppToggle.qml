import QtQuick
import Client.Kit

// One choice of several, drawn as a small button that stays lit.
AppPressable {
  id: root
  property string text: ""
  property string icon: ""
  property bool isOn: false  // without a part
  readonly property UIToggle toggle: part as UIToggle
  readonly property bool on: toggle ? toggle.isOn : isOn
  readonly property string shownText: part && part.text !== "" ? part.text : text
  label: shownText
  role: Accessible.RadioButton
  Accessible.checked: on
  implicitHeight: Theme.phone ? Theme.touchSize : 36
  implicitWidth: Math.max(56, content.implicitWidth + Theme.step * 6)
  onClicked: if (toggle) toggle.Press(); else isOn = !isOn

  Rectangle {
    anchors.fill: parent
    radius: Theme.radius
    color: root.on ? Theme.panel : root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : Theme.raised
    border.color: root.on ? Theme.accentText : Theme.line
  }
  Row {
    id: content
    anchors.centerIn: parent
    spacing: Theme.step * 2
    opacity: root.enabled ? 1 : 0.6
    AppIcon {
      anchors.verticalCenter: parent.verticalCenter
      visible: name !== ""
      name: root.part && root.part.sprite !== "" ? root.part.sprite : root.icon
      size: 18
      color: words.color
    }
    AppText {
      id: words
      anchors.verticalCenter: parent.verticalCenter
      text: root.shownText
      width: Math.min(implicitWidth, root.width - Theme.step * 2)
      color: root.on ? Theme.accentText : root.enabled ? Theme.ink : Theme.softInk
    }
  }
  AppRedPoint {
    visible: !!root.toggle && root.toggle.redPoint
    anchors { top: parent.top; right: parent.right; margins: -2 }
  }
}
