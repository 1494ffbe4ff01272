import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIPropHeadView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    titlePart: view.textName
    implicitWidth: 380

    Row {
      width: parent.width
      spacing: Theme.blockGap
      AppHead { id: head; part: view.imgPropIcon; size: 88 }
      Column {
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width - head.width - parent.spacing
        spacing: Theme.step * 2
        AppText { part: view.textDes; width: parent.width; wrapMode: Text.Wrap }
        AppText { part: view.textDate; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
      }
    }
    buttons: AppButton { part: view.btnUse; text: "使用"; kind: "main" }
  }
}
