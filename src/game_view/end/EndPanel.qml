import QtQuick
import Client.Kit
import Client.GameView

// The result of a game beside its final board: EndPanel { part: view._endNormal }
AppPanel {
  id: root
  required property GamingEndNormal part
  visible: part.shown
  padding: Theme.phone ? Theme.gap : Theme.blockGap

  component Face: Column {
    id: face
    required property EndFace side
    spacing: Theme.phone ? 1 : Theme.step
    AppHead {
      anchors.horizontalCenter: parent.horizontalCenter
      part: face.side.imageHead
      name: face.side.textName.text
      stone: face.side.stone
      size: Theme.phone ? 40 : 52
    }
    AppText {
      part: face.side.textName
      anchors.horizontalCenter: parent.horizontalCenter
      width: Math.min(implicitWidth, face.width)
      font.bold: true
    }
    AppText { part: face.side.textGrade; anchors.horizontalCenter: parent.horizontalCenter; ink: Theme.softInk
              font.pixelSize: Theme.secondarySize }
  }
  contentItem: Item {
    implicitHeight: column.implicitHeight
    Column {
      id: column
      width: parent.width
      anchors.verticalCenter: parent.verticalCenter
      spacing: Theme.phone ? Theme.step * 2 : Theme.gap
      AppText {
        visible: root.part.AIJudgeTitle.visible
        text: "AI判决"
        ink: Theme.softInk
        anchors.horizontalCenter: parent.horizontalCenter
      }
      Row {
        width: parent.width
        Face { side: root.part.left; width: (parent.width - seal.width) / 2 }
        ResultSeal {
          id: seal
          anchors.verticalCenter: parent.verticalCenter
          win: root.part.imageResultWin
          lose: root.part.imageResultLose
          draw: root.part.imageResultDraw
        }
        Face { side: root.part.right; width: (parent.width - seal.width) / 2 }
      }
      AppText {
        part: root.part.textResult
        visible: text !== ""
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: Theme.titleSize
        font.bold: true
      }
      Row {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: root.part.textReward.text !== "" || root.part.textRewardNum.visible
        spacing: Theme.gap
        AppText { part: root.part.textReward }
        AppIcon { name: "coin"; visible: root.part.textRewardNum.visible; color: Theme.softInk }
        AppText { part: root.part.textRewardNum; font.bold: true }
      }
      AppText {
        visible: root.part.textLeaveBet.visible
        text: "押注已结算"
        ink: Theme.softInk
        anchors.horizontalCenter: parent.horizontalCenter
      }
      Row {
        width: parent.width
        spacing: Theme.gap
        readonly property int count: (root.part.btnChessBook.visible ? 1 : 0) + (root.part.btnContinueGame.visible ? 1 : 0)
        readonly property real share: (width - (count - 1) * spacing) / Math.max(1, count)
        AppButton { part: root.part.btnChessBook; text: "查看棋谱"; width: parent.share; height: Theme.mainHeight }
        AppButton { part: root.part.btnContinueGame; text: "再来一局"; kind: "main"; width: parent.share }
      }
    }
  }
}
