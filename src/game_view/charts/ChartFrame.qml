import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// A chart with its description, scales and handle; a click or a drag in it moves the board. What is put inside lies
// on the picture.
ColumnLayout {
  id: root
  required property GamingChartBase chart
  property UIText description: chart.textDes
  property string emptyText: "还没有数据"
  property bool rateScale: true
  property bool leadScale: false
  property bool hidesMove: false
  property alias redAndBlue: picture.redAndBlue
  property alias tools: tools.data    // beside the description
  property alias legend: legend.data  // below the picture, where there is room
  default property alias marks: above.data
  readonly property bool low: height < 170
  // A line may break before the lead, but not within a figure.
  readonly property string words: description.text.replace(/胜率 /g, "胜率\u00a0").replace(/目\)/g, "\u2060目)")
                                                  .replace("，推荐", low ? "\n推荐" : "，推荐")

  component Ruler: Item {
    id: ruler
    property var labels: []
    property color ink: Theme.softInk
    property int alignment: Text.AlignRight
    implicitWidth: 22
    Layout.fillHeight: true
    Repeater {
      model: ruler.labels
      AppText {
        required property string modelData
        required property int index
        visible: index % 2 === 0 || ruler.height > 100
        y: Math.max(-3, Math.min(ruler.height - height + 3, ruler.height * index / 4 - height / 2))
        width: ruler.width
        horizontalAlignment: ruler.alignment
        text: modelData
        ink: ruler.ink
        font.pixelSize: Theme.noteSize
      }
    }
  }

  spacing: root.low ? Theme.step : Theme.step * 2

  RowLayout {
    spacing: Theme.step
    Layout.fillHeight: false
    AppText {
      text: root.hidesMove ? root.words.replace(/^第 \d+ 手\s+/, "") : root.words
      wrapMode: Text.Wrap
      elide: Text.ElideNone
      verticalAlignment: Text.AlignVCenter
      Layout.fillHeight: true
      font.pixelSize: root.low ? Theme.noteSize : Theme.textSize
      Layout.fillWidth: true
    }
    RowLayout { id: tools; spacing: Theme.step; Layout.fillWidth: false }
  }
  RowLayout {
    spacing: Theme.step
    Layout.preferredHeight: 360
    Layout.maximumHeight: 360  // a curve is read along its width
    Ruler { visible: root.rateScale; labels: ["100", "75", "50", "25", "0"] }
    ChartItem {
      id: picture
      chart: root.chart
      Layout.fillWidth: true
      Layout.fillHeight: true
      Accessible.role: Accessible.Chart
      Accessible.name: root.description.text
      AppText { visible: root.chart.empty; anchors.centerIn: parent; anchors.verticalCenterOffset: -height; text: root.emptyText; color: Theme.blackStone }
      MouseArea {
        anchors { fill: parent; leftMargin: -Theme.gap; rightMargin: -Theme.gap }
        preventStealing: true
        cursorShape: root.chart.empty ? Qt.ArrowCursor : Qt.PointingHandCursor
        onPressed: mouse => root.chart.Point((mouse.x - Theme.gap) / picture.width)
        onPositionChanged: mouse => root.chart.Point((mouse.x - Theme.gap) / picture.width)
      }
      Rectangle {
        visible: !root.chart.empty
        x: Math.round(root.chart.handle * picture.width) - 1
        width: 2
        height: parent.height
        color: Theme.accent
        Rectangle { x: -4; y: parent.height - 5; width: 10; height: 10; radius: 5; color: Theme.accent }
      }
      Item { id: above; anchors.fill: parent }
    }
    Ruler { visible: root.leadScale; labels: ["10", "5", "0", "-5", "-10"]; alignment: Text.AlignLeft }
  }
  Row { id: legend; visible: !root.low && children.length > 0; spacing: Theme.gap; Layout.alignment: Qt.AlignHCenter }
  Item { visible: !root.low; Layout.fillHeight: true }
}
