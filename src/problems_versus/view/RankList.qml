import QtQuick
import Client.Kit

// The players of a battle by rank, each with a mark for every question. Compact, a row is one line.
AppList {
  id: root
  property bool compact: false
  readonly property real rowHeight: compact ? 24 : 68
  spacing: compact ? 0 : Theme.step * 2
  implicitHeight: count * (rowHeight + spacing) - spacing

  delegate: Rectangle {
    id: line
    required property var row
    readonly property color ink: row.isSelf ? Theme.accentText : Theme.ink
    readonly property real inset: root.compact ? Theme.step : Theme.gap
    width: ListView.view.width
    height: root.rowHeight
    radius: Theme.radius
    color: root.compact ? "transparent" : Theme.panel
    border { width: root.compact ? 0 : 1; color: row.isSelf ? Theme.accentText : Theme.line }

    AppText {
      id: rank
      x: line.inset
      anchors.verticalCenter: parent.verticalCenter
      width: root.compact ? 14 : 28
      text: line.row.TextRank
      ink: line.ink
      font { pixelSize: root.compact ? Theme.textSize : Theme.bigTitleSize; bold: true }
    }
    Row {
      id: who
      x: rank.x + rank.width
      y: root.compact ? (parent.height - height) / 2 : Theme.step * 2
      width: (root.compact ? marks.x : score.x) - x - Theme.step
      spacing: Theme.step
      AppText {
        id: name
        width: Math.min(implicitWidth, who.width - grade.width - news.width - 2 * who.spacing)
        text: line.row.TextName
        ink: line.ink
        font { pixelSize: root.compact ? Theme.secondarySize : Theme.textSize; bold: !root.compact }
      }
      AppText {
        id: grade
        anchors.verticalCenter: name.verticalCenter
        text: line.row.TextGrade
        ink: line.row.isSelf ? Theme.accentText : Theme.softInk
        font.pixelSize: Theme.noteSize
      }
      AppText {
        id: news
        anchors.verticalCenter: name.verticalCenter
        text: line.row.ImageOffline ? "离线" : line.row.TogContinue ? "续战" : ""
        ink: line.row.ImageOffline ? Theme.warningText : Theme.goodText
        font { pixelSize: Theme.noteSize; bold: true }
      }
    }
    Row {
      id: marks
      readonly property real room: root.compact ? line.width * 0.5 : score.x - who.x - Theme.step
      readonly property real size: Math.min(root.compact ? 18 : 22, room / Math.max(1, line.row.AnswerDetail.length) - spacing)
      x: root.compact ? score.x - width - Theme.step : who.x
      y: root.compact ? (parent.height - height) / 2 : parent.height - height - Theme.step * 2
      spacing: root.compact ? Theme.step / 2 : Theme.step
      Repeater {
        model: line.row.AnswerDetail.length
        Rectangle {
          id: mark
          required property int index
          readonly property int kind: Number(line.row.AnswerDetail[index]) || 0  // ahead, right, wrong, timed out, being answered
          width: marks.size
          height: width
          radius: width / 2
          color: [Theme.raised, Theme.good, Theme.softInk, Theme.warning, Theme.accent][kind]
          border { width: kind === 0 ? 1 : 0; color: Theme.line }
          AppIcon {
            anchors.centerIn: parent
            name: ["", "check", "close", "clock", ""][mark.kind]
            visible: name !== ""
            size: mark.width - 6
            color: mark.kind === 2 ? Theme.panel : Theme.onFill
          }
          AppText {
            anchors.centerIn: parent
            visible: mark.kind === 0 || mark.kind === 4
            text: mark.index + 1
            ink: mark.kind === 4 ? Theme.onFill : Theme.softInk
            font.pixelSize: Theme.noteSize
          }
        }
      }
    }
    AppText {
      id: score
      anchors { right: parent.right; rightMargin: line.inset; verticalCenter: parent.verticalCenter }
      width: root.compact ? 36 : 52
      horizontalAlignment: Text.AlignRight
      text: "对 " + line.row.TextRightNum
      ink: line.ink
      font.pixelSize: root.compact ? Theme.secondarySize : Theme.nameSize
    }
  }
}
