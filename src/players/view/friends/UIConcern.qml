import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIConcernView {
  id: view
  Rectangle { anchors.fill: parent; color: Theme.window }
  PageHeader { id: header; view: view; title: "关注列表" }
  ConcernList {
    part: view.loopView
    anchors { fill: parent; margins: Theme.step * 2; topMargin: header.height }
  }
}
