import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// One of the two watched players with the clock, half a column wide. The card of who is to move is lit.
AppPressable {
  id: root
  required property PlayerFace face
  required property ClockFace clock
  required property GamingCurScoreView score
  required property bool timed
  readonly property bool toMove: face.curPlayer.visible
  readonly property bool away: clock.textOfflineTimer.visible
  readonly property string periods: away ? "掉线，剩 %1 秒".arg(clock.textOfflineTimer.text)
                                   : parseInt(clock.textTickNum.text) > 0 ? clock.textTickNum.text + (Theme.phone ? "·" : " · ") + clock.textTickTimer.text : ""
  readonly property string grade: face.textGrade.text === "--" ? "" : face.textGrade.text  // dashes: he has none
  readonly property string standing: !score.shown ? (Theme.phone || !grade ? "" : grade + " · ") + face.textTaken.text
                                                  : face.stone === 1 ? score.textBlackScore.text : score.textWhiteScore.text
  component Note: AppText { ink: Theme.softInk; font.pixelSize: Theme.noteSize }

  part: face.btnHead
  label: face.textName.text
  focusRadius: Theme.panelRadius
  implicitHeight: Theme.phone ? 52 : timed ? 108 : 72
  Layout.fillWidth: true
  Layout.preferredWidth: 1

  Rectangle {
    anchors.fill: parent
    radius: Theme.panelRadius
    color: root.toMove ? Theme.panel : "transparent"
    border.color: root.toMove ? Theme.softInk : Theme.line
  }
  GridLayout {
    anchors { fill: parent; margins: Theme.phone ? 6 : Theme.gap }
    columns: 2
    columnSpacing: Theme.step * 2
    rowSpacing: 0
    AppHead { part: root.face.imgHead; name: root.label; stone: root.face.stone; size: Theme.phone ? 32 : 40; Layout.rowSpan: 2 }
    RowLayout {
      spacing: Theme.step
      AppText {
        part: root.face.textName
        font { pixelSize: Theme.phone ? Theme.secondarySize : Theme.nameSize; bold: true }
        Layout.fillWidth: true
        Layout.maximumWidth: implicitWidth + 1
      }
      Note { visible: Theme.phone; text: root.grade }
      Item { Layout.fillWidth: true }
    }
    RowLayout {
      spacing: Theme.step
      AppText { visible: Theme.phone && root.timed; text: root.clock.textTimer.text.replace(" : ", ":") }
      Note {
        text: Theme.phone && !root.score.shown && root.periods !== "" ? root.periods : root.standing
        color: Theme.phone && root.away ? Theme.warningText : root.score.shown ? Theme.ink : Theme.softInk
        Layout.fillWidth: true
      }
    }
    RowLayout {
      visible: !Theme.phone && root.timed
      Layout.columnSpan: 2
      AppText { text: root.clock.textTimer.text.replace(" : ", ":"); font.pixelSize: Theme.bigTitleSize; Layout.fillWidth: true }
      Note { text: root.periods; color: root.away ? Theme.warningText : Theme.softInk }
    }
  }
}
