import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIInvitedConfirmView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  AppPopupFrame {
    parent: view
    title: "对局邀请"
    closable: false
    implicitWidth: 440

    Column {
      width: parent.width
      spacing: Theme.blockGap
      Row {
        width: parent.width
        spacing: Theme.gap
        AppHead { id: head; part: view.imgHead; name: view.textName.text; size: 64 }
        Column {
          anchors.verticalCenter: parent.verticalCenter
          width: parent.width - head.width - parent.spacing
          spacing: Theme.step
          AppText { part: view.textName; width: parent.width; font.pixelSize: Theme.titleSize; font.bold: true }
          AppText { part: view.textGrade; ink: Theme.softInk }
        }
      }
      Flow {
        width: parent.width
        spacing: Theme.step * 2
        Repeater {
          model: view.conditionPool
          AppPanel {
            required property var row
            ground: Theme.raised
            radius: Theme.radius
            padding: Theme.step * 2
            leftPadding: Theme.gap
            rightPadding: Theme.gap
            contentItem: AppText { text: row.text }
          }
        }
      }
      AppCheck { part: view.togAutoRefuse; text: "今天不再接受对方的邀请" }
      Row {
        width: parent.width
        spacing: Theme.gap
        AppButton { part: view.btnRefuse; width: (parent.width - parent.spacing) / 2; height: Theme.mainHeight }
        AppButton { part: view.btnAccept; text: "接受"; kind: "main"; width: (parent.width - parent.spacing) / 2 }
      }
    }
  }
}
