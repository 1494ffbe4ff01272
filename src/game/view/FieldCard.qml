import QtQuick
import Client.Kit

// One playing field: what is played, by which clock, and how many people are there. Upright in the tabbed layout,
// lying across the screen on phones.
AppPressable {
  id: card
  required property var row
  required property int index
  readonly property int lines: row.lines || 0
  readonly property bool lying: width > height
  label: row.title
  focusRadius: Theme.panelRadius

  Rectangle {
    anchors.fill: parent
    radius: Theme.panelRadius
    color: card.pressed ? Theme.pressed : card.hovered ? Theme.hovered : card.row.yellow ? Theme.raised : Theme.panel
    border.color: Theme.line
    Behavior on color { ColorAnimation { duration: Theme.quick } }
  }
  Item {  // a board with as many lines as the field's
    id: board
    readonly property int cell: Math.floor((card.lying ? 70 : 108) / Math.max(9, card.lines))
    visible: card.lines > 0
    width: cell * card.lines + 1
    height: width
    anchors { right: parent.right; bottom: parent.bottom; margins: card.lying ? (card.height - height) / 2 : Theme.blockGap }
    PictureItem { anchors.fill: parent; source: "Board/wood"; cover: true }
    Repeater {
      model: 2 * card.lines
      Rectangle {
        required property int index
        readonly property bool down: index < card.lines
        readonly property int first: Math.floor(board.cell / 2)
        x: first + (down ? index * board.cell : 0)
        y: first + (down ? 0 : (index - card.lines) * board.cell)
        width: down ? 1 : (card.lines - 1) * board.cell + 1
        height: down ? (card.lines - 1) * board.cell + 1 : 1
        color: Theme.boardLine
        opacity: 0.6
      }
    }
    Repeater {  // each card of a hall is two moves further on
      model: card.lines > 0 ? Math.min(8, 2 + 2 * card.index) : 0
      PictureItem {
        required property int index
        readonly property var place: [[3, 1], [1, 3], [3, 3], [1, 1], [2, 2], [2, 3], [2, 1], [1, 2]][index]
        source: index % 2 ? "Board/white" : "Board/black"
        x: Math.round(place[0] * (card.lines - 1) / 4) * board.cell - 1
        y: Math.round(place[1] * (card.lines - 1) / 4) * board.cell - 1
        width: board.cell + 3
        height: width
      }
    }
  }
  PictureItem {
    visible: !board.visible
    readonly property int size: card.row.picture ? (card.lying ? 40 : 64) : card.lying ? 52 : 84
    source: card.row.picture || "Board/black"
    tint: Theme.softInk
    width: size
    height: size
    anchors { right: parent.right; bottom: parent.bottom; margins: Theme.blockGap
              bottomMargin: card.lying && card.row.picture ? (card.height - size) / 2 : Theme.blockGap }
  }
  PictureItem {
    visible: !card.row.picture && !board.visible
    readonly property int size: card.lying ? 34 : 56
    source: "Board/white"
    width: size
    height: size
    anchors { right: parent.right; bottom: parent.bottom
              rightMargin: Theme.blockGap + (card.lying ? 40 : 66); bottomMargin: Theme.blockGap }
  }
  Column {
    anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.blockGap
              topMargin: Math.min(Theme.blockGap, (card.height - height) / 2) }
    spacing: Theme.step
    Row {
      width: parent.width
      spacing: Theme.step * 2
      AppText {
        width: Math.min(implicitWidth, parent.width - (mark.visible ? mark.width + parent.spacing : 0))
        text: card.row.title
        font.pixelSize: card.lying ? Theme.nameSize : Theme.titleSize
        font.bold: true
      }
      Rectangle {
        id: mark
        visible: !!card.row.mark
        width: markText.implicitWidth + 2 * Theme.step * 2
        height: 20
        radius: height / 2
        color: Theme.accent
        anchors.verticalCenter: parent.verticalCenter
        AppText {
          id: markText
          anchors.centerIn: parent
          text: card.row.mark
          ink: Theme.onFill
          font.pixelSize: Theme.noteSize
        }
      }
    }
    AppText {
      visible: text !== ""
      width: parent.width - (card.lying ? 110 : 0)
      text: card.lying ? card.row.time.replace("\n", " ") : card.row.time
      ink: Theme.softInk
      font.pixelSize: Theme.secondarySize
      wrapMode: Text.Wrap
    }
  }
  AppText {
    anchors { left: parent.left; bottom: parent.bottom; margins: Theme.blockGap; bottomMargin: card.lying ? Theme.gap : Theme.blockGap }
    text: card.row.people
    ink: Theme.goodText
    font.pixelSize: Theme.secondarySize
  }
}
