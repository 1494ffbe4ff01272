import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIHelpView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "帮助"
    implicitWidth: 720
    Column {
      width: parent.width
      spacing: Theme.blockGap
      Paragraph { title: "怎样开始一盘棋"; text: "在主页选择棋盘大小和场次，系统会按棋力为你匹配对手。想先练练手，可以选择人机对弈。" }
      Paragraph { title: "怎样落子"; text: "点击棋盘上的交叉点。打开落子确认后，可以先调整位置，再按确认按钮落子。" }
      Paragraph { title: "怎样结束对局"; text: "双方各停一手或申请数子后，由系统计算胜负。也可以提出和棋，或者认输；用时和读秒都用完会被判负。" }
      Paragraph { title: "升级与降级"; text: "最近若干盘升降对局的胜负决定棋力。点击自己的头像，可以看到还差几盘。" }
      Paragraph { title: "金币与钻石"; text: "钻石可以在商城兑换金币、会员和道具。兑换到的道具放在背包里，随时可以使用。" }
      Paragraph { title: "遇到问题"; text: "可以在主页呼叫网管，或者在设置中提交意见反馈。" }
    }
  }
}
