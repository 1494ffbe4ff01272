import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIModifyHeadView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "更换头像"
    implicitWidth: 440

    Grid {
      id: heads
      width: parent.width
      columns: 5
      spacing: Theme.step
      Repeater {
        model: view.poolHead
        AppPressable {
          id: item
          required property var row
          required property int index
          readonly property bool photo: row.sprite === ""
          width: (heads.width - (heads.columns - 1) * heads.spacing) / heads.columns
          height: width
          focusRadius: width / 2
          hint: photo ? "选择照片" : ""
          onClicked: view.poolHead.Press(index)
          Rectangle {
            anchors.fill: parent
            radius: width / 2
            color: "transparent"
            border.width: 2
            border.color: view.curSelectIndex === item.index ? Theme.accent : item.hovered ? Theme.line : "transparent"
          }
          AppHead { anchors.centerIn: parent; size: parent.width - 10; source: item.row.sprite }
          AppIcon { anchors.centerIn: parent; visible: item.photo; name: "camera"; size: 24; color: Theme.softInk }
        }
      }
    }
    buttons: AppButton { part: view.btnConfirm; text: "确定"; kind: "main" }
  }
}
