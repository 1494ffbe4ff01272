import QtQuick
import Client.Kit
import Client.GameView

// Crosses the board when a game begins.
Item {
  id: root
  required property GamingStartView part
  visible: part.shown
  implicitHeight: Theme.phone ? 88 : 112

  Rectangle {  // uncovers the words as it fills
    width: parent.width * root.part.backImg.fillAmount
    height: parent.height
    color: Theme.tip
    clip: true
    Row {
      x: (root.width - width) / 2
      anchors.verticalCenter: parent.verticalCenter
      spacing: Theme.blockGap
      AppImage { part: root.part.imagePiece; width: 56; height: 56; anchors.verticalCenter: parent.verticalCenter }
      Column {
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.step
        AppText { part: root.part.textFirstColor; ink: Theme.onTip; font.pixelSize: Theme.bigTitleSize; font.bold: true }
        AppText { part: root.part.textType; ink: Theme.onTip }
      }
    }
  }
}
