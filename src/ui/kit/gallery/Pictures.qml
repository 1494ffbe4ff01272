import QtQuick
import Client.Kit

// All icons and heads, and a popup over them.
Rectangle {
  id: root
  required property QtObject view
  color: Theme.window
  AppGrid {
    anchors { fill: parent; margins: 12; bottomMargin: 370 }
    part: root.view.icons
    minCellWidth: 84
    cellHeight: 52
    delegate: Item {
      required property var row
      width: GridView.view.cellWidth
      height: 52
      AppIcon { name: row.name; size: 24; anchors.horizontalCenter: parent.horizontalCenter }
      AppText { y: 28; text: row.name; font.pixelSize: 11; anchors.horizontalCenter: parent.horizontalCenter; ink: Theme.softInk }
    }
  }
  AppGrid {
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 12 }
    height: 350
    part: root.view.heads
    minCellWidth: 46
    cellHeight: 50
    delegate: AppHead { required property var row; source: row.name; size: 44 }
  }
  AppPopupFrame {
    objectName: "popup"
    visible: false
    title: "认输"
    AppText { width: parent.width; text: "确定要认输吗？这一局将计入战绩。"; wrapMode: Text.Wrap }
    buttons: [ AppButton { text: "取消" }, AppButton { text: "认输"; kind: "main" } ]
  }
}
