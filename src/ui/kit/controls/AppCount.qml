import QtQuick
import Client.Kit

// The number of a CountModifier between its buttons.
Row {
  id: root
  required property CountModifier part
  spacing: Theme.step
  AppButton { part: root.part.btnMinus; icon: "minus"; hint: "减少" }
  AppText {
    width: Math.max(56, implicitWidth)
    height: parent.height
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
    part: root.part.textCurValue
    font.pixelSize: Theme.nameSize
  }
  AppButton { part: root.part.btnPlus; icon: "plus"; hint: "增加" }
}
