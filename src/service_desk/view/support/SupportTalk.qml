import QtQuick
import Client.Chat
import Client.Kit
import Client.Ui
import Client.ServiceDesk

// One conversation of the support chat. What is put inside stands left of the input.
Item {
  id: root
  required property SupportChatPanel part
  property alias emptyText: messages.emptyText
  default property alias tools: toolRow.data

  AppButton {
    id: earlier
    part: root.part.btnEarlier
    anchors.horizontalCenter: parent.horizontalCenter
    kind: "quiet"
    text: "更早的消息"
    fontSize: Theme.secondarySize
  }
  ChatList {
    id: messages
    part: root.part.mLoopListView
    anchors { fill: parent; topMargin: earlier.visible ? earlier.height : 0; bottomMargin: bar.height + Theme.step * 2 }
    delegate: ChatBubble {
      id: bubble
      onHeightChanged: if (row.media) grown.restart()
      mediaItem: MediaScreen { player: bubble.row.player ?? null; room: Qt.size(bubble.room - 2 * Theme.gap, 300) }
    }
  }
  // A bubble grows when its file has come.
  Timer { id: grown; interval: 0; onTriggered: { messages.forceLayout(); messages.stayAtEnd() } }
  Row { id: toolRow; anchors { left: parent.left; bottom: parent.bottom } }
  ChatInputBar {
    id: bar
    part: root.part
    anchors { left: toolRow.right; right: parent.right; bottom: parent.bottom }
    room: messages.height
  }
  QuickMenuPanel { part: root.part.QMenu }
}
