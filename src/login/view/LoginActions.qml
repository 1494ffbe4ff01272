import QtQuick
import Client.Kit
import Client.Login

// Name of the game, and below it the ways in or the progress of a login.
Item {
  id: root
  required property UILoginView view
  implicitHeight: column.height

  Column {
    id: column
    width: parent.width
    spacing: Theme.gap

    AppText { text: "科翎围棋"; font.pixelSize: 34; font.bold: true }
    AppText { text: "黑白之间，从容落子"; ink: Theme.softInk; font.pixelSize: Theme.nameSize }
    Item { width: 1; height: Theme.blockGap }

    Item {
      width: parent.width
      height: 3 * Theme.mainHeight + 2 * Theme.gap
      Column {
        width: parent.width
        spacing: Theme.gap
        AppButton { width: parent.width; part: root.view.btnParloLogin; text: "Parlo 账号登录"; kind: "main" }
        AppButton { width: parent.width; height: Theme.mainHeight; part: root.view.btnXJLogin; text: "Sennet 账号登录"
                    fontSize: Theme.nameSize }
        AppButton { width: parent.width; part: root.view.btnGuestLogin; text: "游客进入"; kind: "quiet" }
      }
      Column {
        visible: root.view.imgProgressGo.visible
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width
        spacing: Theme.gap
        Item {
          width: parent.width
          height: words.height
          AppText { id: words; text: "正在登录"; ink: Theme.softInk }
          AppText { anchors.right: parent.right; part: root.view.textProgressFill; ink: Theme.softInk }
        }
        Rectangle {
          width: parent.width
          height: 4
          radius: 2
          color: Theme.line
          Rectangle {
            width: parent.width * root.view.imgProgressFill.fillAmount
            height: parent.height
            radius: 2
            color: Theme.accent
            Behavior on width { NumberAnimation { duration: Theme.slow } }
          }
        }
      }
    }
  }
}
