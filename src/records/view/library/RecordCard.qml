import QtQuick
import QtQuick.Layouts
import Client.Kit

// One record of a RecordGrid: its title and date, the players, and how it ended for the left one. Rows are used again,
// and a text that has become empty would keep its room in a layout; so it hides.
AppPressable {
  id: root
  required property var row
  required property int index
  property UIRows list: null

  component Mark: PictureItem {
    visible: source !== "" && found
    Layout.preferredWidth: 18
    Layout.preferredHeight: 18
  }
  component Player: RowLayout {
    id: player
    required property var side
    property bool first: false  // stands close to the result, which is told of him
    spacing: Theme.step
    Layout.preferredWidth: 1
    Item { visible: player.first; Layout.fillWidth: true }
    Rectangle {
      implicitWidth: 16
      implicitHeight: 16
      radius: 8
      color: player.side.black ? Theme.blackStone : Theme.whiteStone
      border.color: Theme.softInk
    }
    AppText {
      text: player.side.name
      font.pixelSize: Theme.phone ? Theme.textSize : Theme.nameSize
      Layout.fillWidth: true
      Layout.maximumWidth: implicitWidth + 1
    }
    AppText { visible: text !== ""; text: player.side.grade; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
    Mark { source: player.side.badge }
    Mark { source: player.side.flag }
    Item { visible: !player.first; Layout.fillWidth: true }
  }

  label: row.Text_MatchName + " " + row.left.name + " " + row.right.name
  focusMargin: -Theme.step + 4
  onClicked: list.Press(index, "open")
  onRightClicked: list.Press(index, "menu")

  Rectangle {
    anchors { fill: parent; margins: Theme.step }
    radius: Theme.panelRadius
    color: root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : Theme.panel
    border.color: Theme.line
  }
  ColumnLayout {
    anchors { fill: parent; leftMargin: Theme.gap + Theme.step; rightMargin: Theme.step * 2; topMargin: Theme.step * 2; bottomMargin: Theme.gap + Theme.step }
    spacing: 0
    RowLayout {
      spacing: Theme.step * 2
      Layout.fillHeight: false
      Layout.preferredHeight: Theme.touchSize
      AppText { text: root.row.Text_MatchName; font.pixelSize: Theme.secondarySize; Layout.fillWidth: true }
      AppText { visible: text !== ""; text: root.row.note || ""; ink: Theme.goodText; font.pixelSize: Theme.noteSize }
      AppText {
        visible: text !== ""
        text: root.row.Text_Date
        ink: Theme.softInk
        font.pixelSize: Theme.noteSize
      }
      Row {
        AppButton {
          visible: !!root.row.Button_Delete
          height: Theme.touchSize
          width: height
          kind: "quiet"
          icon: "trash"
          hint: "删除"
          onClicked: root.list.Press(root.index, "delete")
        }
        AppButton {
          visible: root.row.Toggle_Collect !== undefined
          height: Theme.touchSize
          width: height
          kind: "quiet"
          icon: root.row.Toggle_Collect ? "star_filled" : "star"
          selected: !!root.row.Toggle_Collect
          hint: selected ? "取消收藏" : "收藏"
          onClicked: root.list.Press(root.index, "collect")
        }
        AppButton {
          visible: root.row.Toggle_Like !== undefined
          height: Theme.touchSize
          kind: "quiet"
          icon: "thumb"
          text: root.row.Text_LikeNum || ""
          selected: !!root.row.Toggle_Like
          hint: "点赞"
          onClicked: root.list.Press(root.index, "like")
        }
      }
    }
    RowLayout {
      spacing: Theme.step * 2
      Layout.rightMargin: Theme.step * 2
      Player { side: root.row.left; first: true }
      Rectangle {
        implicitWidth: Math.max(24, outcome.implicitWidth + Theme.step * 2)
        implicitHeight: 24
        radius: Theme.step + 2
        color: root.row.state === 1 ? Theme.good : Theme.raised
        border.color: root.row.state === 1 ? Theme.good : Theme.line
        AppText {
          id: outcome
          anchors.centerIn: parent
          text: root.row.Text_Reason || ["和", "胜", "负"][root.row.state]
          color: root.row.state === 1 ? Theme.onFill : Theme.softInk
          font.pixelSize: Theme.secondarySize
        }
      }
      Player { side: root.row.right }
    }
  }
}
