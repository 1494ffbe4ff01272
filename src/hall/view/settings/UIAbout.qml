import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIAboutView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "关于"
    implicitWidth: 360
    Column {
      width: parent.width
      spacing: Theme.step * 2
      bottomPadding: Theme.gap
      Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: -Theme.gap
        PictureItem { source: "Board/white"; width: 64; height: 64 }
        PictureItem { source: "Board/black"; width: 64; height: 64 }
      }
      AppText { anchors.horizontalCenter: parent.horizontalCenter; text: "科翎围棋"; font.pixelSize: Theme.bigTitleSize; font.bold: true }
      AppText { anchors.horizontalCenter: parent.horizontalCenter; part: view.textVersion; ink: Theme.softInk }
    }
  }
}
