import QtQuick
import Client.Kit
import Client.Ui

UITwelveTipView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  PopupPanel {
    view: view
    title: "适龄提示"
    AppText {
      width: parent.width
      wrapMode: Text.Wrap
      lineHeight: 1.4
      text: "本应用适合 12 周岁及以上的用户使用。\n\n对局、观战和聊天时请注意用眼和休息；未成年人请在监护人的陪同下使用，商城中的购买应得到监护人的同意。"
    }
  }
}
