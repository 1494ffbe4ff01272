import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIModifyGenderView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: qsTr("修改性别")
    implicitWidth: 340

    Row {
      width: parent.width
      spacing: Theme.gap
      AppToggle { part: view.togMale; text: qsTr("男"); width: (parent.width - parent.spacing) / 2; height: Theme.mainHeight }
      AppToggle { part: view.togFemale; text: qsTr("女"); width: (parent.width - parent.spacing) / 2; height: Theme.mainHeight }
    }
    buttons: AppButton { part: view.btnConfirm; text: qsTr("确定"); kind: "main" }
  }
}
