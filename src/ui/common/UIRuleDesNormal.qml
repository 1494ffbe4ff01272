import QtQuick
import Client.Common
import Client.Kit
import Client.Ui

UIRuleDesNormalView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    titlePart: view.textTitle
    implicitWidth: 480
    Column {
      width: parent.width
      spacing: Theme.gap
      Repeater {
        model: view.lines
        AppText {
          required property var row
          width: parent.width
          rich: true
          text: row.text
          wrapMode: Text.Wrap
          lineHeight: 1.3
          font.pixelSize: Math.round(Theme.textSize * view.size / 22)
        }
      }
    }
  }
}
