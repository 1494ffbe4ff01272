import QtQuick
import QtQuick.Shapes
import Client.Kit
import Client.Ui
import Client.GameView

UIShowFlyView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  scaleAtPortrait: 1
  readonly property real dimming: 0.1

  // A knife that flies in from one side, turning, and stays in the middle for a moment.
  component Knife: Item {
    id: knife
    required property UIAnimation part
    required property int from  // -1 left, 1 right
    readonly property int flight: 900
    width: 220
    height: 64
    x: (view.width - width) / 2
    y: (view.height - height) / 2
    visible: part.visible
    Component.onCompleted: part.duration = flight / 1000
    Connections {
      target: knife.part
      function onPlayed() { flying.restart() }
    }
    ParallelAnimation {
      id: flying
      NumberAnimation {
        target: knife; property: "x"; duration: knife.flight; easing.type: Easing.OutCubic
        from: knife.from < 0 ? -knife.width : view.width
        to: (view.width - knife.width) / 2
      }
      NumberAnimation {
        target: knife; property: "rotation"; duration: knife.flight; easing.type: Easing.OutCubic
        from: knife.from * 720; to: 0
      }
    }
    Shape {
      anchors.fill: parent
      transform: Scale { origin.x: knife.width / 2; xScale: -knife.from }
      ShapePath {  // the blade
        fillColor: Theme.whiteStone
        strokeColor: Theme.softInk
        strokeWidth: 1.5
        PathSvg { path: "M 78 20 L 190 18 Q 212 26 218 40 Q 190 46 78 44 Z" }
      }
      ShapePath {  // the handle
        fillColor: Theme.accent
        strokeColor: "transparent"
        PathSvg { path: "M 8 22 Q 2 32 8 42 L 66 42 L 66 22 Z" }
      }
      ShapePath {  // the guard
        fillColor: Theme.blackStone
        strokeColor: "transparent"
        PathSvg { path: "M 66 10 L 78 10 L 78 54 L 66 54 Z" }
      }
    }
  }
  AppPanel {  // whose knife it is
    visible: view._leftAni.visible || view._rightAni.visible
    anchors { centerIn: parent; verticalCenterOffset: 72 }
    contentItem: AppText {
      text: view._rightAni.visible ? "黑方使用飞刀" : "白方使用飞刀"
      font.pixelSize: Theme.titleSize
      font.bold: true
    }
  }
  Knife { part: view._leftAni; from: -1 }
  Knife { part: view._rightAni; from: 1 }
  MouseArea {
    anchors.fill: parent
    enabled: view.btnMask.visible
    onClicked: view.btnMask.Press()
  }
}
