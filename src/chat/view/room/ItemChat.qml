import QtQuick
import Client.Kit
import Client.Chat

// One row of ChatItem. The name is the beginning of the text, so that the words go on below it.
Item {
  id: root
  required property var row
  required property int index
  readonly property ChatList list: ListView.view as ChatList
  readonly property real pad: Theme.phone ? 6 : 3
  width: list.rowWidth
  height: words.height + (trend.active ? trend.height : 0) + 2 * pad

  Loader {
    id: before
    y: root.pad + 1
    active: root.row.mark !== "" || root.row.vip !== ""
    sourceComponent: root.row.mark !== "" ? mark : vip
    Component { id: mark; ChatMark { text: root.row.mark; tone: root.row.tone } }
    Component { id: vip; AppImage { fallback: root.row.vip; width: 18; height: 18 } }
  }
  AppText {
    id: words
    x: before.active ? before.width + Theme.step * 1.5 : 0
    y: root.pad
    width: parent.width - x
    rich: true
    text: (root.row.name !== "" ? "<color=" + root.row.nameColor + ">" + root.row.name + "</color>" : "") + root.row.text
    ink: Theme.color(root.row.color, Theme.ink)
    font.underline: root.row.linked
    horizontalAlignment: Text.AlignLeft
    wrapMode: Text.Wrap
    elide: Text.ElideNone
    TapHandler { enabled: root.row.linked; onTapped: root.list.rows.Press(root.index, "link") }
    HoverHandler { enabled: root.row.linked; cursorShape: Qt.PointingHandCursor }
  }
  TextMetrics { id: name; font: words.font; text: root.row.name }
  ChatSender {
    list: root.list
    rowIndex: root.index
    visible: root.row.name !== ""
    label: root.row.name
    width: Math.min(words.x + name.advanceWidth, root.width)
    height: Math.min(root.height, 22 + 2 * root.pad)
  }
  Loader {
    id: trend
    active: root.row.trend !== ""
    anchors.top: words.bottom
    sourceComponent: AppButton {
      text: root.row.trend
      implicitHeight: Theme.phone ? Theme.touchSize : 28
      fontSize: Theme.secondarySize
      onClicked: root.list.rows.Press(root.index, "trend")
    }
  }
}
