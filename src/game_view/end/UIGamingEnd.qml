import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.GameView

UIGamingEndView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  component Line: AppText {
    Layout.fillWidth: true
    horizontalAlignment: Theme.phone ? Text.AlignLeft : Text.AlignHCenter
    wrapMode: Text.Wrap
  }

  PopupPanel {
    view: view
    title: "对局结束"
    implicitWidth: 380
    frame: Theme.softInk  // the mask is too faint to set it off
    contentMargin: view.phone ? Theme.gap : Theme.blockGap
    // Beside the final board and below the line that tells the result, whose lower edge is at 232; on phones low enough
    // to lie below the board.
    readonly property real lowest: (view.height - height) / 2 - Theme.step * 2
    anchors.horizontalCenterOffset: view.phone ? 0 : Math.min(view.width * 0.3, (view.width - width) / 2 - Theme.blockGap)
    anchors.verticalCenterOffset: view.phone ? lowest : Math.min(lowest, Math.max(Theme.blockGap, 236 - (view.height - height) / 2))

    Column {
      width: parent.width
      spacing: view.phone ? Theme.step * 2 : Theme.blockGap
      GridLayout {
        width: parent.width
        columns: view.phone ? 3 : 1
        rowSpacing: Theme.gap
        columnSpacing: Theme.gap
        ResultSeal {
          Layout.alignment: Qt.AlignCenter
          Layout.preferredWidth: view.phone ? 48 : implicitWidth
          Layout.preferredHeight: Layout.preferredWidth
          win: view.imageResultWin
          lose: view.imageResultLose
          draw: view.imageResultDraw
        }
        AppText { part: view.textWatcherResult; font.pixelSize: Theme.bigTitleSize; font.bold: true; Layout.alignment: Qt.AlignCenter }
        ColumnLayout {
          spacing: view.phone ? 0 : Theme.step * 2
          Line {
            text: view.textReason.text.replace(/胜\d\S*$/, margin => Array.from(margin).join("\u2060"))  // in one line
            font { pixelSize: view.phone ? Theme.nameSize : Theme.titleSize; bold: true }
          }
          Line { part: view.textTopReason; ink: Theme.softInk; font.pixelSize: view.phone ? Theme.noteSize : Theme.textSize }
        }
        GridLayout {
          visible: view.textReward.text !== "" && view.textReward.visible || view.textRewardNum.visible
          columns: view.phone ? 1 : 2
          rowSpacing: 0
          columnSpacing: Theme.gap
          Layout.alignment: Qt.AlignCenter
          Layout.fillWidth: false
          AppText { part: view.textReward; Layout.alignment: Qt.AlignRight }
          Row {
            visible: view.textRewardNum.visible
            spacing: Theme.step
            AppIcon { name: "coin"; size: 18; color: Theme.softInk; anchors.verticalCenter: parent.verticalCenter }
            AppText { part: view.textRewardNum; font.bold: true }
          }
        }
      }
      Row {
        width: parent.width
        spacing: Theme.gap
        readonly property real share: view.rematch.btnContinue.visible ? (width - spacing) / 2 : width
        AppButton { part: view.btnConfirm; width: parent.share; height: Theme.mainHeight }
        AppButton { part: view.rematch.btnContinue; text: "再来一局"; kind: "main"; width: parent.share }
      }
    }
  }
}
