import QtQuick
import Client.Kit

// A balance: coins, or `diamonds`.
Row {
  id: root
  required property UIText part
  property bool diamonds: false
  property int fontSize: Theme.textSize
  spacing: Theme.step
  AppIcon {
    anchors.verticalCenter: parent.verticalCenter
    name: root.diamonds ? "diamond" : "coin"
    size: root.fontSize + 3
    color: root.diamonds ? Theme.chartBlue : Theme.warningText
  }
  AppText { part: root.part; font.pixelSize: root.fontSize }
}
