import QtQuick
import Client.Kit
import Client.GameView

// Crosses the board when a game begins.
Item {
  id: root
  required property GamingStartView part
  readonly property bool shown: part.shown
  visible: shown || late.running
  onShownChanged: if (!shown) late.start()
  implicitHeight: Theme.phone ? 88 : 112

  // Who clicks it away plays no stone, nor does who is a little late.
  MouseArea { anchors.fill: parent; onPressed: root.part.shown = false }
  Timer { id: late; interval: 400 }
  Rectangle {  // the words have little more than a second, so they stand there from the start
    anchors.fill: parent
    visible: root.shown
    color: Theme.tip
    Rectangle { width: parent.width * root.part.backImg.fillAmount; height: parent.height; color: Theme.onTip; opacity: 0.1 }
    Row {
      x: (root.width - width) / 2
      anchors.verticalCenter: parent.verticalCenter
      spacing: Theme.blockGap
      AppImage { part: root.part.imagePiece; width: 56; height: 56; anchors.verticalCenter: parent.verticalCenter }
      Column {
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.step
        AppText { part: root.part.textFirstColor; ink: Theme.onTip; font.pixelSize: root.width < 240 ? Theme.titleSize : Theme.bigTitleSize; font.bold: true }
        AppText { part: root.part.textType; ink: Theme.onTip }
      }
    }
  }
}
