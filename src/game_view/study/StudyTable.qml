import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Common
import Client.GameView

// How a game that is watched, replayed or recorded is laid out. In a wide window the board fills the height, and the
// players and what is put inside stand beside it; in a tall one it lies between the two.
Item {
  id: root
  required property UIBookPlayerViewBase view
  required property GamingPlayerInfo info
  property alias players: players.data
  property alias marks: board.data
  default property alias content: below.data
  property string outcome: ""      // where the players don't show it themselves
  property int phoneReserve: 322   // the height that the board leaves to all else
  property bool coversBoard: false // in a tall window the content is pulled up over it

  readonly property GamingCurScoreView score: view._curScoreView
  readonly property bool phone: view.phone
  readonly property bool wide: width > height
  readonly property real rim: phone ? Theme.step * 2 : Theme.blockGap
  readonly property real gap: phone ? Theme.step : Theme.gap
  readonly property real head: phone ? header.height : 16
  readonly property real boardSide: wide ? Math.min(height - 2 * head, width - 380 - 3 * rim)
                                         : Math.min(width - (phone ? 0 : 2 * rim), height - (phone ? phoneReserve : 480))
  readonly property real columnWidth: wide ? Math.min(520, width - boardSide - 3 * rim) : width - 2 * rim

  anchors.fill: parent

  Rectangle { anchors.fill: parent; color: Theme.window }
  PictureItem { anchors.fill: parent; source: root.view.background; cover: true; opacity: 0.5 }
  PageHeader {
    id: header
    view: root.view
    title: root.score.shown ? root.score.textSummary.text : root.info.textHandNum.text + (root.outcome ? " · " + root.outcome : "")
    note: root.score.shown ? root.score.textRule.text : root.info.textGameTitle.text
    AppButton { id: ruleButton; icon: "info"; kind: "quiet"; hint: "对局规则"; onClicked: root.info.btnRule.Press() }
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

    RowLayout { id: players; spacing: root.gap }
    GameInfoLine { visible: !root.phone; info: root.info; score: root.score; Layout.fillWidth: true }
    AppText { visible: !root.phone && text !== ""; text: root.outcome; font.bold: true; Layout.bottomMargin: Theme.step }
  }
  ColumnLayout {
    id: below
    x: top.x
    y: (root.wide || root.coversBoard ? top.y + top.height : board.y + board.height) + Theme.step
    width: root.columnWidth
    height: root.height - y - (root.phone ? root.gap : 16)
    spacing: root.gap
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
