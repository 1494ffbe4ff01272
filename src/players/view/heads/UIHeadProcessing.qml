import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIHeadProcessingView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "裁剪头像"
    implicitWidth: 420

    Column {
      width: parent.width
      spacing: Theme.gap
      Rectangle {
        id: table
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width, view.height - 244)  // the tools stay in sight
        height: width
        color: Theme.raised
        AppImage { part: view.editImage; anchors.fill: parent }
        Rectangle {  // dims what will be cut off
          anchors.fill: parent
          color: "transparent"
          border.color: Theme.mask
          border.width: (width - frame.width) / 2
        }
        Rectangle {
          id: frame
          anchors.centerIn: parent
          width: Math.round(parent.width * view.frameShare / 2) * 2
          height: width
          color: "transparent"
          border.color: Theme.onFill
        }
        MouseArea {
          property point before
          anchors.fill: parent
          cursorShape: pressed ? Qt.ClosedHandCursor : Qt.OpenHandCursor
          onPressed: mouse => before = Qt.point(mouse.x, mouse.y)
          onPositionChanged: mouse => {
            view.Drag((mouse.x - before.x) / table.width, (mouse.y - before.y) / table.width)
            before = Qt.point(mouse.x, mouse.y)
          }
        }
        ZoomGestures { onWheeled: notches => view.Wheel(notches); onPinched: factor => view.Pinch(factor) }
      }
      Row {
        width: parent.width
        spacing: Theme.step
        AppSlider { part: view.sliderImg; width: parent.width - tools.width - parent.spacing; height: tools.height }
        Row {
          id: tools
          AppButton { part: view.btnTurnLeft; kind: "quiet"; icon: "undo"; hint: "向左旋转" }
          AppButton { part: view.btnTurnRright; kind: "quiet"; icon: "redo"; hint: "向右旋转" }
          AppButton { part: view.btnRestore; kind: "quiet"; text: "还原" }
        }
      }
    }
    buttons: [
      AppButton { part: view.btnCancel; text: "取消" },
      AppButton { part: view.btnConfirm; kind: "main" }
    ]
  }
}
