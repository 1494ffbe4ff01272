import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// Who is in the room: MemberList { part: view._memberList }
ColumnLayout {
  id: root
  required property GamingMemberList part
  readonly property var widths: [0, 48, 40, 40]  // the name takes the rest
  spacing: 0

  component Title: AppPressable {
    id: title
    property int order: 0
    property int align: Text.AlignRight
    readonly property bool chosen: root.part.curSortType === order || root.part.curSortType === order + 4
    Layout.preferredHeight: Theme.phone ? Theme.touchSize : 28
    AppText {
      anchors.fill: parent
      text: title.label + (title.chosen ? root.part.curSortType > 4 ? " ↑" : " ↓" : "")
      color: title.chosen || title.hovered ? Theme.ink : Theme.softInk
      font.pixelSize: Theme.secondarySize
      horizontalAlignment: title.align
      verticalAlignment: Text.AlignVCenter
    }
  }
  component Figure: AppText {
    ink: Theme.softInk
    font.pixelSize: Theme.secondarySize
    horizontalAlignment: Text.AlignRight
  }
  RowLayout {
    Layout.fillWidth: true
    Layout.leftMargin: Theme.step * 2
    Layout.rightMargin: Theme.step * (Theme.phone ? 2 : 3)  // as the rows have it
    spacing: Theme.step * 2
    Title { part: root.part.textTitleName; order: 4; align: Text.AlignLeft; Layout.fillWidth: true }
    Title { part: root.part.textTitleGrade; label: "段位"; order: 1; Layout.preferredWidth: root.widths[1] }
    Title { part: root.part.textTitleWin; label: "胜"; order: 2; Layout.preferredWidth: root.widths[2] }
    Title { part: root.part.textTitleLose; label: "负"; order: 3; Layout.preferredWidth: root.widths[3] }
  }
  AppList {
    Layout.fillWidth: true
    Layout.fillHeight: true
    part: root.part.mLoopListView
    emptyText: "还没有人"
    delegate: AppRow {
      id: line
      required property var row
      required property int index
      implicitHeight: Theme.phone ? 44 : 36
      label: row.name || ""
      onClicked: root.part.mLoopListView.Press(index, "open")
      RowLayout {
        anchors.fill: parent
        spacing: Theme.step * 2
        AppHead { part: line.row.head || null; name: line.label; size: 26; stone: line.row.stone || 0 }
        Item {
          id: who
          Layout.fillWidth: true
          Layout.fillHeight: true
          Row {
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.step
            AppText { text: line.label; width: Math.min(implicitWidth, who.width - 22 * marks.count) }
            Repeater {
              id: marks
              model: [line.row.badge, line.row.flag].filter(picture => !!picture)
              AppImage { required property string modelData; fallback: modelData; width: 18; height: 18 }
            }
          }
        }
        Figure { text: line.row.grade || ""; Layout.preferredWidth: root.widths[1] }
        Figure { text: line.row.win || ""; Layout.preferredWidth: root.widths[2] }
        Figure { text: line.row.lose || ""; Layout.preferredWidth: root.widths[3] }
      }
    }
  }
}
