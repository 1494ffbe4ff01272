import QtQuick
import Client.Kit
import Client.Ui
import Client.ServiceDesk

// Side by side where there is room; on phones the list, or the open conversation.
UICallGMSceneView {
  id: view
  readonly property bool talking: chat.partner !== ""
  readonly property int margin: Theme.phone ? Theme.step * 2 : Theme.blockGap

  Rectangle { anchors.fill: parent; color: Theme.window }
  PageHeader {
    id: header
    view: view
    title: view.talking ? view.chat.partner : "玩家留言"
    AppButton { visible: view.talking; kind: "quiet"; text: "全部留言"; onClicked: view.chat.CloseChat() }
  }
  AppPanel {
    id: names
    visible: !Theme.phone || !view.talking
    anchors { left: parent.left; top: header.bottom; bottom: parent.bottom; margins: view.margin }
    width: Theme.phone ? parent.width - 2 * view.margin : 260
  }
  AppList {
    part: view.chat.sessions
    visible: names.visible
    anchors { fill: names; margins: Theme.step * 2 }
    emptyText: "还没有玩家留言"
    delegate: AppRow {
      id: session
      required property var row
      required property int index
      width: ListView.view.width
      height: 56
      selected: row.open
      onClicked: view.chat.sessions.Press(index)
      AppHead { id: head; part: session.row.head; size: Theme.controlHeight; anchors.verticalCenter: parent.verticalCenter }
      AppText {
        text: session.row.name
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
  AppPanel {
    id: sheet
    visible: !Theme.phone || view.talking
    anchors { left: Theme.phone ? parent.left : names.right; right: parent.right; top: header.bottom; bottom: parent.bottom
              margins: view.margin }
  }
  AppText { visible: sheet.visible && !view.talking; anchors.centerIn: sheet; text: "从左侧选择一位玩家"; ink: Theme.softInk }
  SupportTalk {
    part: view.chat
    visible: view.talking
    anchors { fill: sheet; margins: Theme.phone ? Theme.step * 2 : Theme.gap }
    emptyText: "还没有消息"
  }
}
