import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Chat

UISystemMsgListView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "系统通知"
    implicitWidth: 560
    implicitHeight: 580
    contentMargin: view.phone ? Theme.gap : Theme.blockGap
    buttons: [
      AppButton { part: view.btnDeleteRead; text: "删除已读" },
      AppButton { part: view.btnReadAll; text: "全部已读" }
    ]

    Item {
      anchors.fill: parent
      AppText { id: tip; part: view.textCountTip; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
      AppList {
        anchors { fill: parent; topMargin: tip.height + Theme.step * 2 }
        part: view.itemPool
        emptyText: "没有通知"
        delegate: AppRow {
          id: line
          required property var row
          required property int index
          implicitHeight: 64
          label: row.title
          onClicked: view.itemPool.Press(index)
          RowLayout {
            anchors.fill: parent
            spacing: Theme.gap
            Rectangle {
              implicitWidth: Theme.controlHeight
              implicitHeight: Theme.controlHeight
              radius: Theme.radius
              color: Theme.raised
              border.color: Theme.line
              AppIcon {
                anchors.centerIn: parent
                name: line.row.unread ? "mail" : "check"
                color: line.row.unread ? Theme.ink : Theme.softInk
              }
              AppRedPoint { visible: line.row.unread; anchors { top: parent.top; right: parent.right; margins: -2 } }
            }
            GridLayout {
              columns: 2
              rowSpacing: 2
              AppText { text: line.row.title; font.bold: line.row.unread; Layout.fillWidth: true }
              AppText { text: line.row.time; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
              AppText {
                text: line.row.text
                ink: Theme.softInk
                font.pixelSize: Theme.secondarySize
                Layout.fillWidth: true
                Layout.columnSpan: 2
              }
            }
          }
        }
      }
    }
  }
}
