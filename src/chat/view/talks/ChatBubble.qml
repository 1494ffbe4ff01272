import QtQuick
import Client.Kit
import Client.Chat

// A head and a bubble, the own ones at the right; its row is one of chat_bubbles.h. A row with `media` shows
// `mediaItem` in place of the text, and one with `failed` has not been sent.
Item {
  id: root
  required property var row
  required property int index
  property ChatList list: ListView.view as ChatList
  property real widest: Theme.phone ? 360 : 480
  property Component mediaItem: null
  readonly property real inset: head.width + Theme.step * 2
  readonly property real room: Math.min(widest, width - 2 * inset)
  function side(item: Item, margin: real): real { return row.own ? width - margin - item.width : margin }
  width: list.rowWidth
  height: bubble.y + bubble.height + Theme.step * 2

  ChatSender {
    id: head
    list: root.list
    rowIndex: root.index
    x: root.side(head, 0)
    y: Theme.step * 2
    width: Theme.controlHeight
    height: width
    label: root.row.title
    AppHead { part: root.row.head; size: parent.width }
    Rectangle {
      visible: root.row.gender >= 0
      anchors { right: parent.right; bottom: parent.bottom; margins: -2 }
      width: 16
      height: 16
      radius: 8
      color: Theme.panel
      AppIcon {
        anchors.centerIn: parent
        size: 13
        name: root.row.gender === 0 ? "male" : "female"
        color: root.row.gender === 0 ? Theme.goodText : Theme.warningText
      }
    }
  }
  Row {
    id: about
    x: root.side(about, root.inset)
    y: Theme.step
    height: 20
    spacing: Theme.step * 1.5
    ChatSender {
      list: root.list
      rowIndex: root.index
      visible: root.row.title !== ""
      label: root.row.title
      width: Math.min(name.implicitWidth, root.room - 90)
      height: parent.height
      AppText { id: name; text: root.row.title; width: parent.width; font.pixelSize: Theme.secondarySize }
    }
    AppText { text: root.row.note; ink: Theme.softInk; font.pixelSize: Theme.noteSize; y: 1 }
    AppText { visible: !!root.row.failed; text: "发送失败"; color: Theme.warningText; font.pixelSize: Theme.noteSize; y: 1 }
    Repeater {
      model: root.row.badges
      AppImage { required property string modelData; fallback: modelData; width: 18; height: 18 }
    }
  }
  Rectangle {
    id: bubble
    x: root.side(bubble, root.inset)
    y: about.y + about.height + 2
    width: (media.active ? media.width : Math.min(words.contentWidth, words.width)) + 2 * Theme.gap
    height: (media.active ? media.height : words.height) + Theme.step * 4
    radius: Theme.radius
    color: root.row.own ? Theme.pressed : Theme.raised
    border.color: Theme.line
    AppText {
      id: words
      x: Theme.gap
      y: Theme.step * 2
      width: root.room - 2 * Theme.gap
      visible: !media.active
      rich: true
      text: root.row.text
      horizontalAlignment: Text.AlignLeft
      wrapMode: Text.Wrap
      elide: Text.ElideNone
    }
    Loader { id: media; active: root.row.media; sourceComponent: root.mediaItem; x: Theme.gap; y: Theme.step * 2 }
  }
}
