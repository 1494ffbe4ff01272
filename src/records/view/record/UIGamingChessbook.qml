import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Common
import Client.GameView
import Client.Records

// In a wide window the board fills the height and all else stands beside it; in a tall one it lies between the players
// and the pages.
UIGamingChessbookView {
  id: view
  readonly property bool wide: width > height
  readonly property real rim: phone ? Theme.step * 2 : Theme.blockGap
  readonly property real gap: phone ? Theme.step : Theme.gap
  readonly property real head: phone ? header.height : 16
  readonly property real boardSide: wide ? Math.min(height - 2 * head, width - 400 - 3 * rim)
                                         : Math.min(width - (phone ? 0 : 2 * rim), height - (phone ? 292 : 480))
  readonly property real columnWidth: wide ? Math.min(560, width - boardSide - 3 * rim) : width - 2 * rim

  useBgChange: true
  onVisibleChanged: if (visible) justShown.restart()

  Rectangle { anchors.fill: parent; color: Theme.window }
  PictureItem { anchors.fill: parent; source: view.background; cover: true; opacity: 0.5 }

  PageHeader {
    id: header
    view: view
    title: view.curScoreView.shown ? view.curScoreView.textSummary.text : view.playerInfo.textHandNum.text
    AppButton { id: ruleButton; icon: "info"; kind: "quiet"; hint: qsTr("对局规则"); onClicked: view.playerInfo.btnRule.Press() }
    ShareBtn {}
    SettingBtn {}
  }

  GoBoard {
    id: board
    part: view.chessBoard
    x: view.wide ? Math.max(view.rim, (view.width - width - view.rim - view.columnWidth) / 2) : (view.width - width) / 2
    y: view.wide ? view.head : top.y + top.height + view.gap
    width: view.boardSide
    height: width
    AdviceMarksLayer { board: view.chessBoard; part: view.kairoFupan.tuiJianPointPool }
    AdviceMarksLayer { board: view.chessBoard; part: view.gamingTry.tuiJianPointPool }
    // The second half of a double click on a list's card must not try a stone.
    MouseArea { anchors.fill: parent; visible: justShown.running }
    Timer { id: justShown; interval: 400; running: true }
  }

  ColumnLayout {
    id: top
    x: view.wide ? board.x + board.width + view.rim : view.rim
    y: view.head
    z: 1
    width: view.columnWidth
    spacing: Theme.step
    AppPanel {
      padding: view.phone ? 0 : Theme.gap
      ground: view.phone ? "transparent" : Theme.panel
      frame: view.phone ? "transparent" : Theme.line
      Layout.fillWidth: true
      contentItem: RecordPlayers { info: view.playerInfo; score: view.curScoreView }
    }
    GameInfoLine { visible: !view.phone; info: view.playerInfo; score: view.curScoreView; Layout.fillWidth: true }
  }

  ColumnLayout {
    x: top.x
    y: (view.wide ? top.y + top.height : board.y + board.height) + Theme.step
    width: view.columnWidth
    height: view.height - y - (view.phone ? view.gap : 16)
    spacing: view.gap
    AppPanel {
      visible: !view.gamingTry.shown
      padding: view.phone ? Theme.step : Theme.gap
      leftPadding: view.phone ? Theme.step * 2 : Theme.gap
      Layout.fillWidth: true
      Layout.fillHeight: true
      contentItem: RecordPages { view: view }
    }
    TryStrip { strip: view.gamingTry; Layout.fillWidth: true }
    AppText {
      visible: view.gamingTry.shown
      text: qsTr("在棋盘上继续落子，或者用下面的按钮前后查看。试下不会改动棋谱。")
      ink: Theme.softInk
      wrapMode: Text.Wrap
      horizontalAlignment: Text.AlignHCenter
      verticalAlignment: Text.AlignVCenter
      Layout.fillWidth: true
      Layout.fillHeight: true
    }
    PlaybackBar { part: view.bookPlayer; Layout.fillWidth: true }
  }

  Loader {  // on phones the rule hangs from the header
    active: view.phone
    z: 2
    anchors { right: parent.right; rightMargin: view.rim }
    y: header.height
    sourceComponent: RulePopup { info: view.playerInfo; opener: ruleButton }
  }
  QuickMenuPanel { part: view.playerInfo.QMenu }
}
