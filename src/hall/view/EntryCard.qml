import QtQuick
import Client.Kit

// A way into a game: what is played, and how many people are there. Its picture lies at the right, or below the
// text when the card is `upright`; then it can name what a press does.
AppPressable {
  id: card
  property string title: ""
  property string note: ""
  property UIText people: null
  property bool main: false  // the one that most players are after
  property bool upright: false
  property string action: ""
  property string icon: ""  // in place of a picture, where there is room
  property int titleSize: Theme.titleSize
  property real margin: Theme.blockGap
  default property alias picture: place.data
  readonly property bool pictured: (upright || width > 240) && (icon !== "" || place.children.length > 0)
  readonly property real pictureSize: !pictured ? 0
      : upright ? Math.min(width - 2 * margin, height - texts.height - button.height - 4 * margin)
      : Math.min(height - 2 * margin, width * 0.4, width - 2 * margin - Theme.gap - Math.ceil(heading.implicitWidth))
  label: title
  focusRadius: Theme.panelRadius

  Rectangle {
    anchors.fill: parent
    radius: Theme.panelRadius
    color: card.main ? (card.pressed ? Theme.accentPressed : card.hovered ? Theme.accentHovered : Theme.accent)
                     : card.pressed ? Theme.pressed : card.hovered ? Theme.hovered : Theme.panel
    border.width: card.main ? 0 : 1
    border.color: Theme.line
    Behavior on color { ColorAnimation { duration: Theme.quick } }
  }
  Column {
    id: texts
    x: card.margin
    y: card.upright ? card.margin : Math.round((card.height - height) / 2)
    width: card.width - 2 * card.margin - (card.upright || !card.pictured ? 0 : card.pictureSize + Theme.gap)
    spacing: Theme.step
    AppText {
      id: heading
      width: parent.width
      text: card.title
      ink: card.main ? Theme.onFill : Theme.ink
      font.pixelSize: card.upright ? Theme.bigTitleSize : card.titleSize
      font.bold: true
    }
    AppText {
      visible: text !== ""
      width: parent.width
      text: card.note
      ink: card.main ? Theme.onFill : Theme.softInk
      font.pixelSize: Theme.secondarySize
      wrapMode: Text.Wrap
      maximumLineCount: 2
    }
    AppText {
      visible: !!card.people && !card.upright
      topPadding: Theme.step
      text: card.people ? card.people.text + qsTr(" 人") : ""
      ink: card.main ? Theme.onFill : Theme.goodText
      font.pixelSize: Theme.secondarySize
    }
  }
  AppText {
    visible: !!card.people && card.upright
    anchors { right: parent.right; rightMargin: card.margin; baseline: texts.top; baselineOffset: 24 }
    text: card.people ? card.people.text + qsTr(" 人") : ""
    ink: card.main ? Theme.onFill : Theme.softInk
    font.pixelSize: Theme.textSize
  }
  Item {
    id: place
    visible: card.pictured
    width: card.pictureSize
    height: width
    x: card.upright ? (card.width - width) / 2 : card.width - width - card.margin
    y: card.upright ? (texts.y + texts.height + button.y - height) / 2 : (card.height - height) / 2
  }
  Rectangle {
    visible: card.icon !== "" && card.pictured
    anchors.centerIn: place
    width: Math.min(place.width, 72)
    height: width
    radius: Theme.panelRadius + 4
    color: Theme.raised
    border.color: Theme.line
    AppIcon { anchors.centerIn: parent; name: card.icon; size: Math.round(parent.width * 0.46); color: Theme.accentText }
  }
  Rectangle {
    id: button
    visible: card.action !== ""
    x: card.margin
    y: card.height - height - card.margin
    width: card.width - 2 * card.margin
    height: Theme.mainHeight
    radius: Theme.radius
    color: card.pressed ? Theme.accentPressed : card.hovered ? Theme.accentHovered : Theme.accent
    Behavior on color { ColorAnimation { duration: Theme.quick } }
    AppText { anchors.centerIn: parent; text: card.action; ink: Theme.onFill; font.pixelSize: Theme.nameSize }
  }
}
