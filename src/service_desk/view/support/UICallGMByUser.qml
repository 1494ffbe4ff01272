import QtQuick
import Client.Kit
import Client.Ui
import Client.ServiceDesk

UICallGMByUserView {
  id: view
  Rectangle { anchors.fill: parent; color: Theme.window }
  PageHeader { id: header; view: view; title: "网管" }
  AppPanel {
    id: sheet
    readonly property int margin: Theme.phone ? Theme.step * 2 : Theme.blockGap
    anchors { top: header.bottom; bottom: parent.bottom; horizontalCenter: parent.horizontalCenter; margins: margin }
    width: Math.min(parent.width - 2 * margin, 760)
  }
  SupportTalk {
    part: view.chat
    anchors { fill: sheet; margins: Theme.phone ? Theme.step * 2 : Theme.gap }
    emptyText: "遇到问题可以在这里给网管留言，也可以发送图片或视频"
    AppButton { part: view.chat.btnOpenFolder; icon: "picture"; kind: "quiet"; hint: "发送图片或视频" }
  }
}
