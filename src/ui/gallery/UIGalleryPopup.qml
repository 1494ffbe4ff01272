import QtQuick
import Client.Kit
import Client.Ui

UIGalleryPopupView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  PopupPanel {
    view: view
    title: "对局规则"
    AppText {
      width: parent.width
      wrapMode: Text.Wrap
      lineHeight: 1.4
      text: "黑贴 3¾ 子，每方 20 分钟，读秒 3 次，每次 30 秒。断线后有 3 分钟可以回到对局。"
    }
    buttons: AppButton { part: view.btnDone; text: "知道了"; kind: "main" }
  }
}
