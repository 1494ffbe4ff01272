import QtQuick
import Client.Kit
import Client.Ui
import Client.Game

UIGameChoiceView_PC {
  id: view
  readonly property int cell: 201 + 8  // with the space to the next one
  readonly property int columns: Math.min(4, Math.max(3, view.fields.count))
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: view.textTitle.text
    implicitWidth: view.columns * view.cell + 2 * contentMargin
    Column {
      width: parent ? parent.width : 0
      spacing: Theme.blockGap
      PlayerStanding { view: view; width: parent.width; height: implicitHeight }
      AppLine { width: parent.width }
      Flow {
        readonly property int inARow: Math.min(view.columns, view.fields.count)
        width: inARow * view.cell
        x: view.leftAligned ? 0 : (parent.width - width + spacing) / 2
        spacing: 8
        Repeater {
          model: view.fields
          FieldCard {
            width: 201
            height: 246
            onClicked: view.fields.Press(index, "open")
          }
        }
      }
      AppText {
        visible: view.fields.count === 0
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        text: qsTr("还没有可以对局的场地")
        ink: Theme.softInk
      }
    }
  }
}
