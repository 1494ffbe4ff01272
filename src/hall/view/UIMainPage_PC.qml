import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIMainPagePCView {
  id: view
  bgmType: UIBase.Hall
  readonly property bool tight: small || width < 1200
  readonly property int gap: tight ? Theme.blockGap : 24
  readonly property int doorColumns: 3
  cells: CellsIn(doorColumns, page.height - 240 - gap - 2 * doorPanel.padding, 1, doors.cellHeight)

  Item {
    id: page
    width: Math.min(parent.width - 2 * view.gap, 1680)
    height: Math.min(parent.height - 2 * view.gap, 960)
    anchors.centerIn: parent

    PlayerPanel {
      id: player
      view: view
      width: view.tight ? 248 : 276
      height: parent.height - (doorPanel.visible ? doors.foldedHeight + 2 * doorPanel.padding + view.gap : 0)
    }
    AppPanel {  // grows over the player's when it unfolds
      id: doorPanel
      visible: view.funcBtns.count > 0
      width: player.width
      height: doors.implicitHeight + 2 * padding
      anchors.bottom: parent.bottom
      DoorGrid { id: doors; anchors.fill: parent; view: view; mostColumns: view.doorColumns }
    }

    EntryCard {
      id: match
      part: view.btnMatch
      anchors.left: player.right
      anchors.leftMargin: view.gap
      readonly property real room: parent.width - player.width - 2 * view.gap
      width: Math.max(240, Math.min(room * 0.36, parent.height - 146))
      height: parent.height
      upright: true
      action: qsTr("开始匹配")
      title: qsTr("19 路对弈")
      note: qsTr("升降对局，按段位匹配对手")
      people: view.textMatchCount
      MiniBoard {
        width: parent.width
        black: "pd pp cc dc eb bd bc fq nc cj"
        white: "dd cd ec fc be ce dp cn qf qn"
      }
    }
    LiveList {
      list: view.viewList
      anchors { left: others.left; right: others.right; top: others.bottom; topMargin: view.gap; bottom: parent.bottom }
    }
    Flow {
      id: others
      anchors { left: match.right; leftMargin: view.gap; right: parent.right; top: parent.top }
      spacing: Theme.gap
      // Two rows, the upper one the longer.
      readonly property int inFirstRow: Math.ceil(visibleChildren.length / 2)
      component Small: EntryCard {
        readonly property int inRow: Array.from(others.visibleChildren).indexOf(this) < others.inFirstRow
                                     ? others.inFirstRow : others.visibleChildren.length - others.inFirstRow
        width: Math.floor((others.width + others.spacing) / Math.max(1, inRow)) - others.spacing
        height: view.tight ? 96 : 116
        titleSize: others.width < 420 ? Theme.nameSize : Theme.titleSize
        margin: others.width < 470 ? 12 : 16
      }

      Small {
        part: view.btn9_13Match
        title: qsTr("9 路 · 13 路")
        note: qsTr("几分钟一局")
        people: view.text9_13MatchCount
        MiniBoard { width: parent.width; lines: 9; black: "ee gc dg fe"; white: "cd gf ed ff" }
      }
      Small {
        part: view.btnFeiDao
        title: qsTr("九路飞刀")
        note: qsTr("触发后连下两手")
        people: view.textFeiDaoCount
        MiniBoard { width: parent.width; lines: 9; black: "gc ge eg"; white: "cc ce dg" }
      }
      Small {
        part: view.btnLAD
        title: qsTr("死活题对战")
        note: qsTr("先对先得")
        people: view.textLADCount
        MiniBoard { width: parent.width; lines: 9; black: "ba bb cb db ea"; white: "bc cc dc ec eb fa" }
      }
      Small {
        part: view.btnAI
        title: qsTr("人机对弈")
        note: qsTr("选好难度，马上开始")
        icon: "ai"
      }
      Small {
        part: view.btnFriend
        title: qsTr("好友约战")
        note: qsTr("协商规则，邀请好友")
        icon: "handshake"
      }
    }
  }
}
