import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIFeedbackView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "意见反馈"
    implicitWidth: 480
    Column {
      width: parent.width
      spacing: Theme.gap
      AppTextArea { part: view.inputAdvice; width: parent.width; lines: 8; placeholder: "写下遇到的问题或建议（300 字以内）" }
      AppButton { part: view.btnSend; width: parent.width; kind: "main"; text: "发送" }
    }
  }
}
