import QtQuick
import Client.Kit
import Client.Ui
import Client.Problems

UILadRandomRecordView {
  id: view

  component Cells: Row {
    id: cells
    property var texts: []
    property color ink: Theme.ink
    height: 44
    Repeater {
      model: cells.texts.length
      AppText {
        required property int index
        width: cells.width * (index === 0 ? 0.28 : 0.18)
        anchors.verticalCenter: parent.verticalCenter
        horizontalAlignment: index === 0 ? Text.AlignLeft : Text.AlignHCenter
        text: cells.texts[index]
        ink: cells.ink
        font.pixelSize: cells.width < 300 ? Theme.noteSize : Theme.textSize
      }
    }
  }

  PageHeader { id: header; view: view; title: "做一题记录" }
  AppPanel {
    readonly property real rim: view.phone ? Theme.step * 2 : Theme.blockGap
    anchors { top: header.bottom; bottom: parent.bottom; margins: rim; horizontalCenter: parent.horizontalCenter }
    width: Math.min(720, parent.width - 2 * rim)
    topPadding: 0
    contentItem: Item {
      Cells { id: names; width: parent.width; texts: ["日期", "完成数", "答对数", "正确率", "平均难度"]; ink: Theme.softInk }
      AppLine { anchors.top: names.bottom; width: parent.width }
      AppList {
        anchors { fill: parent; topMargin: names.height + 1 }
        part: view.loopView
        emptyText: "还没有往日的记录，今天的成绩明天会记在这里"
        delegate: Cells {
          required property var row
          width: names.width
          texts: [row.TextDate, row.TextComplete, row.TextRightCount, row.TextRightRate, row.TextAverageHard]
        }
      }
    }
  }
}
