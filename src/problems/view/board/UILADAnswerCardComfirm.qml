import QtQuick
import Client.Kit
import Client.Ui
import Client.Problems

UILADAnswerCardComfirmView {
  id: view
  PopupPanel {
    view: view
    title: "查看答案"
    implicitWidth: 380
    Column {
      width: parent.width
      spacing: Theme.step * 2
      AppText { part: view.textContent; width: parent.width; wrapMode: Text.Wrap; lineHeight: 1.3 }
      AppCheck { part: view.toggleRemain; text: "本次登录不再提示" }
    }
    buttons: [
      AppButton { part: view.buttonCancel; text: Kit.text("CommonTip_Btn_1") },
      AppButton { part: view.buttonCommit; text: Kit.text("CommonTip_Btn_2"); kind: "main" }
    ]
  }
}
