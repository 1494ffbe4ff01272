import QtQuick
import Client.Common
import Client.Kit
import Client.Ui

UIBrowserView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  AppPressable {
    anchors.fill: parent
    part: view.mask
    focusable: false
    sound: false
  }
  AppPopupFrame {
    title: "网页已打开"
    closePart: view.btnClose
    AppText {
      width: parent.width
      text: "网页已在浏览器中打开。看完后回到这里继续。"
      wrapMode: Text.Wrap
    }
    buttons: AppButton { part: view.btnOpenAgain; text: "重新打开" }
  }
}
