import QtQuick
import Client.Kit
import Client.Ui
import Client.Game

UIGameChoiceView_PC {
  id: view
  readonly property bool crowded: view.fields.count > 4  // two rows of upright cards don't fit a small window
  readonly property int cell: (crowded ? 264 : 201) + 8  // with the space to the next one
  readonly property int columns: crowded ? 3 : Math.max(3, view.fields.count)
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
            width: view.cell - 8
            height: view.crowded ? 128 : 246
            onClicked: view.fields.Press(index, "open")
          }
        }
      }
      AppText {
        visible: view.fields.count === 0
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        text: "还没有可以对局的场地"
        ink: Theme.softInk
      }
    }
  }
}
