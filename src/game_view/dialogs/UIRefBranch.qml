import QtQuick
import Client.Kit
import Client.Ui
import Client.GameView

UIRefBranchView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  PopupPanel {
    view: view
    title: "发送变化图"
    AppTextArea { part: view.inputDesc; placeholder: "写几句说明，最多 150 字"; width: parent.width; lines: 4 }
    buttons: [
      AppButton { part: view.btnCancel; text: Kit.text("CommonTip_Btn_1") },
      AppButton { part: view.btnSend; text: "发送"; kind: "main" }
    ]
  }
}
