import QtQuick
import Client.Kit
import Client.Players

UIConcernView {
  id: view
  Rectangle { anchors.fill: parent; color: Theme.window }
  AppText {
    id: heading
    x: list.x + Theme.step
    y: Theme.blockGap
    height: Theme.controlHeight
    verticalAlignment: Text.AlignVCenter
    text: "关注列表"
    font { pixelSize: Theme.bigTitleSize; bold: true }
  }
  ConcernList {
    id: list
    part: view.loopView
    anchors { top: heading.bottom; topMargin: Theme.step * 2; bottom: parent.bottom; horizontalCenter: parent.horizontalCenter }
    width: Math.min(parent.width - 2 * Theme.blockGap, 1240)
  }
}
