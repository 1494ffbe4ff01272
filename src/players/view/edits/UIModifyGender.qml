import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIModifyGenderView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "修改性别"
    implicitWidth: 340

    Row {
      width: parent.width
      spacing: Theme.gap
      AppToggle { part: view.togMale; text: "男"; width: (parent.width - parent.spacing) / 2; height: Theme.mainHeight }
      AppToggle { part: view.togFemale; text: "女"; width: (parent.width - parent.spacing) / 2; height: Theme.mainHeight }
    }
    buttons: AppButton { part: view.btnConfirm; text: "确定"; kind: "main" }
  }
}
