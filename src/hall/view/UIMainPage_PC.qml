import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Hall

// At the left the player and the doors; at the right the ways into a game, and below them the games to watch.
UIMainPagePCView {
  id: view
  bgmType: UIBase.Hall
  readonly property bool roomy: !small && width >= 1200 && height >= 720
  readonly property int gap: roomy ? Theme.blockGap : Theme.gap
  readonly property int leastDoorHeight: 64
  cells: doors.columns * Math.floor(doorPanel.availableHeight / leastDoorHeight)

  component Large: EntryCard {
    Layout.fillWidth: true
    Layout.preferredWidth: 1  // all alike
    Layout.preferredHeight: Math.round(Math.max(124, page.height * (view.roomy ? 0.255 : 0.22)))
    margin: view.roomy ? 24 : 16
    titleSize: page.width > 1060 ? Theme.bigTitleSize : Theme.titleSize
  }
  component Low: EntryCard {
    Layout.fillWidth: true
    Layout.preferredWidth: 1
    Layout.preferredHeight: Math.round(Math.max(64, page.height * (view.roomy ? 0.12 : 0.105)))
    margin: view.roomy ? 24 : 16
    titleSize: view.roomy ? Theme.titleSize : Theme.nameSize
  }

  Item {
    id: page
    readonly property int margin: view.roomy ? 24 : 16
    width: Math.min(parent.width - 2 * margin, 1520)
    height: Math.min(parent.height - 2 * margin, 880)
    anchors.centerIn: parent

    ColumnLayout {
      anchors { fill: parent; leftMargin: player.width + view.gap }
      spacing: view.gap
      RowLayout {
        spacing: view.gap
        Layout.fillHeight: false
        Large {
          part: view.btnMatch
          main: true
          title: "19 路对弈"
          note: "升降对局，计入段位"
          people: view.textMatchCount
          stones: [["black", 0, 1], ["white", 0.8, 0.72]]
        }
        Large {
          part: view.btn9_13Match
          title: "9 路 · 13 路"
          note: "小棋盘，几分钟一局"
          people: view.text9_13MatchCount
          stones: [["white", 0, 0.8], ["black", 0.64, 0.58]]
        }
        Large {
          part: view.btnFeiDao
          title: "九路飞刀"
          note: "触发后连下两手"
          people: view.textFeiDaoCount
          readonly property string twice: Theme.dark ? "white" : "black"
          stones: [[twice, 0, 0.8], [twice, 0.64, 0.58]]
        }
      }
      RowLayout {
        spacing: view.gap
        Layout.fillHeight: false
        Low { part: view.btnAI; title: "人机对弈"; note: "选好难度，马上开始"; icon: "ai" }
        Low { part: view.btnFriend; title: "好友约战"; note: "协商规则，邀请好友"; icon: "handshake" }
        Low { part: view.btnLAD; title: "死活题"; note: "做题、闯关、对战"; people: view.textLADCount; icon: "problem" }
      }
      LiveList { list: view.viewList; Layout.fillWidth: true; Layout.fillHeight: true }
    }

    PlayerPanel {
      id: player
      view: view
      roomy: view.roomy
      width: Math.round(Math.max(244, Math.min(page.width * 0.225, 340)))
    }
    AppPanel {
      id: doorPanel
      visible: view.funcBtns.count > 0
      anchors { top: player.bottom; topMargin: view.gap; bottom: parent.bottom }
      width: player.width
      padding: view.roomy ? Theme.gap : Theme.step * 2
      AppScroll {  // only when more doors are unfolded than the window has room for
        anchors.fill: parent
        interactive: contentHeight > height
        DoorGrid {
          id: doors
          view: view
          width: parent.width
          readonly property int room: Math.floor(doorPanel.availableHeight / view.leastDoorHeight)  // for rows
          cellHeight: Math.max(view.leastDoorHeight, Math.floor(doorPanel.availableHeight / Math.max(rows, Math.min(room, 4))))
          HideOnClickOutside { visible: view.toggleMore.isOn; scrollWheel: false; onPressedOutside: view.DelayCloseTogMore() }
        }
      }
    }
  }
}
