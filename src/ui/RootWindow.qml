import QtQuick
import Client.Kit
import Client.Ui

// The window. The views lie on its content item; what is drawn here lies above them.
Window {
  id: window
  required property RootState state
  width: state.tabbed ? 1280 : 375
  height: state.tabbed ? 800 : 667
  minimumWidth: state.tabbed ? 900 : 320
  minimumHeight: state.tabbed ? 480 : 420
  title: Theme.traditional ? Theme.inScript("科翎围棋") : "科翎围棋"
  color: Theme.window
  onClosing: close => {
    close.accepted = false
    state.Close()
  }

  Shortcut {
    sequences: ["Escape", "Back"]
    autoRepeat: false  // a key that is held would close one view after the other
    onActivated: window.state.PressEsc()
  }

  Rectangle {
    anchors.fill: parent
    z: -1
    color: Theme.window
    visible: window.state.covered
  }

  PressGuard {
    anchors.fill: parent
    z: 1
    FloatTips { anchors.fill: parent; tips: window.state.tips }
  }
  PressGuard {
    anchors.fill: parent
    z: 2
    TimedNotices { anchors.fill: parent; rows: window.state.dialogs }
  }

  Item {  // the load ring
    anchors.fill: parent
    z: 3
    visible: window.state.ring.shown
    MouseArea { anchors.fill: parent; hoverEnabled: true; onWheel: wheel => wheel.accepted = true }
    AppPanel {
      anchors.centerIn: parent
      padding: Theme.blockGap
      contentItem: AppBusy { size: 36 }
    }
  }

  // A window without a frame is made larger and smaller at its edges.
  Repeater {
    model: !window.state.tabbed ? []
         : [Qt.LeftEdge, Qt.RightEdge, Qt.TopEdge, Qt.BottomEdge, Qt.TopEdge | Qt.LeftEdge, Qt.TopEdge | Qt.RightEdge,
            Qt.BottomEdge | Qt.LeftEdge, Qt.BottomEdge | Qt.RightEdge]
    MouseArea {
      required property int modelData
      readonly property bool across: modelData & (Qt.LeftEdge | Qt.RightEdge)
      readonly property bool down: modelData & (Qt.TopEdge | Qt.BottomEdge)
      readonly property int thickness: across && down ? 10 : 4
      readonly property bool falling: !(modelData & Qt.TopEdge) === !(modelData & Qt.LeftEdge)
      visible: window.visibility === Window.Windowed
      z: 4
      x: modelData & Qt.RightEdge ? window.width - width : 0
      y: modelData & Qt.BottomEdge ? window.height - height : 0
      width: across ? thickness : window.width
      height: down ? thickness : window.height
      cursorShape: !down ? Qt.SizeHorCursor : !across ? Qt.SizeVerCursor : falling ? Qt.SizeFDiagCursor : Qt.SizeBDiagCursor
      // Not for a press alone: its release may be on its way already, and the system would go on waiting for it.
      property bool dragged: false
      onPressed: dragged = false
      onPositionChanged: {
        if (dragged) return
        dragged = true
        Qt.callLater(() => { if (pressed) window.state.Resize(modelData) })  // qmllint disable type
      }
    }
  }

  Connections {
    target: window.state.chooser
    function onRequested(request) {
      dialog.setSource("FileChooserDialog.qml", { request: request, chooser: window.state.chooser, parentWindow: window })
    }
  }
  Loader { id: dialog }  // the dialog's module is loaded when it is first needed
}
