import QtQuick
import Client.Kit

// kind: "" a plain button, "main" the one thing to do now, "quiet" without a ground until it is touched.
// Without a text it is a square with its icon.
AppPressable {
  id: root
  property string text: ""
  property string icon: ""
  property string kind: ""
  property bool selected: !!button && button.selected
  property int iconSize: 20
  property int fontSize: kind === "main" ? Theme.nameSize : Theme.textSize
  readonly property string shownText: part && part.text !== "" ? part.text : text
  readonly property string shownIcon: part && part.sprite !== "" ? part.sprite : icon
  readonly property string note: button ? button.note : ""
  readonly property bool main: kind === "main"
  readonly property color inkColor: {
    if (!enabled) return Theme.softInk
    if (main) return Theme.onFill
    const own = selected ? Theme.accentText : kind === "quiet" && shownText === "" ? Theme.softInk : Theme.ink
    return part && part.color !== "" ? Theme.color(part.color, own) : own
  }
  label: shownText
  meaning: shownText + shownIcon + hint
  implicitHeight: main ? Theme.mainHeight : Theme.controlHeight
  implicitWidth: shownText === "" ? implicitHeight
                                  : Math.max(64, content.implicitWidth + (kind === "quiet" ? 2 : 4) * Theme.step * 2)

  Rectangle {
    anchors.fill: parent
    radius: Theme.radius
    opacity: root.enabled || !root.main ? 1 : 0.6
    color: {
      if (root.main && root.enabled)
        return root.pressed ? Theme.accentPressed : root.hovered ? Theme.accentHovered : Theme.accent
      if (root.pressed) return Theme.pressed
      if (root.hovered) return Theme.hovered
      return root.kind === "quiet" ? "transparent" : Theme.raised
    }
    border.width: root.kind === "quiet" || root.main && root.enabled ? 0 : 1
    border.color: root.selected ? Theme.accentText : Theme.line
    Behavior on color { ColorAnimation { duration: Theme.quick } }
  }
  Row {
    id: content
    anchors.centerIn: parent
    spacing: Theme.step * 2
    opacity: root.enabled ? 1 : 0.6
    AppIcon {
      id: picture
      anchors.verticalCenter: parent.verticalCenter
      visible: root.shownIcon !== ""
      name: root.shownIcon
      size: root.iconSize
      color: root.inkColor
    }
    AppText {
      anchors.verticalCenter: parent.verticalCenter
      visible: root.shownText !== ""
      width: Math.min(implicitWidth, root.width - 8 - (picture.visible ? picture.width + content.spacing : 0)
                                     - (noteText.visible ? noteText.width + content.spacing : 0))
      text: root.shownText
      horizontalAlignment: Text.AlignHCenter
      color: root.inkColor
      font.pixelSize: root.fontSize
    }
    AppText {
      id: noteText
      anchors.verticalCenter: parent.verticalCenter
      visible: root.note !== ""
      text: root.note
      color: root.main ? root.inkColor : Theme.softInk
      font.pixelSize: Theme.noteSize
    }
  }
  AppRedPoint {
    visible: !!root.button && root.button.redPoint
    anchors { top: parent.top; right: parent.right; margins: root.shownText === "" ? 6 : -2 }
  }
}
