import QtQuick
import Client.Kit
import Client.Ui
import Client.GameView

UIGameUpDownGradeView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  PopupPanel {
    view: view
    title: view.isUp ? "恭喜升级" : "段位变化"
    implicitWidth: 320
    Column {
      width: parent.width
      spacing: Theme.gap
      AppHead { part: view.imageHead; name: view.textName.text; size: 72; anchors.horizontalCenter: parent.horizontalCenter }
      AppText { part: view.textName; font.bold: true; font.pixelSize: Theme.nameSize; anchors.horizontalCenter: parent.horizontalCenter }
      AppText {
        text: view.isUp ? "你的段位升到了" : "你的段位降到了"
        ink: Theme.softInk
        anchors.horizontalCenter: parent.horizontalCenter
      }
      AppText {
        part: view.textGrade
        ink: view.isUp ? Theme.goodText : Theme.ink
        font.pixelSize: Theme.clockSize
        font.bold: true
        anchors.horizontalCenter: parent.horizontalCenter
      }
      AppButton { text: Kit.text("CommonTip_Btn_2"); kind: "main"; width: parent.width; onClicked: view.Close() }
    }
  }
}
