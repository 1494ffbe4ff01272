import QtQuick
import Client.Kit
import Client.Ui
import Client.Game

UIMatchGameView {
  id: view
  PageHeader { view: view; title: "匹配" }
  AppPanel {
    id: sheet
    anchors.centerIn: parent
    width: parent.width - 2 * Theme.gap
    padding: Theme.blockGap
    MatchContent { view: view; width: sheet.availableWidth }
  }
}
