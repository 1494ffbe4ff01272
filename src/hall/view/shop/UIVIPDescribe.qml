import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIVIPDescribeView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: Kit.text("VIP_Intro")
    Column {
      id: page
      width: parent.width
      spacing: Theme.blockGap
      Repeater {
        model: [["Badges/vip_jin", "金卡会员", "兑换商品打九折，并显示金卡标识。"],
                ["Badges/vip_baijin", "白金会员", "兑换商品打八折，并显示白金标识。"]]
        Row {
          id: kind
          required property var modelData
          spacing: Theme.gap
          ItemPicture { id: badge; source: kind.modelData[0] }
          Paragraph { width: page.width - badge.width - Theme.gap; title: kind.modelData[1]; text: kind.modelData[2] }
        }
      }
      AppLine { width: parent.width }
      Paragraph { title: "续费与更换"; text: "会员兑换后重新登录即可生效。续费会顺延有效期；到期之前不能更换会员种类。" }
    }
  }
}
