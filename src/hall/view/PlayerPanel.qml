import QtQuick
import Client.Kit
import Client.Hall

// Who is signed in, with the record and the purse. A `roomy` one also shows how the last games ended.
AppPanel {
  id: panel
  required property UIMainPageBase view
  property bool roomy: false
  padding: roomy ? Theme.blockGap : 16

  component Figure: Column {
    id: figure
    property UIText part
    property string name: ""
    AppText { width: parent.width; part: figure.part; font.pixelSize: panel.roomy ? Theme.titleSize : Theme.nameSize }
    AppText { text: figure.name; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
  }
  contentItem: Column {
    spacing: panel.roomy ? 16 : Theme.step * 2
    AppPressable {
      part: panel.view.btnPlayerHead
      hint: "我的资料"
      width: parent.width
      height: head.height
      focusMargin: -6
      AppHead {
        id: head
        part: panel.view.imgPlayerHead
        name: panel.view.textPlayerName.text
        size: panel.roomy ? 68 : 52
        Rectangle {
          anchors { right: parent.right; bottom: parent.bottom; margins: -2 }
          width: 20
          height: 20
          radius: 6
          color: Theme.panel
          AppImage { part: panel.view.imgPlatform; anchors { fill: parent; margins: 2 } }
        }
      }
      Column {
        anchors { left: head.right; leftMargin: Theme.gap; right: parent.right; verticalCenter: parent.verticalCenter }
        AppText {
          width: parent.width
          part: panel.view.textPlayerName
          font { pixelSize: panel.roomy ? Theme.titleSize : Theme.nameSize; bold: true }
        }
        PlayerRecord { width: parent.width; view: panel.view }
        Row {
          visible: panel.roomy && panel.view.recent !== ""
          topPadding: Theme.step * 2
          spacing: Theme.step
          Repeater {
            model: panel.view.recent.slice(-10).split("")
            Rectangle {
              required property string modelData
              width: 8
              height: 8
              radius: 4
              color: modelData === "+" ? Theme.goodText : "transparent"
              border.color: modelData === "+" ? Theme.goodText : Theme.softInk
            }
          }
        }
      }
    }
    AppLine { width: parent.width }
    Row {
      Figure { width: panel.availableWidth * 0.6; part: panel.view.textGold; name: "金币" }
      Figure { width: panel.availableWidth * 0.4; part: panel.view.textDiamond; name: "钻石" }
    }
  }
}
