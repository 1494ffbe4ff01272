import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// The AI's review of a record: ReviewPanel { review: view.kairoFupan }
Item {
  id: root
  required property GamingKairoFuPan review
  readonly property bool low: height < 220

  ColumnLayout {
    visible: !root.review.goFuPanShow.visible
    anchors.centerIn: parent
    width: Math.min(parent.width, 320)
    spacing: root.low ? Theme.step : Theme.gap
    AppIcon { visible: !root.low; name: "chart"; size: 40; color: Theme.softInk; Layout.alignment: Qt.AlignHCenter }
    AppText {
      visible: !root.low
      text: "让 AI 画出胜率和目差曲线，看看这盘棋输赢在哪里"
      ink: Theme.softInk
      wrapMode: Text.Wrap
      horizontalAlignment: Text.AlignHCenter
      Layout.fillWidth: true
    }
    AppButton { part: root.review.btnFuPan; visible: !root.review.requesting; kind: "main"; Layout.alignment: Qt.AlignHCenter }
    Row {
      visible: root.review.requesting
      spacing: Theme.step * 2
      Layout.alignment: Qt.AlignHCenter
      Layout.preferredHeight: Theme.mainHeight
      AppBusy { anchors.verticalCenter: parent.verticalCenter; size: 22 }
      AppText { anchors.verticalCenter: parent.verticalCenter; text: "AI 正在分析这盘棋…" }
    }
    RowLayout {
      spacing: 0
      Layout.alignment: Qt.AlignHCenter
      AppText { text: Kit.text("Kairo_Scorei_Total") + root.review.textScore.text; ink: Theme.softInk }
      AppButton { part: root.review.btnHelp; kind: "quiet"; icon: "help"; hint: Kit.text("Kairo_Score_Intro") }
    }
  }

  ColumnLayout {
    visible: root.review.goFuPanShow.visible
    anchors.fill: parent
    spacing: root.low ? Theme.step : Theme.step * 2
    WinRateChart {
      id: chart
      chart: root.review.chartWinRate
      description: root.low && root.review.textHandDes.visible ? root.review.textHandDes : chart.chart.textDes
      Layout.fillWidth: true
      Layout.fillHeight: true
      Layout.maximumHeight: 360
      Repeater {
        model: root.review.fuPanPointPool
        AppPressable {
          id: point
          required property var row
          required property int index
          x: row.x * parent.width - width / 2
          y: (1 - row.y) * parent.height - height / 2
          width: 16
          height: 16
          hint: "第 %1 手的推荐".arg(row.position)
          onClicked: root.review.fuPanPointPool.Press(index)
          Rectangle {
            anchors { fill: parent; margins: 2 }
            radius: width / 2
            color: Theme.good
            border { width: 2; color: Theme.whiteStone }
          }
        }
      }
      tools: [  // where there is no room below the chart
        AppButton {
          visible: root.low && part.visible
          part: root.review.btnLargestDrop
          text: "失误\n第%1手".arg(root.review.largestDropMove)
          fontSize: Theme.noteSize
          Layout.preferredWidth: 56
          Layout.preferredHeight: Theme.touchSize
        },
        AppButton { visible: root.low && part.visible; part: root.review.btnKairoRecommend; fontSize: Theme.noteSize; Layout.preferredWidth: 96; Layout.preferredHeight: Theme.touchSize }
      ]
    }
    RowLayout {
      visible: !root.low
      spacing: Theme.step * 2
      AppButton { part: root.review.btnLargestDrop; text: "最大失误 第%1手".arg(root.review.largestDropMove); Layout.fillWidth: true; Layout.preferredWidth: 1 }
      Item {  // where its button hides, the other one doesn't grow under the pointer
        implicitHeight: recommend.implicitHeight
        Layout.fillWidth: true
        Layout.preferredWidth: 1
        AppButton { id: recommend; anchors.fill: parent; part: root.review.btnKairoRecommend; icon: "ai" }
      }
    }
    Item {  // it keeps its room while it is empty, or the buttons above would jump from under the pointer
      visible: !root.low
      Layout.fillWidth: true
      Layout.preferredHeight: Math.max(notes.implicitHeight, 48)
      Column {
        id: notes
        width: parent.width
        spacing: Theme.step * 2
        AppText { part: root.review.textHandDes; visible: part.visible; wrapMode: Text.Wrap; width: parent.width }
        AppText {
          visible: root.review.tuiJianPointPool.count > 0
          text: root.review.textHandDes.visible ? "棋盘上 J 是推荐，点它看变化；S 是实战" : "棋盘上 S 是实战"
          ink: Theme.softInk
          font.pixelSize: Theme.noteSize
        }
      }
    }
    Item { visible: !root.low; Layout.fillHeight: true; Layout.preferredHeight: 0 }
  }
}
