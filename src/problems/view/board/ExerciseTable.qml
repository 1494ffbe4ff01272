import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Problems

// The screen on which one player solves a problem: what is asked, the board, what the screen puts inside, and the
// buttons.
ProblemTable {
  id: root
  readonly property UILadDoExerciseBase exercise: view as UILadDoExerciseBase
  title: exercise.Text_Title.text
  wayHeight: !exercise.BtnNextQuestion.visible ? 0 : wide ? Theme.mainHeight : Theme.controlHeight

  component Wide: AppButton {
    Layout.fillWidth: true
    Layout.preferredWidth: 1
    Layout.preferredHeight: Theme.controlHeight
  }

  head: Rectangle {
    width: parent.width
    height: root.wide ? 96 : 28
    radius: Theme.panelRadius
    color: root.wide ? Theme.panel : "transparent"
    border { width: root.wide ? 1 : 0; color: Theme.line }
    AppStone {
      id: stone
      source: "Board/black"
      x: root.wide ? Theme.blockGap : Theme.step
      anchors.verticalCenter: parent.verticalCenter
      size: root.wide ? 44 : 22
    }
    AppText {
      id: info
      part: root.exercise.Text_QuestionInfo
      x: stone.x + stone.width + (root.wide ? Theme.gap : Theme.step * 2)
      y: (parent.height - height - (root.wide && note.visible ? note.height + Theme.step : 0)) / 2
      width: Math.min(implicitWidth, parent.width - x - Theme.step)
      font.pixelSize: root.wide ? Theme.titleSize : Theme.textSize
      font.bold: true
    }
    AppText {
      id: note
      part: root.exercise.Text_Verdict.visible && root.exercise.Bottom.visible ? root.exercise.Text_Verdict
                                                                               : root.exercise.Text_DesBottom
      rich: true
      x: root.wide ? info.x : parent.width - width - Theme.step
      y: root.wide ? info.y + info.height + Theme.step : (parent.height - height) / 2
      width: Math.min(implicitWidth, parent.width - info.x - (root.wide ? 0 : info.width) - Theme.gap)
      ink: Theme.softInk
      font.pixelSize: root.wide ? Theme.textSize : Theme.secondarySize
    }
  }

  foot: [
    RowLayout {
      visible: root.exercise.Bottom.visible && root.exercise.Common.visible
      width: parent.width
      spacing: Theme.step * 2
      Wide { part: root.exercise.BtnPreStep; text: "退一步" }
      Wide { part: root.exercise.BtnLookReAnswer; text: "重做" }
      Wide { part: root.exercise.BtnLookTry; text: "试下" }
      Wide { part: root.exercise.BtnLookAnswer; text: "看答案" }
    },
    RowLayout {
      visible: root.exercise.Bottom.visible && root.exercise.Try.visible
      width: parent.width
      spacing: Theme.step * 2
      AppText { part: root.exercise.Text_TryOrAnswer; ink: Theme.accentText; font.bold: true; leftPadding: Theme.step }
      Wide { part: root.exercise.BtnFirst; icon: "first"; hint: "回到开头" }
      Wide { part: root.exercise.BtnPre; icon: "prev"; hint: "上一手" }
      Wide { part: root.exercise.BtnNext; icon: "next"; hint: "下一手" }
      Wide { part: root.exercise.BtnLast; icon: "next_many"; hint: "前进五手" }
      AppButton { part: root.exercise.BtnEndTry; text: "结束" }
    }
  ]

  way: RowLayout {
    visible: root.exercise.TopBtns.visible && root.exercise.BtnNextQuestion.visible
    anchors.fill: parent
    spacing: Theme.step * 2
    Wide { part: root.exercise.BtnPreQuestion; text: "上一题"; Layout.preferredHeight: root.wayHeight }
    Wide { part: root.exercise.BtnNextQuestion; kind: "main"; text: "下一题"; Layout.preferredHeight: root.wayHeight }
  }
}
