import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIModifyNameView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "修改昵称"
    closable: view.nameChangeType !== 0  // a forbidden name must be changed

    Column {
      width: parent.width
      spacing: Theme.gap
      AppHead { part: view.imgHead; size: 72; anchors.horizontalCenter: parent.horizontalCenter }
      AppText {
        anchors.horizontalCenter: parent.horizontalCenter
        text: view.nameChangeType === 0 ? "现在的昵称不符合规范，请换一个" : "将使用一张改名卡"
        ink: Theme.softInk
      }
      Item {
        width: parent.width
        height: name.height
        AppInput { id: name; part: view.inputName; placeholder: "新的昵称"; tail: counter.width + Theme.gap; width: parent.width - random.width - Theme.step * 2 }
        AppText {
          id: counter
          part: view.textLimit
          anchors { right: name.right; rightMargin: Theme.gap; verticalCenter: name.verticalCenter }
          ink: Theme.softInk
          font.pixelSize: Theme.secondarySize
        }
        AppButton { id: random; anchors.right: parent.right; part: view.btnRandom; icon: "refresh"; hint: "随机昵称" }
      }
      Row {
        spacing: Theme.step
        AppIcon {
          visible: view.togTipMark.visible
          anchors.verticalCenter: parent.verticalCenter
          name: view.togTipMark.isOn ? "check" : "warning"
          color: tip.color
          size: 16
        }
        AppText { id: tip; part: view.textTip; text: "3-10个字符，或2-5个汉字"; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
      }
    }
    buttons: AppButton { part: view.btnConfirm; text: "确定"; kind: "main" }
  }
}
