import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Problems

// The choices of the bank's filter, with its two buttons below them.
AppPanel {
  id: root
  required property LadBankFilter filter
  readonly property real titleWidth: Theme.phone ? 64 : 88
  visible: filter.shown
  padding: Theme.phone ? Theme.gap : Theme.blockGap
  implicitHeight: choices.height + buttons.height + Theme.gap + 2 * padding

  component Line: Item {
    id: group
    property alias title: name.text
    property bool minor: false
    default property alias content: flow.data
    width: parent ? parent.width : 0
    height: flow.height
    AppText {
      id: name
      height: Theme.touchSize
      leftPadding: group.minor ? Theme.gap : 0
      verticalAlignment: Text.AlignVCenter
      ink: group.minor ? Theme.softInk : Theme.ink
      font.bold: !group.minor
    }
    Flow { id: flow; x: root.titleWidth; width: parent.width - x; spacing: Theme.step * 2 }
  }
  component Choices: Line {
    id: line
    required property FilterGrid grid
    visible: !!grid && grid.visible
    title: grid ? grid.textTitle.text : ""
    Repeater {
      model: line.grid ? line.grid.pool : null
      AppButton {
        required property var row
        part: row
        height: Theme.touchSize
        width: Math.max(56, implicitWidth - Theme.gap)
      }
    }
  }

  contentItem: Item {
    AppScroll {
      anchors { fill: parent; bottomMargin: buttons.height + Theme.gap }
      Column {
        id: choices
        width: root.availableWidth
        spacing: Theme.gap
        Choices { grid: root.filter.hardFilter }
        AppLine { width: parent.width }
        Choices { grid: root.filter.cataTitleFilter }
        Repeater {
          model: root.filter.cataDetailPool
          Choices { required property var row; grid: row; minor: true }
        }
        AppLine { width: parent.width }
        Line {
          title: "题目顺序"
          Repeater {
            model: root.filter.togOrders
            AppToggle { required property var row; part: row; height: Theme.touchSize }
          }
        }
      }
    }
    RowLayout {
      id: buttons
      anchors { right: parent.right; bottom: parent.bottom }
      width: Theme.phone ? parent.width : 280
      spacing: Theme.gap
      AppButton { part: root.filter.btnReset; text: "重置"; Layout.preferredWidth: 96; Layout.fillHeight: true }
      AppButton { part: root.filter.btnConfirm; text: "确定"; kind: "main"; Layout.fillWidth: true }
    }
  }
}
