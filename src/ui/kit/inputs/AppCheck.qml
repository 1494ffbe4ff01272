import QtQuick
import Client.Kit

// A choice of its own: a box with a tick; kind "switch" for settings that work at once, "radio" for one of a group.
AppPressable {
  id: root
  property string text: ""
  property string kind: ""
  property bool isOn: false  // without a part
  readonly property UIToggle toggle: part as UIToggle
  readonly property bool on: toggle ? toggle.isOn : isOn
  readonly property bool sliding: kind === "switch"
  readonly property string shownText: part && part.text !== "" ? part.text : text
  label: shownText
  role: kind === "radio" ? Accessible.RadioButton : Accessible.CheckBox
  Accessible.checked: on
  implicitHeight: Theme.touchSize
  implicitWidth: box.width + (shownText === "" ? 0 : words.implicitWidth + Theme.step * 2)
  onClicked: if (toggle) toggle.Press(); else isOn = !isOn

  Rectangle {
    id: box
    anchors.verticalCenter: parent.verticalCenter
    x: root.sliding ? root.width - width : 0
    width: root.sliding ? 42 : 20
    height: root.sliding ? 24 : 20
    radius: root.sliding || root.kind === "radio" ? height / 2 : 5
    opacity: root.enabled ? 1 : 0.5
    color: root.on ? (root.hovered ? Theme.accentHovered : Theme.accent)
                   : root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : Theme.raised
    border.color: root.on ? color : Theme.softInk
    Behavior on color { ColorAnimation { duration: Theme.quick } }
    AppIcon {
      anchors.centerIn: parent
      visible: root.on && root.kind === ""
      name: "check"
      size: 16
      color: Theme.onFill
    }
    Rectangle {
      visible: root.sliding || root.kind === "radio" && root.on
      anchors.verticalCenter: parent.verticalCenter
      x: !root.sliding ? 6 : root.on ? parent.width - width - 4 : 4
      width: root.sliding ? 16 : 8
      height: width
      radius: width / 2
      color: root.on ? Theme.onFill : Theme.softInk
      Behavior on x { enabled: root.sliding; NumberAnimation { duration: Theme.quick } }
    }
  }
  AppText {
    id: words
    anchors.verticalCenter: parent.verticalCenter
    x: root.sliding ? 0 : box.width + Theme.step * 2
    width: Math.min(implicitWidth, root.width - box.width - Theme.step * 2)
    text: root.shownText
    ink: root.enabled ? Theme.ink : Theme.softInk
  }
}
