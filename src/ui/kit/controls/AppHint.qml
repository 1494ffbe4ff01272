import QtQuick
import QtQuick.Templates as T
import Client.Kit

// A short explanation beside what the pointer rests on.
T.ToolTip {
  id: root
  property Item target
  parent: target
  x: target ? (target.width - implicitWidth) / 2 : 0
  y: target ? target.height + Theme.step : 0
  margins: Theme.step * 2
  padding: Theme.step * 2
  delay: 500
  visible: true
  implicitWidth: contentItem.implicitWidth + leftPadding + rightPadding
  implicitHeight: contentItem.implicitHeight + topPadding + bottomPadding
  contentItem: AppText {
    text: root.text
    color: Theme.onTip
    font.pixelSize: Theme.noteSize
  }
  background: Rectangle { color: Theme.tip; radius: Theme.step + 2 }
}
