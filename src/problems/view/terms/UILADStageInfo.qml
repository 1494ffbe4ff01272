import QtQuick
import Client.Kit
import Client.Ui
import Client.Problems

UILADStageInfoView {
  id: view

  component Note: AppText {
    width: parent.width
    horizontalAlignment: Text.AlignHCenter
    wrapMode: Text.Wrap
    ink: Theme.softInk
  }

  PopupPanel {
    view: view
    titlePart: view._Title
    implicitWidth: 340
    Column {
      width: parent.width
      spacing: Theme.blockGap
      Column {
        visible: view._FirstLand.visible
        width: parent.width
        spacing: Theme.step * 2
        Note { text: "过关奖励" }
        Row {
          anchors.horizontalCenter: parent.horizontalCenter
          spacing: Theme.step * 2
          AppIcon { anchors.verticalCenter: parent.verticalCenter; name: "coin"; size: 28; color: Theme.warningText }
          AppText { part: view._Gold; ink: Theme.warningText; font.pixelSize: Theme.bigTitleSize }
        }
        Note { visible: view._YlQimage.visible; text: "已领取"; ink: Theme.goodText }
      }
      Note { visible: view._SecondLand.visible; text: "按你的段位从这一关开始，奖励包含前面的所有关卡" }
      Note { visible: view._MidLand.visible; text: "这一期已经结束，你没有闯到这一关" }
      AppButton { width: parent.width; part: view._button; kind: "main" }
    }
  }
}
