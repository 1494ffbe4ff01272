import QtQuick
import Client.Kit
import Client.GameView

// The function buttons of a game: FuncButtonBar { part: view.funcBtns }
Item {
  id: root
  required property GamingFuncBtns part
  property int cellWidth: Theme.phone ? 64 : 150  // the narrowest a button may be
  property int spacing: Theme.phone ? Theme.step * 2 : Theme.step * 2.5
  readonly property int fitting: Math.max(1, Math.floor((width + spacing) / (cellWidth + spacing)))
  // The toggle takes the last place of the first row.
  readonly property bool overflows: Theme.phone && part.buttons.count > fitting
  readonly property int rows: Math.max(1, Math.ceil(part.buttons.count / fitting))
  readonly property int perRow: overflows ? fitting : Math.max(1, Math.ceil(part.buttons.count / rows))  // even rows
  readonly property real buttonWidth: (width - (perRow - 1) * spacing) / perRow
  onFittingChanged: part.columns = fitting - (overflows ? 1 : 0)
  onOverflowsChanged: part.columns = fitting - (overflows ? 1 : 0)
  Component.onCompleted: part.columns = fitting - (overflows ? 1 : 0)
  implicitHeight: flow.implicitHeight
  implicitWidth: 300
  visible: part.shown

  component FuncButton: AppButton {
    required property var row
    required property int index
    part: row
    selected: row.style === 3
    fontSize: Theme.phone || root.buttonWidth > 72 ? Theme.textSize : Theme.noteSize  // four characters and some air
  }

  MouseArea {  // a press beside the further buttons closes them, and puts no stone
    visible: further.visible
    anchors { fill: parent; margins: -9999 }  // all of the window
  }
  Flow {
    id: flow
    width: parent.width + 1  // or rounding pushes the last button of a row to the next
    spacing: root.spacing
    Repeater {
      model: root.part.buttons
      FuncButton { visible: row.visible && (!root.overflows || index < root.part.columns); width: root.buttonWidth }
    }
    AppToggle { part: root.part.togManage; text: "更多"; width: root.buttonWidth; height: Theme.controlHeight }
  }
  EscapeKey { enabled: further.visible; onPressed: root.part.togManage.Press() }
  AppPanel {  // the further buttons pop out above the row, so that nothing moves under the finger
    id: further
    visible: root.overflows && root.part.togManage.isOn
    anchors { left: parent.left; right: parent.right; bottom: parent.top; bottomMargin: Theme.step }
    padding: root.spacing
    frame: Theme.softInk
    contentItem: Grid {
      id: grid
      columns: root.part.buttons.count - root.part.columns === 4 ? 4 : 3
      spacing: root.spacing
      Repeater {
        model: root.overflows ? root.part.buttons : null
        FuncButton {
          visible: row.visible && index >= root.part.columns
          width: (further.availableWidth + root.spacing) / grid.columns - root.spacing
        }
      }
    }
  }
}
