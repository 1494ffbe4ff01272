import QtQuick
import Client.Kit
import Client.Problems
import Client.ProblemsVersus

UIGamingLADView {
  id: view
  ProblemTable {
    id: table
    view: view
    visible: view.LADGO.visible
    leastBody: 24 * Math.min(4, view.playerRankPool.count)

    head: AppPanel {
      id: clock
      width: parent.width
      padding: table.wide ? Theme.blockGap : Theme.step * 2
      Column {
        width: clock.availableWidth
        spacing: table.wide ? Theme.gap : Theme.step
        Item {
          width: parent.width
          height: seconds.height
          AppText {
            anchors { left: parent.left; right: seconds.left; rightMargin: Theme.step; verticalCenter: parent.verticalCenter }
            part: view.textTitle
            font { pixelSize: table.wide ? Theme.nameSize : Theme.textSize; bold: true }
          }
          AppText {
            id: seconds
            anchors.right: parent.right
            part: view.textTimer
            ink: view.hurry ? Theme.accentText : Theme.ink
            font.pixelSize: table.wide ? Theme.clockSize : Theme.nameSize
          }
        }
        Rectangle {
          width: parent.width
          height: Theme.step
          radius: height / 2
          color: Theme.line
          Rectangle {
            width: parent.width * view.sliderTime.value
            height: parent.height
            radius: parent.radius
            color: view.hurry ? Theme.accent : Theme.good
          }
        }
      }
    }
    RankList { anchors.fill: parent; part: view.playerRankPool; compact: !table.wide }
    foot: Row {
      id: cards
      width: parent.width
      spacing: Theme.step * 2
      Repeater {
        model: [view.btnSkillFeng, view.btnSkillShen, view.btnSkillHua, view.btnSkillDou]
        SkillCard {
          required property int index
          required property UIButton modelData
          part: modelData
          skill: index + 1
          roomy: table.wide
          width: (cards.width - 3 * cards.spacing) / 4
        }
      }
    }
  }
  BattleEnd { view: view; part: view.gamingEnd }
}
