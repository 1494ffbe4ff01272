import QtQuick
import Client.Kit
import Client.Ui
import Client.Chat

Item {
  id: root
  required property LobbyChatPanel part
  visible: part.shown

  ChatBanner { id: banner; part: root.part.topMsg; width: parent.width }
  ChatList {
    id: lines
    part: root.part.mLoopListView
    anchors { fill: parent; topMargin: banner.height + Theme.step; bottomMargin: bar.height + Theme.step * 2 }
    emptyText: "大厅里还没有人说话，打个招呼吧"
    // A row is used again for either kind of line, so each keeps the last row of its own kind.
    delegate: Item {
      id: line
      required property var row
      required property int index
      readonly property bool isNotice: row.mark !== undefined
      property var said: null
      property var notice: null
      function take() { if (row.mark !== undefined) notice = row; else said = row }
      onRowChanged: take()
      Component.onCompleted: take()
      width: lines.rowWidth
      height: isNotice ? told.height : bubble.height

      Loader {
        id: bubble
        active: !!line.said
        visible: !line.isNotice
        sourceComponent: ChatBubble { row: line.said; index: line.index; list: lines }
      }
      Loader {
        id: told
        active: !!line.notice
        visible: line.isNotice
        sourceComponent: AppPressable {
          width: line.width
          height: words.height + Theme.step * 4
          focusable: false
          sound: line.notice.linked
          onClicked: lines.rows.Press(line.index, "link")
          ChatMark { id: mark; y: words.y + 1; text: line.notice.mark; tone: line.notice.tone }
          AppText {
            id: words
            x: mark.width + Theme.step * 2
            y: Theme.step * 2
            width: parent.width - x
            rich: true
            text: line.notice.text
            ink: Theme.color(line.notice.color, Theme.ink)
            font.underline: line.notice.linked
            horizontalAlignment: Text.AlignLeft
            wrapMode: Text.Wrap
          }
        }
      }
    }
  }
  AppButton {
    part: root.part.ButtonUnRead
    icon: "down"
    selected: true
    anchors { horizontalCenter: parent.horizontalCenter; bottom: lines.bottom }
  }
  ChatInputBar {
    id: bar
    part: root.part
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    room: lines.height
  }
  QuickMenuPanel { part: root.part.QMenu }
}
