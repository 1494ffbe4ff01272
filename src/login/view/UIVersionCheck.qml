import QtQuick
import Client.Kit
import Client.Login
import Client.Ui

UIVersionCheckView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  LoginBoard {
    visible: view.backdrop.visible
    anchors { fill: parent; topMargin: view.phone ? 0 : Theme.stripHeight }
    spacing: Math.max(40, Math.round(Math.max(width, height) / 17))
    Rectangle { anchors.fill: parent; color: Theme.mask }
  }
  PopupPanel {
    title: "检查新版本"
    view: view
    titlePart: view.textTitle
    closePart: view.btnClose
    implicitWidth: 460
    Column {
      width: parent.width
      spacing: Theme.blockGap
      AppText {
        width: parent.width
        part: view.textDes
        wrapMode: Text.Wrap
        lineHeight: 1.5
        maximumLineCount: 10
      }
      Column {
        visible: view.textProgress.visible && !view.goUpdateFail.visible
        width: parent.width
        spacing: Theme.step * 2
        Rectangle {
          width: parent.width
          height: 4
          radius: 2
          color: Theme.line
          Rectangle { width: parent.width * view.progress; height: 4; radius: 2; color: Theme.accent }
        }
        AppText { width: parent.width; part: view.textProgress; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
      }
      AppText {
        visible: view.goUpdateFail.visible
        width: parent.width
        text: "下载没有完成，请重试或手动下载。"
        ink: Theme.warningText
        wrapMode: Text.Wrap
      }
    }
    component Offer: AppButton { visible: part.visible && !view.goUpdateFail.visible }
    component AfterFailure: AppButton { visible: part.visible && view.goUpdateFail.visible }
    buttons: [
      Offer { part: view.btnCancel; text: "以后再说" },
      Offer { part: view.btnCancelTwo; text: "取消" },
      Offer { part: view.btnQuit; text: "退出" },
      Offer { part: view.btnManualUpdate; text: "手动下载" },
      Offer { part: view.btnCheck; text: "查看"; kind: "main" },
      Offer { part: view.btnUpdate; text: "立即升级"; kind: "main" },
      Offer { part: view.btnConfirmUpdate; text: "立即升级"; kind: "main" },
      AfterFailure { part: view.btnReturnLogin; text: "返回登录" },
      AfterFailure { part: view.btnManualUpdateFail; text: "手动下载" },
      AfterFailure { part: view.btnReconnect; text: "重试"; kind: "main" }
    ]
  }
}
