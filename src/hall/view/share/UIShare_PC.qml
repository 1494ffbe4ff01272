import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIShareViewPC {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  AppPopupFrame {
    title: "分享"
    closePart: view.btnClose
    Column {
      width: parent.width
      spacing: Theme.gap
      QrCard { part: view.imgQRCode; width: Math.min(320, parent.width); anchors.horizontalCenter: parent.horizontalCenter }
      AppText { part: view.titleText; width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 3; font.bold: true }
      AppText { part: view.linkText; width: parent.width; wrapMode: Text.WrapAnywhere; maximumLineCount: 2; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
      AppButton {
        part: view.btnCopy
        width: parent.width
        kind: "main"
        icon: view.textCopeFinish.visible ? "check" : "copy"
        text: view.textCopeFinish.visible ? "已复制" : "复制链接"
      }
    }
  }
}
