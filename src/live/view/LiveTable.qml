import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Common
import Client.Chat
import Client.GameView
import Client.Live

// How a watched game is laid out. In a wide window the board fills the height and all else stands beside it; in a tall
// one it lies between the players and the pages, which can be pulled up over it.
Item {
  id: root
  required property UIGamingLiveView view
  readonly property GamingPlayerInfo info: view._playerInfo
  readonly property bool phone: view.phone
  readonly property bool wide: width > height
  readonly property bool trying: view._gamingTry.shown
  readonly property real rim: phone ? Theme.step * 2 : Theme.blockGap
  readonly property real gap: phone ? Theme.step : Theme.gap
  readonly property real head: phone ? header.height : 16
  readonly property real boardSide: wide ? Math.min(height - 2 * head, width - 400 - 3 * rim)
                                         : Math.min(width - (phone ? 0 : 2 * rim), height - (phone ? 322 : 480))
  readonly property real columnWidth: wide ? Math.min(560, width - boardSide - 3 * rim) : width - 2 * rim
  property bool pulledUp: false
  anchors.fill: parent

  Rectangle { anchors.fill: parent; color: Theme.window }
  PictureItem { anchors.fill: parent; source: root.view.background; cover: true; opacity: 0.5 }

  PageHeader {
    id: header
    view: root.view
    title: root.view._curScoreView.shown ? root.view._curScoreView.textSummary.text
                                         : root.info.textHandNum.text + (outcome.text ? " · " + outcome.text : "")
    AppButton { id: ruleButton; icon: "info"; kind: "quiet"; hint: qsTr("对局规则"); onClicked: root.info.btnRule.Press() }
    ShareBtn {}
    SettingBtn {}
  }

  GoBoard {
    id: board
    part: root.view.chessBoard
    x: root.wide ? Math.max(root.rim, (root.width - width - root.rim - root.columnWidth) / 2) : (root.width - width) / 2
    y: root.wide ? Math.max(root.head, Math.round((root.height - height) / 2)) : top.y + top.height + root.gap
    width: root.boardSide
    height: width
  }

  ColumnLayout {
    id: top
    x: root.wide ? board.x + board.width + root.rim : root.rim
    y: root.head
    z: 1
    width: root.columnWidth
    spacing: Theme.step
    RowLayout {
      spacing: root.gap
      LivePlayer { face: root.info.left; clock: root.view._timer.left; score: root.view._curScoreView }
      LivePlayer { face: root.info.right; clock: root.view._timer.right; score: root.view._curScoreView }
    }
    GameInfoLine { visible: !root.phone; info: root.info; score: root.view._curScoreView; Layout.fillWidth: true }
    AppText {
      id: outcome
      readonly property ResultBoard result: root.info.imgResult
      visible: !root.phone && text !== ""
      text: result.visible ? result.UP.text + result.Down.text + result.MID.text : ""
      font.bold: true
      Layout.bottomMargin: Theme.step
    }
  }

  ColumnLayout {
    x: top.x
    y: (root.wide || root.pulledUp && !root.trying ? top.y + top.height : board.y + board.height) + Theme.step
    width: root.columnWidth
    height: root.height - y - (root.phone ? root.gap : 16)
    spacing: root.gap

    AppPanel {
      visible: !root.trying
      padding: root.phone ? Theme.step * 2 : Theme.gap
      topPadding: root.phone ? 0 : Theme.step
      Layout.fillWidth: true
      Layout.fillHeight: true
      contentItem: Item {
        AppTabs { id: tabs; tabs: root.view._toggleSwitchPage; width: parent.width; height: root.phone ? 34 : Theme.controlHeight }
        Row {
          anchors { right: parent.right; verticalCenter: tabs.verticalCenter }
          AppButton { part: root.view.btnToNewest; text: qsTr("回到最新"); kind: "quiet"; selected: true; height: 32; fontSize: Theme.secondarySize }
          AppButton {
            visible: !root.wide
            icon: root.pulledUp ? "down" : "up"
            hint: root.pulledUp ? qsTr("收起") : qsTr("展开")
            kind: "quiet"
            height: 32
            width: Theme.touchSize
            onClicked: root.pulledUp = !root.pulledUp
          }
        }
        Item {
          anchors { fill: parent; topMargin: tabs.height + root.gap }
          NarratePanel { narrate: root.view._narrate; anchors.fill: parent }
          Loader {
            active: root.view._winRateChart.shown
            anchors.fill: parent
            sourceComponent: WinRateChart { chart: root.view._winRateChart }
          }
          ChatPage { part: root.view._GamingChat; anchors.fill: parent }
          Loader {
            active: root.view._memberList.shown
            anchors.fill: parent
            sourceComponent: MemberList { part: root.view._memberList }
          }
        }
      }
    }
    TryStrip { strip: root.view._gamingTry; Layout.fillWidth: true }
    AppText {
      visible: root.trying
      text: qsTr("试下只有你自己看得到，对局仍在继续。")
      ink: Theme.softInk
      wrapMode: Text.Wrap
      horizontalAlignment: Text.AlignHCenter
      verticalAlignment: Text.AlignVCenter
      Layout.fillWidth: true
      Layout.fillHeight: true
    }
    PlaybackBar { part: root.view._chessBookPlayer; Layout.fillWidth: true }
  }

  Loader {  // on phones the rule hangs from the header
    active: root.phone
    z: 2
    anchors { right: parent.right; rightMargin: root.rim }
    y: header.height
    sourceComponent: RulePopup { info: root.info; opener: ruleButton }
  }
  QuickMenuPanel { part: root.info.QMenu }
}
