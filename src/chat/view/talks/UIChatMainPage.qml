import QtQuick
import Client.Kit
import Client.Ui
import Client.Chat

// On the desktop one sheet with the tabs on top; on phones the tabs are the header, until a conversation takes the page.
UIChatMainPageView {
  id: view
  readonly property bool talking: phone && view.PrivateChat.shown && view.PrivateChat.talk.shown

  PageSheet {
    view: view
    Item {
      id: head
      width: parent.width
      height: 48
      AppLine { width: parent.width; anchors.bottom: parent.bottom }
      AppButton { part: view.btnReturn; visible: view.phone; kind: "quiet"; icon: "back"; hint: "返回"; y: Theme.step }
      AppTabs {
        id: tabs
        tabs: view.switchPage
        visible: !view.talking
        line: false
        gap: Theme.step * 8
        x: view.phone ? (parent.width - width) / 2 : 0
        height: parent.height
        RedPointMark { part: view.redPointPrivate; x: parent.width; y: Theme.step * 2 }
      }
      AppText {
        part: view.PrivateChat.talk.textTitle
        visible: view.talking
        anchors.centerIn: parent
        width: Math.min(implicitWidth, parent.width - 104)
        font.pixelSize: Theme.nameSize
        font.bold: true
      }
    }
    Item {
      anchors { fill: parent; topMargin: head.height + Theme.step * 2 }
      LobbyChat { part: view.LobbyChat; anchors.fill: parent }
      Item {
        id: both
        readonly property bool beside: !view.phone && view.PrivateChat.names.loopView.count > 0
        anchors.fill: parent
        visible: view.PrivateChat.shown
        PrivateNames {
          id: names
          part: view.PrivateChat.names
          visible: !view.talking
          width: both.beside ? 300 : parent.width
          height: parent.height
        }
        AppLine { visible: both.beside; x: names.width + Theme.gap; height: parent.height }
        PrivateTalk {
          part: view.PrivateChat.talk
          visible: both.beside || view.talking
          anchors { fill: parent; leftMargin: view.phone ? 0 : 300 + Theme.gap + Theme.blockGap }
        }
      }
    }
  }
}
