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
    titlePart: view.textTitle
    closePart: view.btnClose
    AppText {
      width: parent.width
      part: view.textNote
      wrapMode: Text.Wrap
    }
    buttons: AppButton { part: view.btnOpenAgain; text: "重新打开" }
  }
}
