import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Analysis

UIFillInviterView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: Kit.text("Kairo_Fill_Inviter")
    ColumnLayout {
      width: parent ? parent.width : 0
      spacing: Theme.gap
      RowLayout {
        spacing: Theme.step * 2
        AppInput { part: view.input; placeholder: "邀请人的昵称或 ID"; characterLimit: 32; Layout.fillWidth: true }
        AppButton { part: view.btnSearch; text: "查询" }
      }
      RowLayout {
        spacing: Theme.gap
        Layout.preferredHeight: 56
        AppHead { visible: view.player.visible; part: view.imagePlayerHead; name: view.textPlayerName.text }
        AppText { visible: view.player.visible; part: view.textPlayerName; font.pixelSize: Theme.nameSize; font.bold: true }
        AppText { visible: view.player.visible; part: view.textPlayerGrade; ink: Theme.softInk; Layout.fillWidth: true }
        AppText {
          visible: !view.player.visible
          text: view.textWrongTip.visible ? "没有找到这位棋手" : "邀请人只能填写一次，你们都会得到积分"
          ink: view.textWrongTip.visible ? Theme.warningText : Theme.softInk
          Layout.fillWidth: true
        }
      }
    }
    buttons: AppButton { part: view.btnConfirm; text: Kit.text("CommonTip_Btn_2"); kind: "main" }
  }
}
