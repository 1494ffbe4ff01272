import QtQuick
import Client.Kit

// One playing field: what is played, by which clock, and how many people are there. Upright in the tabbed layout,
// lying across the screen on phones.
AppPressable {
  id: card
  required property var row
  readonly property color tone: row.yellow ? Theme.warningText : Theme.goodText
  readonly property bool lying: width > height
  label: row.title
  focusRadius: Theme.panelRadius

  Rectangle {
    anchors.fill: parent
    radius: Theme.panelRadius
    color: card.pressed ? Theme.pressed : card.hovered ? Theme.hovered : Theme.panel
    border.color: Theme.line
    Behavior on color { ColorAnimation { duration: Theme.quick } }
  }
  PictureItem {
    readonly property int size: card.lying ? 52 : 84
    source: card.row.picture ? "problem" : "Board/black"
    tint: Theme.softInk
    width: size
    height: size
    anchors { right: parent.right; bottom: parent.bottom; margins: Theme.blockGap }
  }
  PictureItem {
    visible: !card.row.picture
    readonly property int size: card.lying ? 34 : 56
    source: "Board/white"
    width: size
    height: size
    anchors { right: parent.right; bottom: parent.bottom
              rightMargin: Theme.blockGap + (card.lying ? 40 : 66); bottomMargin: Theme.blockGap }
  }
  Column {
    anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.blockGap }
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
      text: card.row.time
      ink: Theme.softInk
      font.pixelSize: Theme.secondarySize
      wrapMode: Text.Wrap
    }
  }
  AppText {
    anchors { left: parent.left; bottom: parent.bottom; margins: Theme.blockGap }
    text: card.row.people === "" || card.row.note ? card.row.people : card.row.people + " 人"
    ink: card.tone
    font.pixelSize: Theme.secondarySize
  }
}
