import QtQuick
import Client.Kit
import Client.Problems

// The screen of a stage: the problem board, and a button for each of the stage's problems.
ExerciseTable {
  id: root
  readonly property UIRows problems: (view as UIStageProblemsBase).btnList
  leastBody: buttons.height

  Row {
    id: buttons
    width: parent.width
    spacing: Theme.step * 2
    Repeater {
      model: root.problems
      AppButton {
        id: button
        required property var row
        required property int index
        width: (buttons.width + buttons.spacing) / root.problems.count - buttons.spacing
        height: root.wide ? 56 : 44
        text: row.Text
        selected: row.Image_Select
        enabled: row.usable
        onClicked: root.problems.Press(index, "select")
        Rectangle {
          visible: button.row.Image_Finish
          anchors { top: parent.top; right: parent.right; margins: -3 }
          width: 18
          height: width
          radius: width / 2
          color: Theme.good
          AppIcon { anchors.centerIn: parent; name: "check"; size: 14; color: Theme.onFill }
        }
      }
    }
  }
}
