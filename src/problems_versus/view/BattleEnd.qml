import QtQuick
import Client.Common
import Client.Kit
import Client.Ui
import Client.ProblemsVersus

// The page that follows a battle.
Item {
  id: root
  required property UIBase view
  required property GamingEndLAD part
  visible: part.shown
  anchors.fill: parent

  PageHeader {
    id: header
    view: root.view
    ShareBtn {}
  }
  Column {
    anchors.horizontalCenter: parent.horizontalCenter
    y: header.height + Math.max(0, (parent.height - header.height - height) / 3)
    width: Math.min(480, parent.width - 2 * Theme.gap)
    spacing: root.view.phone ? Theme.gap : Theme.blockGap

    Column {
      id: summary
      width: parent.width
      spacing: Theme.step
      AppIcon {
        anchors.horizontalCenter: parent.horizontalCenter
        name: root.part.isFirst ? "trophy" : "flag"
        size: root.view.phone ? 44 : 64
        color: root.part.isFirst ? Theme.warning : Theme.softInk
      }
      AppText {
        anchors.horizontalCenter: parent.horizontalCenter
        part: root.part.textMyRank
        font { pixelSize: Theme.clockSize; bold: true }
      }
      AppText { anchors.horizontalCenter: parent.horizontalCenter; part: root.part.textTitle; ink: Theme.softInk }
      Row {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: root.part.textAddCoin.visible
        spacing: Theme.step
        AppIcon { anchors.verticalCenter: parent.verticalCenter; name: "coin"; color: Theme.warningText }
        AppText { part: root.part.textAddCoin; ink: Theme.warningText; font.pixelSize: Theme.nameSize }
      }
    }
    RankList {
      part: root.part.playerRankPool
      width: parent.width
      height: Math.min(implicitHeight, root.height - header.height - summary.height - Theme.mainHeight - 3 * parent.spacing)
    }
    Row {
      spacing: Theme.gap
      readonly property real half: (parent.width - spacing) / 2
      AppButton { part: root.part.btnGoWrong; text: "我的错题"; width: parent.half; height: Theme.mainHeight }
      AppButton {
        part: root.part.togContinue
        kind: root.part.togContinue.isOn ? "" : "main"
        text: root.part.textXuZhan.text
        width: parent.half
        implicitHeight: Theme.mainHeight
        onClicked: root.part.togContinue.Press()
      }
    }
  }
}
