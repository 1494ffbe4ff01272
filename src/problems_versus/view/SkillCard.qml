import QtQuick
import Client.Kit
import Client.ProblemsVersus

// A skill card to play, with how many of them are left.
AppPressable {
  id: root
  required property int skill
  property bool roomy: false
  implicitHeight: roomy ? 76 : Theme.mainHeight

  Rectangle {
    anchors.fill: parent
    radius: Theme.radius
    color: root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : root.enabled ? Theme.panel : Theme.raised
    border.color: Theme.line
  }
  Column {
    anchors.centerIn: parent
    opacity: root.enabled ? 1 : 0.45
    spacing: root.roomy ? Theme.step : 0
    SkillIcon { anchors.horizontalCenter: parent.horizontalCenter; skill: root.skill; size: root.roomy ? 24 : 18 }
    AppText { text: root.label; font.pixelSize: root.roomy ? Theme.textSize : Theme.noteSize }
  }
  AppText {
    anchors { top: parent.top; right: parent.right; topMargin: Theme.step / 2; rightMargin: Theme.step * 2 }
    text: root.button && root.button.note !== "" ? "×" + root.button.note : ""
    ink: Theme.softInk
    font.pixelSize: Theme.noteSize
  }
}
