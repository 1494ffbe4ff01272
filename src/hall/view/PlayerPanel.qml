import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Hall

// Who is signed in, with the record and the purse; upright where there is height for it.
AppPanel {
  id: panel
  required property UIMainPageBase view
  readonly property bool tall: height > 380
  padding: Theme.blockGap

  component Figure: Column {
    id: figure
    property UIText part
    property string name: ""
    visible: part.visible
    spacing: 2
    Layout.fillWidth: true
    Layout.preferredWidth: 1  // all alike
    AppText {
      anchors.horizontalCenter: parent.horizontalCenter
      part: figure.part
      font.pixelSize: Theme.titleSize
    }
    AppText {
      anchors.horizontalCenter: parent.horizontalCenter
      text: figure.name
      ink: Theme.softInk
      font.pixelSize: Theme.noteSize
    }
  }
  Item {
    anchors.fill: parent
    AppPressable {
      id: person
      part: panel.view.btnPlayerHead
      hint: qsTr("我的资料")
      width: parent.width
      height: panel.tall ? head.height + names.height + Theme.gap : head.height
      y: panel.tall ? Math.max(0, (parent.height - height - facts.height) / 2) : 0
      focusMargin: -8

      AppHead {
        id: head
        part: panel.view.imgPlayerHead
        name: panel.view.textPlayerName.text
        size: panel.tall ? 112 : 60
        x: panel.tall ? (parent.width - width) / 2 : 0
        Rectangle {
          width: 24
          height: 24
          radius: 12
          color: Theme.panel
          border.color: Theme.line
          anchors { right: parent.right; bottom: parent.bottom }
          AppImage { part: panel.view.imgPlatform; anchors { fill: parent; margins: 5 } }
        }
      }
      Column {
        id: names
        readonly property int room: panel.tall ? parent.width : parent.width - head.width - Theme.gap
        x: panel.tall ? (parent.width - width) / 2 : head.width + Theme.gap
        y: panel.tall ? head.height + Theme.gap : (parent.height - height) / 2
        spacing: Theme.step
        AppText {
          anchors.horizontalCenter: panel.tall ? parent.horizontalCenter : undefined
          width: Math.min(implicitWidth, names.room)
          part: panel.view.textPlayerName
          font.pixelSize: panel.tall ? Theme.titleSize : Theme.nameSize
          font.bold: true
        }
        AppText {
          anchors.horizontalCenter: panel.tall ? parent.horizontalCenter : undefined
          part: panel.view.textPlayerGrade
          ink: Theme.softInk
        }
      }
    }
    Column {
      id: facts
      width: parent.width
      anchors.bottom: parent.bottom
      spacing: Theme.gap
      AppLine { width: parent.width }
      RowLayout {
        width: parent.width
        Figure { part: panel.view.textWon; name: qsTr("胜") }
        Figure { part: panel.view.textLost; name: qsTr("负") }
        Figure { part: panel.view.textDrawn; name: qsTr("和") }
      }
      Row {
        visible: panel.tall && panel.view.recent !== ""
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 3
        Repeater {
          model: panel.view.recent.slice(-12).split("")
          Rectangle {
            required property string modelData
            width: 14
            height: 14
            radius: 7
            color: modelData === "+" ? Theme.good : "transparent"
            border.color: modelData === "+" ? Theme.good : Theme.softInk
          }
        }
      }
      AppLine { width: parent.width }
      RowLayout {
        width: parent.width
        Figure { part: panel.view.textGold; name: qsTr("金币") }
        Figure { part: panel.view.textDiamond; name: qsTr("钻石") }
      }
    }
  }
}
