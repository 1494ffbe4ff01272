import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Chat

// The list of private conversations.
Item {
  id: root
  required property PrivateUserNamePanel part

  AppList {
    id: list
    anchors.fill: parent
    part: root.part.loopView
    spacing: 2
    emptyText: "还没有私聊\n在棋友的个人资料里可以发消息"
    function press(index: int, what: string, item: Item, x: real, y: real) {
      root.part.loopView.pointer = item.mapToItem(root, x, y)
      part.Press(index, what)
    }
    delegate: AppRow {
      id: line
      required property var row
      required property int index
      implicitHeight: 64
      selected: row.current
      label: row.name
      part: UIButton { onLongPressed: list.press(root.part.Meant(line.index), "hold", line, line.width / 4, line.height / 2) }
      prompt: true  // also when it has just come
      onPressedChanged: if (pressed) root.part.Aim(index)
      onClicked: list.part.Press(KitService.byKey ? index : root.part.Meant(index), "open")
      onRightClicked: (x, y) => list.press(root.part.Meant(index), "menu", line, x, y)
      RowLayout {
        anchors.fill: parent
        spacing: Theme.gap
        AppPressable {
          implicitWidth: 44
          implicitHeight: 44
          focusable: false
          label: line.label
          onPressedChanged: if (pressed) root.part.Aim(line.index)
          onClicked: list.part.Press(root.part.Meant(line.index), "name")
          AppHead { part: line.row.head; size: 44 }
        }
        GridLayout {
          columns: 2
          rowSpacing: 2
          Item {
            id: who
            Layout.fillWidth: true
            implicitHeight: 22
            Row {
              spacing: Theme.step * 1.5
              AppText {
                id: name
                text: line.label
                font.bold: true
                width: Math.min(implicitWidth, who.width - grade.width - 6 - 24 * line.row.badges.length)
              }
              AppText { id: grade; text: line.row.grade; ink: Theme.softInk; font.pixelSize: Theme.noteSize; y: 2 }
              Repeater {
                model: line.row.badges
                AppImage { required property string modelData; fallback: modelData; width: 18; height: 18; y: 1 }
              }
            }
          }
          AppText { text: line.row.date; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
          Item {
            Layout.fillWidth: true
            implicitHeight: 24
            clip: true
            AppText {
              anchors.verticalCenter: parent.verticalCenter
              rich: true
              text: line.row.text
              ink: Theme.softInk
              font.pixelSize: Theme.secondarySize
            }
          }
          AppRedPoint { count: line.row.unread; opacity: count > 0 ? 1 : 0; Layout.alignment: Qt.AlignRight }
        }
      }
    }
  }
  QuickMenuPanel { part: root.part.QMenu }
}
