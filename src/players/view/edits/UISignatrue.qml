import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UISignatrueView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "个性签名"

    Column {
      width: parent.width
      spacing: Theme.gap
      AppInput { part: view.inputDes; placeholder: "写一句话介绍自己"; width: parent.width; onSubmitted: view.btnSure.Press() }
      AppText { text: "最多20个汉字，或40个英文、数字"; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
    }
    buttons: [
      AppButton { part: view.btnCancel; text: "取消" },
      AppButton { part: view.btnSure; text: "确定"; kind: "main" }
    ]
  }
}
