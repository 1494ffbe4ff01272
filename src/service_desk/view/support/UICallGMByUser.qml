import QtQuick
import Client.Kit
import Client.Ui
import Client.ServiceDesk

UICallGMByUserView {
  id: view
  PageSheet {
    view: view
    title: "网管"
    SupportTalk {
      part: view.chat
      anchors.fill: parent
      emptyText: "遇到问题可以在这里给网管留言\n也可以发送图片或视频"
      AppButton { part: view.chat.btnOpenFolder; icon: "picture"; kind: "quiet"; hint: "发送图片或视频" }
    }
  }
}
