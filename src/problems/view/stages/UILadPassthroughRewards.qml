import QtQuick
import Client.Kit
import Client.Ui
import Client.Problems

UILadPassthroughRewardsView {
  id: view
  Timer {  // Enter goes on, but not the one that was on its way when it came
    interval: 800
    running: view.activeFocus
    onTriggered: goOn.forceActiveFocus()
  }
  PopupPanel {
    view: view
    titlePart: view.textTitle
    implicitWidth: 340
    Column {
      width: parent.width
      spacing: Theme.gap
      AppIcon { anchors.horizontalCenter: parent.horizontalCenter; name: "trophy"; size: 64; color: Theme.warning }
      AppText {
        anchors.horizontalCenter: parent.horizontalCenter
        text: "闯关成功"
        font.pixelSize: Theme.bigTitleSize
        font.bold: true
      }
      Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.step * 2
        AppIcon { anchors.verticalCenter: parent.verticalCenter; name: "coin"; size: 24; color: Theme.warningText }
        AppText { part: view.textCoin; ink: Theme.warningText; font.pixelSize: Theme.titleSize }
      }
      AppText { anchors.horizontalCenter: parent.horizontalCenter; part: view.textRankingList; ink: Theme.softInk }
      AppButton { id: goOn; focusShown: true; width: parent.width; part: view.btnContinue; kind: "main"; text: "继续闯关" }
    }
  }
}
