import QtQuick
import Client.Kit
import Client.Login
import Client.Ui

UIUserServiceView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "服务协议与隐私保护"
    closable: false
    implicitWidth: 460
    Column {
      width: parent.width
      spacing: Theme.gap
      AppText {
        width: parent.width
        wrapMode: Text.Wrap
        lineHeight: 1.4
        text: "登录前请阅读以下文件。我们只在提供对局、观战和交流服务所必需的范围内使用您的信息。"
      }
      Column {
        width: parent.width
        spacing: Theme.step
        LinkRow { width: parent.width; part: view.btnUserAgreement; text: "用户协议" }
        LinkRow { width: parent.width; part: view.btnPrivate_1; text: "隐私政策" }
        LinkRow { width: parent.width; part: view.btnChildPrivate; text: "儿童隐私政策" }
        LinkRow { width: parent.width; part: view.btnThirdPartyShare_1; text: "与第三方共享信息清单" }
      }
      component Words: AppText { ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
      Flow {
        width: parent.width
        Words { text: "点击“同意”即表示您接受" }
        LinkText { part: view.btnPrivate_2; text: "《隐私政策》" }
        Words { text: "和" }
        LinkText { part: view.btnThirdPartyShare_2; text: "《共享信息清单》" }
        Words { text: "。" }
      }
      Words { text: "选择“不同意”将退出应用。" }
    }
    buttons: [
      AppButton { part: view.btnRefuse; text: "不同意" },
      AppButton { part: view.btnAgree; text: "同意"; kind: "main" }
    ]
  }
}
