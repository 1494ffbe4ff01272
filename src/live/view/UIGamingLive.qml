import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Chat
import Client.GameView
import Client.Live

UIGamingLiveView {
  id: view

  StudyTable {
    id: table
    readonly property ResultBoard result: info.imgResult
    readonly property bool trying: view._gamingTry.shown
    property bool pulledUp: false
    view: view
    info: view._playerInfo
    outcome: result.visible ? result.UP.text + result.Down.text + result.MID.text : ""
    coversBoard: pulledUp && !trying
    phoneReserve: Math.min(322, Math.round(height * 0.64))  // the lowest phones pull the panel up to read it
    players: [
      LivePlayer { face: table.info.left; clock: view._timer.left; score: table.score; timed: view.isTimed },
      LivePlayer { face: table.info.right; clock: view._timer.right; score: table.score; timed: view.isTimed }
    ]

    AppPanel {
      visible: !table.trying
      padding: view.phone ? Theme.step * 2 : Theme.gap
      topPadding: view.phone ? 0 : Theme.step
      Layout.fillWidth: true
      Layout.fillHeight: true
      contentItem: Item {
        AppTabs { id: tabs; tabs: view._toggleSwitchPage; width: parent.width; height: view.phone ? 34 : Theme.controlHeight }
        Row {
          anchors { right: parent.right; verticalCenter: tabs.verticalCenter }
          AppButton {
            readonly property bool narrow: tabs.width < 330  // four tabs leave it little
            part: view.btnToNewest
            text: narrow ? "最新" : "回到最新"
            kind: "quiet"
            selected: true
            height: 32
            width: narrow ? 36 : implicitWidth
            fontSize: Theme.secondarySize
          }
          AppButton {
            visible: !table.wide
            icon: table.pulledUp ? "down" : "up"
            hint: table.pulledUp ? "收起" : "展开"
            kind: "quiet"
            height: 32
            width: Theme.touchSize
            onClicked: table.pulledUp = !table.pulledUp
          }
        }
        Item {
          anchors { fill: parent; topMargin: tabs.height + table.gap }
          NarratePanel { narrate: view._narrate; anchors.fill: parent }
          Loader {
            active: view._winRateChart.shown
            anchors.fill: parent
            sourceComponent: WinRateChart { chart: view._winRateChart }
          }
          ChatPage { part: view._GamingChat; anchors.fill: parent }
          Loader {
            active: view._memberList.shown
            anchors.fill: parent
            sourceComponent: MemberList { part: view._memberList }
          }
        }
      }
    }
    TryPage { strip: view._gamingTry; note: "你摆的棋只有自己看得到" + (table.result.visible ? "。" : "，对局仍在继续。") }
    PlaybackBar { part: view._chessBookPlayer; Layout.fillWidth: true }
  }
}
