import QtQuick
import Client.Kit
import Client.Ui
import Client.Analysis

UIKairoScoreDetailView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "使用记录"
    AppList {
      width: parent ? parent.width : 0
      implicitHeight: 300
      part: view.loopView
      delegate: AppText { required property var row; height: 36; verticalAlignment: Text.AlignVCenter; text: row.text }
    }
  }
}
