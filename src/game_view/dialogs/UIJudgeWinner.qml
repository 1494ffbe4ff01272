import QtQuick
import Client.Kit
import Client.Ui
import Client.GameView

UIJudgeWinnerView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  PopupPanel {
    view: view
    title: "判定胜负"
    implicitWidth: 380
    Column {
      width: parent.width
      spacing: Theme.gap
      AppDropDown { part: view.dropType; width: parent.width }
      Row {
        width: parent.width
        spacing: Theme.step * 2
        readonly property real share: (width - 2 * spacing) / 3
        AppToggle { part: view.togBlack; text: "黑胜"; width: parent.share; height: Theme.controlHeight }
        AppToggle { part: view.togWhite; text: "白胜"; width: parent.share; height: Theme.controlHeight }
        AppToggle { part: view.togDraw; text: "和棋"; width: parent.share; height: Theme.controlHeight }
      }
      Column {
        width: parent.width
        visible: view.goCount.visible
        spacing: Theme.step
        AppInput { part: view.inputCount; placeholder: "黑棋子数，如 185.5"; width: parent.width }
        AppText {
          part: view.textWrong
          text: "请输入 0 到 361 之间的整数或半子"
          ink: Theme.warningText
          font.pixelSize: Theme.secondarySize
        }
      }
      AppButton { part: view.btnConfirm; text: Kit.text("CommonTip_Btn_2"); kind: "main"; width: parent.width }
    }
  }
}
