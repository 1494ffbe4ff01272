import QtQuick
import Client.Kit
import Client.Hall

// The games that can be watched, by kind, and the way to the search of records.
AppPanel {
  id: root
  required property LiveViewListNew list
  readonly property bool roomy: width > 560
  topPadding: Theme.step
  bottomPadding: Theme.step
  padding: Theme.phone ? Theme.step * 2 : Theme.gap

  contentItem: Item {
    AppText {
      id: caption
      x: Theme.step
      anchors.verticalCenter: tabs.verticalCenter
      text: "观战"
      font { pixelSize: Theme.phone ? Theme.nameSize : Theme.titleSize; bold: true }
    }
    AppTabs {
      id: tabs
      tabs: root.list.switcher
      anchors { left: caption.right; leftMargin: Theme.phone ? Theme.gap : Theme.blockGap }
      height: Theme.phone ? Theme.controlHeight : 48
      gap: Theme.phone ? Theme.step : Theme.gap
      leastWidth: Theme.touchSize
      line: false
    }
    Row {
      anchors { right: parent.right; verticalCenter: tabs.verticalCenter }
      spacing: Theme.step * 2
      AppText {
        anchors.verticalCenter: parent.verticalCenter
        visible: root.list.textWatchCount.visible && tabs.x + tabs.width + implicitWidth + Theme.touchSize < root.availableWidth
        text: "在线 " + root.list.textWatchCount.text + " 人"
        ink: Theme.softInk
        font.pixelSize: Theme.phone ? Theme.noteSize : Theme.secondarySize
      }
      AppInput { part: root.list.inputSearch; visible: root.roomy; placeholder: "搜索棋手或赛事"; width: 180; height: 36; y: 2 }
      AppButton { part: root.list.btnSearch; icon: "search"; hint: "搜索棋谱"; kind: "quiet"; height: 40; width: Theme.touchSize }
    }
    AppLine { anchors.top: tabs.bottom; width: parent.width }
    AppGrid {
      id: rooms
      part: root.list.loopView
      anchors { fill: parent; topMargin: tabs.height + Theme.step * (Theme.phone ? 1 : 2) }
      columns: 0
      minCellWidth: Math.max(310, width / 3 + 1)  // two columns at most
      cellHeight: Theme.phone ? 80 : root.height < 400 ? 92 : 104
      delegate: LiveRoomCard {
        required property int index
        width: rooms.cellWidth
        height: rooms.cellHeight
        onClicked: root.list.loopView.Press(index)
      }
    }
  }
}
