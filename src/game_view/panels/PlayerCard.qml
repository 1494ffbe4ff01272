import QtQuick
import Client.Kit
import Client.GameView

// One player with the clock: head, name, captures. The card of who is to move is lit, in the accent colour when that
// is the user. While a judgement is shown it gives the player's score, too.
Rectangle {
  id: root
  required property GamingPlayerInfo info
  required property GamingTimer timer
  property GamingCurScoreView score: null
  property bool isLeft: true
  property bool low: Theme.phone
  readonly property PlayerFace face: isLeft ? info.left : info.right
  readonly property ClockFace clock: isLeft ? timer.left : timer.right
  readonly property bool toMove: face.curPlayer.visible
  readonly property bool yourTurn: toMove && isLeft && info.ownGame
  readonly property bool judged: !!score && score.shown
  readonly property bool inPeriod: clock.phase === ClockFace.Period || clock.phase === ClockFace.LastPeriod
  readonly property int fullHeight: 92
  readonly property int edge: low ? 12 : 14
  implicitWidth: 320
  implicitHeight: low ? 56 : fullHeight
  radius: Theme.panelRadius
  color: toMove ? Theme.panel : Theme.window
  border { width: yourTurn ? 2 : 1; color: yourTurn ? Theme.accent : toMove ? Theme.softInk : Theme.line }

  AppPressable {
    id: person
    anchors { left: parent.left; leftMargin: root.edge; verticalCenter: parent.verticalCenter }
    width: times.x - x - Theme.gap
    height: head.height
    part: root.face.btnHead
    hint: root.info.ownGame && root.isLeft ? "" : "查看资料"
    label: root.face.textName.text
    AppHead {
      id: head
      part: root.face.imgHead
      name: root.face.textName.text
      size: root.low ? 40 : 52
      stone: root.face.stone
    }
    Column {
      anchors { left: head.right; leftMargin: Theme.gap; right: parent.right; verticalCenter: parent.verticalCenter }
      spacing: root.low ? 1 : Theme.step
      Row {
        spacing: Theme.step * 2
        AppText {
          id: name
          part: root.face.textName
          width: Math.min(implicitWidth, person.width - head.width - Theme.gap - grade.width - parent.spacing)
          font.pixelSize: Theme.nameSize
          font.bold: true
        }
        AppText {
          id: grade
          part: root.face.textGrade
          anchors.baseline: name.baseline
          ink: Theme.softInk
          font.pixelSize: Theme.secondarySize
        }
      }
      Row {
        spacing: Theme.gap
        AppText {
          visible: root.judged
          text: !root.judged ? "" : root.face.stone === 1 ? root.score.textBlackScore.text : root.score.textWhiteScore.text
          font.pixelSize: Theme.secondarySize
          font.bold: true
        }
        AppText { part: root.face.textTaken; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
        AppText {
          visible: root.info.goFeiDaoHeader.visible
          text: "飞刀 %1".arg(root.face.textFeiDaoCount.text)
          ink: Theme.softInk
          font.pixelSize: Theme.secondarySize
        }
      }
    }
  }

  Column {
    id: times
    anchors { right: parent.right; rightMargin: root.edge + 2; verticalCenter: parent.verticalCenter }
    visible: root.timer.shown
    Row {  // minutes and seconds apart, so that the colon stays where it is
      id: digits
      readonly property var parts: root.clock.textTimer.text.split(" : ")
      readonly property color ink: root.yourTurn ? Theme.accentText : root.inPeriod ? Theme.warningText : Theme.ink
      readonly property int size: root.low ? Theme.bigTitleSize : Theme.clockSize
      anchors.right: parent.right
      Repeater {
        model: [digits.parts[0], ":", digits.parts[1] || ""]
        AppText {
          required property string modelData
          text: modelData
          color: digits.ink
          font.pixelSize: digits.size
          font.bold: root.clock.phase === ClockFace.LastPeriod
        }
      }
    }
    AppText {
      readonly property bool away: root.clock.textOfflineTimer.visible
      anchors.right: parent.right
      readonly property bool last: root.clock.phase === ClockFace.LastPeriod
      text: away ? "已掉线，还剩 %1 秒".arg(root.clock.textOfflineTimer.text)
          : root.clock.phase === ClockFace.FirstMove ? "第一手限时"
          : last ? "最后一次读秒"
          : root.inPeriod ? "读秒中 · 还剩 %1".arg(root.clock.textTickNum.text)
          : "读秒 %1 · %2".arg(root.clock.textTickNum.text).arg(root.clock.textTickTimer.text)
      color: last && !away ? Theme.accentText : away || root.inPeriod ? Theme.warningText : Theme.softInk
      font.bold: root.inPeriod
      font.pixelSize: Theme.noteSize
    }
  }
}
