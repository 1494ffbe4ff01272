import QtQuick
import Client.Kit
import Client.Game

// The search for an opponent: our stone lies there, the other one is still coming.
Column {
  id: root
  required property UIMatchGameView view
  spacing: Theme.blockGap

  Item {
    width: parent.width
    height: 96
    PictureItem {
      source: "Board/black"
      width: 84
      height: 84
      x: parent.width / 2 - 70
      anchors.verticalCenter: parent.verticalCenter
    }
    PictureItem {
      source: "Board/white"
      width: 84
      height: 84
      x: parent.width / 2 - 4
      anchors.verticalCenter: parent.verticalCenter
      SequentialAnimation on opacity {
        running: root.view.visible
        loops: Animation.Infinite
        NumberAnimation { from: 1; to: 0.25; duration: 900; easing.type: Easing.InOutSine }
        NumberAnimation { from: 0.25; to: 1; duration: 900; easing.type: Easing.InOutSine }
      }
    }
  }
  Column {
    width: parent.width
    spacing: Theme.step
    AppText {
      anchors.horizontalCenter: parent.horizontalCenter
      part: root.view.textTitle
      font.pixelSize: Theme.bigTitleSize
      font.bold: true
    }
    AppText { anchors.horizontalCenter: parent.horizontalCenter; part: root.view.textDes; ink: Theme.softInk }
  }
  Rectangle {
    width: parent.width
    height: 52
    radius: Theme.radius
    color: Theme.raised
    border.color: Theme.line
    Row {
      anchors.centerIn: parent
      spacing: Theme.phone ? Theme.gap : Theme.blockGap
      AppText { part: root.view.textInfo_1; font.pixelSize: Theme.secondarySize }
      AppText { part: root.view.textInfo_2; font.pixelSize: Theme.secondarySize }
      AppText { part: root.view.textInfo_3; font.pixelSize: Theme.secondarySize }
    }
  }
  AppText {
    anchors.horizontalCenter: parent.horizontalCenter
    part: root.view.textMatchingTip
    font.pixelSize: Theme.nameSize
  }
  AppButton {
    anchors.horizontalCenter: parent.horizontalCenter
    width: 180
    height: Theme.mainHeight
    part: root.view.btnCancel
    text: "取消匹配"
  }
}
