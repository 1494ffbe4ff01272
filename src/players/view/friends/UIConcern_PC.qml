import QtQuick
import Client.Kit
import Client.Players

UIConcernView {
  id: view
  Rectangle { anchors.fill: parent; color: Theme.window }
  ConcernList {
    part: view.loopView
    anchors { top: parent.top; bottom: parent.bottom; horizontalCenter: parent.horizontalCenter; margins: Theme.blockGap }
    width: Math.min(parent.width - 2 * Theme.blockGap, 960)
  }
}
