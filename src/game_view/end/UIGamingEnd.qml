import QtQuick
import Client.Kit
import Client.Ui
import Client.GameView

UIGamingEndView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: qsTr("对局结束")
    implicitWidth: 380
    // Beside the final board, or below most of it.
    anchors.horizontalCenterOffset: view.phone ? 0 : Math.min(view.width * 0.3, (view.width - width) / 2 - Theme.blockGap)
    anchors.verticalCenterOffset: view.phone ? (view.height - height) / 2 - Theme.gap : 0
    Column {
      width: parent.width
      spacing: Theme.gap
      ResultSeal {
        anchors.horizontalCenter: parent.horizontalCenter
        win: view.imageResultWin
        lose: view.imageResultLose
        draw: view.imageResultDraw
      }
      AppText {
        part: view.textWatcherResult
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: Theme.bigTitleSize
        font.bold: true
      }
      AppText {
        part: view.textReason
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        font.pixelSize: Theme.titleSize
        font.bold: true
      }
      AppText {
        part: view.textTopReason
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        ink: Theme.softInk
      }
      Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.gap
        AppText { part: view.textReward }
        AppIcon { name: "coin"; visible: view.textRewardNum.visible; color: Theme.softInk }
        AppText { part: view.textRewardNum; font.bold: true }
      }
      Item { width: 1; height: Theme.step }
      Row {
        width: parent.width
        spacing: Theme.gap
        readonly property real share: view.rematch.btnContinue.visible ? (width - spacing) / 2 : width
        AppButton { part: view.btnConfirm; width: parent.share; height: Theme.mainHeight }
        AppButton { part: view.rematch.btnContinue; text: qsTr("再来一局"); kind: "main"; width: parent.share }
      }
    }
  }
}
