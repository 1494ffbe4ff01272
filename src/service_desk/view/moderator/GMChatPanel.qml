import QtQuick
import Client.Chat
import Client.Kit
import Client.ServiceDesk

// Draws a GMChatView. While the reader looks at older lines, the newest stands above the input.
Item {
  id: root
  required property GMChatView part
  visible: part.shown

  ChatList {
    part: root.part.mLoopListView
    anchors { left: parent.left; right: parent.right; top: parent.top; bottom: newest.top }
    emptyText: "还没有人说话"
    delegate: ItemChat {}
  }
  AppText {
    id: newest
    part: root.part._chatText
    anchors { left: parent.left; right: parent.right; bottom: bar.top; bottomMargin: Theme.step }
    opacity: root.part.mLoopListView.scrolledUp ? 1 : 0
    ink: Theme.softInk
  }
  ChatInputBar {
    id: bar
    part: root.part
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    room: root.height - height
  }
}
