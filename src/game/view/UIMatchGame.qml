import QtQuick
import Client.Kit
import Client.Ui
import Client.Game

UIMatchGameView {
  id: view
  PageHeader { id: header; view: view; title: "匹配" }
  AppPanel {
    id: sheet
    x: Theme.gap
    y: Math.max(header.height, (parent.height - height) / 2)
    width: parent.width - 2 * Theme.gap
    padding: Theme.blockGap
    MatchContent { view: view; width: sheet.availableWidth }
  }
}
