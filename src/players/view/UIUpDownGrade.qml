import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIUpDownRuleView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "升降级规则"
    implicitWidth: 420

    Column {
      width: parent.width
      spacing: Theme.blockGap
      Column {
        width: parent.width
        spacing: Theme.step * 2
        AppText { part: view.textCurGrade; font.pixelSize: Theme.nameSize; font.bold: true }
        AppText { part: view.textExplain; width: parent.width; wrapMode: Text.Wrap; ink: Theme.softInk; lineHeight: 1.3 }
      }
      Grid {
        id: cells
        width: parent.width
        columns: 2
        spacing: Theme.gap
        Repeater {
          model: [["升一级", view.textUp1], ["升两级", view.textUp2], ["降一级", view.textDown1], ["降两级", view.textDown2]]
          AppPanel {
            required property var modelData
            ground: Theme.raised
            width: (cells.width - Theme.gap) / 2
            contentItem: Column {
              spacing: Theme.step
              AppText { text: modelData[0]; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
              AppText { part: modelData[1]; font.pixelSize: Theme.titleSize }
            }
          }
        }
      }
    }
  }
}
