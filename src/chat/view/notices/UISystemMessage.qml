import QtQuick
import Client.Kit
import Client.Ui
import Client.Chat

UISystemMessageView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    titlePart: view.textTitle
    implicitWidth: 440
    buttons: AppButton { part: view.btnDelete; icon: "trash"; text: "删除" }
    AppText { part: view.textContent; width: parent.width; wrapMode: Text.Wrap; elide: Text.ElideNone; lineHeight: 1.3 }
  }
}
