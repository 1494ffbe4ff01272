import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Problems

UIGamingLadRandomView {
  id: view

  component Figure: AppText {
    Layout.fillWidth: true
    Layout.preferredWidth: 1
    rich: true
    horizontalAlignment: Text.AlignHCenter
    lineHeight: table.wide ? 1.3 : 1
    ink: Theme.softInk
    font.pixelSize: table.wide ? Theme.textSize : Theme.secondarySize
  }

  ExerciseTable {
    id: table
    view: view
    leastBody: today.height
    AppPanel {
      id: today
      width: parent.width
      height: table.wide ? 84 : 56
      padding: Theme.step * 2
      contentItem: RowLayout {
        spacing: 0
        Figure { part: view.textNoRecord; text: "今天还没有做题"; lineHeight: 1 }
        Figure { part: view.textTodayFinish }
        Figure { part: view.textTodayRight }
        Figure { part: view.textTodayRightRate }
        Figure { part: view.textTodayAverageHard }
        AppButton { part: view.btnRecord; kind: "quiet"; text: "记录" }
      }
    }
  }
}
