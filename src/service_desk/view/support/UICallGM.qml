import QtQuick
import Client.Kit
import Client.Ui
import Client.ServiceDesk

// The players who wrote, and beside them the open conversation. Phones have no door to it.
UICallGMSceneView {
  id: view
  readonly property bool talking: chat.partner !== ""

  PageSheet {
    view: view
    AppList {
      id: names
      part: view.chat.sessions
      anchors { top: parent.top; bottom: parent.bottom; topMargin: Theme.gap }
      width: count > 0 ? 240 : parent.width
      spacing: 2
      emptyText: "还没有玩家留言"
      delegate: AppRow {
        id: session
        required property var row
        required property int index
        implicitHeight: 56
        label: row.name
        selected: row.open
        onClicked: view.chat.sessions.Press(index)
        AppHead { id: head; part: session.row.head; size: Theme.controlHeight; anchors.verticalCenter: parent.verticalCenter }
        AppText {
          text: session.label
          font.bold: true
          anchors { left: head.right; right: badge.left; margins: Theme.gap; verticalCenter: parent.verticalCenter }
        }
        AppRedPoint {
          id: badge
          count: session.row.unread
          visible: count > 0
          anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        }
      }
    }
    Item {
      visible: names.count > 0
      anchors { fill: parent; leftMargin: names.width + Theme.gap; topMargin: Theme.gap }
      AppLine { height: parent.height }
      AppText { visible: !view.talking; anchors.centerIn: parent; text: "从左侧选择一位玩家"; ink: Theme.softInk }
      SupportTalk {
        part: view.chat
        visible: view.talking
        anchors { fill: parent; leftMargin: Theme.blockGap }
        emptyText: "还没有消息"
      }
    }
  }
}
