import QtQuick
import Client.Kit

// A way into a game: what is played, and how many people are there. A large card has `stones` in its lower corner, a
// low one an `icon` before its words; either gives way where the words need the room.
AppPressable {
  id: card
  property string title: ""
  property string note: ""
  property UIText people: null
  property bool main: false  // the one that most players are after
  property string icon: ""
  property var stones: []  // from the back to the front: [colour, distance from the right, diameter], in picture heights
  property int titleSize: Theme.nameSize
  property real margin: Theme.blockGap
  readonly property bool large: stones.length > 0
  readonly property string crowd: people && people.text !== "0" ? people.text + " 人" : ""
  label: title
  focusRadius: Theme.panelRadius

  component Note: AppText {
    visible: text !== ""
    ink: card.main ? Theme.onFill : Theme.softInk
    font.pixelSize: Theme.secondarySize
  }

  Rectangle {
    anchors.fill: parent
    radius: Theme.panelRadius
    color: card.main ? (card.pressed ? Theme.accentPressed : card.hovered ? Theme.accentHovered : Theme.accent)
                     : card.pressed ? Theme.pressed : card.hovered ? Theme.hovered : Theme.panel
    border { width: card.main ? 0 : 1; color: Theme.line }
    Behavior on color { ColorAnimation { duration: Theme.quick } }
  }
  Item {
    id: picture
    readonly property real edge: Math.round(card.margin * 0.7)
    // Beside the words where the card is wide enough, else below them.
    readonly property real beside: Math.min(card.height - 2 * edge, (card.width - card.margin - edge - words.widest) / 1.6)
    readonly property real below: card.height - words.y - words.height - edge
    anchors { right: parent.right; bottom: parent.bottom; margins: edge }
    height: Math.min(Math.max(beside, below), card.height * (Theme.phone ? 0.7 : 0.56), (card.width - 2 * edge) / 1.6)
    Repeater {
      model: card.stones
      PictureItem {
        required property var modelData
        source: "Board/" + modelData[0]
        x: -Math.round(modelData[1] * picture.height) - width
        anchors.bottom: picture.bottom
        width: Math.round(modelData[2] * picture.height)
        height: width
      }
    }
  }
  AppIcon {
    id: sign
    visible: card.icon !== "" && card.width >= 2 * card.margin + width + Theme.gap + words.widest
    x: card.margin
    anchors.verticalCenter: parent.verticalCenter
    name: card.icon
    size: card.height > 80 ? 28 : 22
  }
  Column {
    id: words
    readonly property real widest: Math.max(heading.implicitWidth, remark.implicitWidth)
    x: sign.visible ? sign.x + sign.width + Math.max(Theme.gap, card.margin - Theme.step) : card.margin
    y: card.large ? card.margin - Theme.step : Math.round((card.height - height) / 2)
    width: card.width - x - Theme.step * 2
    AppText {
      id: heading
      width: parent.width
      text: card.title
      ink: card.main ? Theme.onFill : Theme.ink
      font { pixelSize: card.titleSize; bold: true }
    }
    Note {
      id: remark
      width: parent.width
      text: card.large || card.crowd === "" ? card.note : card.note === "" ? card.crowd : card.note + " · " + card.crowd
    }
  }
  Note {
    anchors { left: words.left; bottom: parent.bottom; bottomMargin: words.y }
    text: card.large ? card.crowd : ""
  }
}
