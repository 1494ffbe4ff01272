import QtQuick
import Client.Kit
import Client.Ui
import Client.Chat

// The conversation with one partner.
Item {
  id: root
  required property PrivateUserChatPanel part

  Item {
    id: title  // on phones the page's header names him
    visible: !Theme.phone
    width: parent.width
    height: visible ? Theme.controlHeight : 0
    AppText { part: root.part.textTitle; width: parent.width; y: Theme.step; font.pixelSize: Theme.nameSize; font.bold: true
              horizontalAlignment: Text.AlignLeft }
    AppLine { width: parent.width; anchors.bottom: parent.bottom }
  }
  AppButton {
    id: earlier
    part: root.part.btnEarlier
    anchors { top: title.bottom; horizontalCenter: parent.horizontalCenter }
    kind: "quiet"
    text: "更早的消息"
    fontSize: Theme.secondarySize
  }
  ChatList {
    id: messages
    part: root.part.mLoopListView
    anchors {
      fill: parent
      topMargin: title.height + (earlier.visible ? earlier.height : 0)
      bottomMargin: bar.height + Theme.step * 2
    }
    emptyText: "还没有消息，打个招呼吧"
    delegate: ChatBubble {}
  }
  ChatInputBar {
    id: bar
    part: root.part
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    room: messages.height
  }
  QuickMenuPanel { part: root.part.QMenu }
}
