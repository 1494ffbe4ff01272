import QtQuick
import Client.Kit
import Client.Problems

// The stages of a term as stones on a way that winds upwards.
AppScroll {
  id: root
  required property LadMainPageScrollView map
  readonly property real across: (width - 2 * Theme.gap) / map.size.width
  readonly property real up: Theme.phone ? 0.36 : 0.48  // the way is drawn flatter than it is laid out
  readonly property real stone: Theme.phone ? 46 : 60
  readonly property real wanted: Math.max(0, way.height - height - map.target * up)
  function pointOf(place) { return Qt.point(Theme.gap + place.x * across, way.height - way.slack - place.y * up) }

  onWantedChanged: { glide.to = wanted; glide.restart() }
  NumberAnimation { id: glide; target: root; property: "contentY"; duration: 300; easing.type: Easing.OutCubic }

  Item {
    id: way
    readonly property real slack: (height - root.map.size.height * root.up) / 2
    width: root.width
    height: Math.max(root.height, root.map.size.height * root.up)
    Repeater {
      model: root.map.stages
      Rectangle {
        required property var row
        readonly property point a: root.pointOf(row.from)
        readonly property point b: root.pointOf(row.pos)
        x: Math.min(a.x, b.x) - 2
        y: Math.min(a.y, b.y) - 2
        width: Math.abs(a.x - b.x) + 4
        height: Math.abs(a.y - b.y) + 4
        color: row.kind === 1 ? Theme.line : Theme.good
      }
    }
    Repeater {
      model: root.map.stages
      AppPressable {
        id: stage
        required property var row
        readonly property bool ahead: row.kind === 1
        part: row
        label: "第" + row.text + "关"
        x: root.pointOf(row.pos).x - width / 2
        y: root.pointOf(row.pos).y - height / 2
        width: root.stone
        height: width
        focusRadius: width / 2
        Rectangle {
          anchors.fill: parent
          radius: width / 2
          scale: stage.pressed ? 0.95 : stage.hovered ? 1.08 : 1
          color: stage.ahead ? Theme.raised : stage.row.kind === 2 ? Theme.accent : Theme.good
          border { width: stage.ahead ? 1 : 0; color: Theme.line }
          Behavior on scale { NumberAnimation { duration: Theme.quick } }
        }
        AppText {
          anchors.centerIn: parent
          text: stage.row.text
          ink: stage.ahead ? Theme.softInk : Theme.onFill
          font.pixelSize: Theme.phone ? Theme.nameSize : Theme.titleSize
          font.bold: !stage.ahead
        }
      }
    }
  }
}
