import QtQuick
import Client.Kit

// What a second start on the same data folder shows in place of the client's window.
Window {
  id: window
  width: 420
  height: 200
  minimumWidth: width
  maximumWidth: width
  minimumHeight: height
  maximumHeight: height
  visible: true
  title: Theme.inScript("科翎围棋")
  color: Theme.panel

  Column {
    anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.blockGap }
    spacing: Theme.gap
    AppText {
      width: parent.width
      text: "科翎围棋已经打开"
      font.pixelSize: Theme.nameSize
    }
    AppText {
      width: parent.width
      wrapMode: Text.Wrap
      color: Theme.softInk
      text: "请使用已经打开的窗口。\n再登录一个账号时，请用 --data 指定别的文件夹。"
    }
  }
  Shortcut { sequence: "Escape"; onActivated: window.close() }
  AppButton {
    focus: true
    anchors { right: parent.right; bottom: parent.bottom; margins: Theme.blockGap }
    kind: "main"
    text: "确定"
    onClicked: window.close()
  }
}
