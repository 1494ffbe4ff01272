import QtQuick
import Client.Kit
import Client.Ui
import Client.ServiceDesk

UICallGMInGameView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "呼叫网管"
    implicitWidth: 380
    Column {
      width: parent.width
      spacing: Theme.step
      Repeater {
        model: view.togReasons
        AppCheck { required property var row; part: row; kind: "radio"; width: parent.width }
      }
      Item { width: 1; height: Theme.step }
      AppInput { part: view.inputExtraReason; placeholder: "补充说明（可不填）"; width: parent.width }
    }
    buttons: AppButton { part: view.btnConfirm; text: "呼叫"; kind: "main" }
  }
}
