import QtQuick
import Client.Kit
import Client.Ui
import Client.Chat

// The chat of a room, as a page of a game or live screen: ChatPage { part: view._GamingChat; anchors.fill: parent }
Item {
  id: root
  required property PageGamingChat part
  property real unfolded: part.parentInput.visible ? 1 : 0
  visible: part.shown
  onVisibleChanged: part.inSight = visible
  Component.onCompleted: part.inSight = visible
  Behavior on unfolded { enabled: root.visible; NumberAnimation { duration: Theme.slow } }

  ChatBanner { id: banner; part: root.part.topMsg; width: parent.width }
  ChatList {
    id: list
    part: root.part.mLoopListView
    anchors { fill: parent; topMargin: banner.height + Theme.step
              bottomMargin: root.unfolded * (bar.height + Theme.step * 2) }
    emptyText: "还没有新消息"  // who comes late doesn't get what was said before
    footer: Item { height: fold.visible && fold.folded ? fold.height : 0 }  // the last line isn't below the button
    delegate: ItemChat {}
  }
  ChatInputBar {
    id: bar
    part: root.part
    anchors { left: parent.left; right: fold.visible ? fold.left : parent.right; bottom: parent.bottom }
    room: Math.max(200, root.height - height)  // in a low page they reach over what is above it
    opacity: root.unfolded
    enabled: root.part.parentInput.visible
    visible: enabled || opacity > 0
  }
  AppButton {
    id: fold
    readonly property bool folded: root.part.togManage.isOn
    anchors { right: parent.right; bottom: parent.bottom; rightMargin: folded ? Theme.gap : 0 }
    part: root.part.togManage
    kind: folded ? "" : "quiet"
    icon: folded ? "edit" : "down"
    text: folded ? "发言" : ""
    hint: folded ? "" : "收起"
    onClicked: root.part.togManage.Press()
  }
  QuickMenuPanel { part: root.part.QMenu }
}
