import QtQuick
import Client.Kit
import Client.Game

// Who plays, and what the games of this hall count for.
Item {
  id: root
  required property UIGameChoiceViewBase view
  readonly property bool narrow: width < 600
  implicitHeight: narrow ? person.height + Theme.gap + facts.height : person.height

  Row {
    id: person
    spacing: Theme.gap
    AppHead { part: root.view.imgHead; name: root.view.textNick.text; size: 56 }
    Column {
      anchors.verticalCenter: parent.verticalCenter
      spacing: Theme.step
      AppText { part: root.view.textNick; font.pixelSize: Theme.nameSize; font.bold: true }
      Row {
        spacing: Theme.step * 2
        AppText { part: root.view.textGrade; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
        AppText { part: root.view.textBadge; ink: Theme.warningText; font.pixelSize: Theme.secondarySize }
      }
    }
  }
  Row {
    id: facts
    spacing: root.narrow ? Theme.gap : Theme.blockGap
    x: root.narrow ? 0 : buttons.x - width - (buttons.width > 0 ? spacing : 0)
    y: root.narrow ? person.height + Theme.gap : (root.height - height) / 2
    AppText {
      visible: root.view.panelUpDown.visible
      anchors.verticalCenter: parent.verticalCenter
      text: "还差"
      ink: Theme.softInk
      font.pixelSize: Theme.noteSize
    }
    Repeater {
      model: root.view.panelUpDown.visible
             ? [{part: root.view.textWin2, unit: "胜", name: "升2级"},
                {part: root.view.textWin1, unit: "胜", name: "升1级", larger: root.view.textWin2},
                {part: root.view.textLose1, unit: "负", name: "降1级", larger: root.view.textLose2},
                {part: root.view.textLose2, unit: "负", name: "降2级"}]
             : []
      Column {
        id: fact
        required property var modelData
        spacing: 2
        AppText {  // a step of one grade that is earned waits while one of two is within reach
          readonly property string count: fact.modelData.part.text
          text: count !== "0" ? count + fact.modelData.unit
                : fact.modelData.larger && fact.modelData.larger.text !== "0" ? "已达到" : "—"
          font.pixelSize: Theme.titleSize
        }
        AppText { text: fact.modelData.name; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
      }
    }
    AppText { visible: root.view.panelLad.visible; part: root.view.textAnswered; ink: Theme.softInk }
    AppText { visible: root.view.panelLad.visible; part: root.view.textChampion; ink: Theme.softInk }
    Row {
      visible: root.view.textGold.visible
      spacing: Theme.step
      AppIcon { name: "coin"; color: Theme.warningText; anchors.verticalCenter: parent.verticalCenter }
      AppText { part: root.view.textGold; font.pixelSize: Theme.titleSize }
    }
  }
  Row {
    id: buttons
    x: root.width - width
    y: (person.height - height) / 2
    AppButton { part: root.view.btnHelpFeiDao; icon: "help"; hint: "飞刀规则"; kind: "quiet" }
    AppButton { part: root.view.btnSecret; text: "锦囊"; icon: "lesson" }
  }
}
