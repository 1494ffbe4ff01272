import QtQuick
import Client.Common
import Client.Kit
import Client.Ui
import Client.GameView

// How every game is laid out. In a wide window the board fills the height, and the players, the pages put inside, the
// buttons and the main action stand beside it; in a tall one the board has the whole width, between the players.
// On phones the pages are a sheet that the header opens.
Item {
  id: root
  required property UIGamingViewBase view
  required property GamingPlayerInfo info
  required property GamingTimer timer
  required property GamingFuncBtns buttons
  property GamingCurScoreView score: null
  property GamingStartView banner: null
  property GamingEndNormal end: null    // takes the place of the buttons once the game is over
  property ChessBookPlayer playback: null  // for who only looks on: it takes the place of the turn's bar
  property ToggleSwitchPage tabs: null  // of the pages
  property string pagesNote: ""         // beside the phone's button that opens them
  property bool pagesNews: false        // something new waits in them
  default property alias pages: holder.data

  readonly property bool wide: width > height
  readonly property bool phone: view.phone
  readonly property real rim: phone ? 8 : Theme.blockGap
  readonly property real head: phone ? header.height : 16
  readonly property real gap: phone ? Theme.step : Theme.gap
  readonly property bool hasPages: holder.children.length > 0
  readonly property bool sheetOpen: view.sheetOpen
  readonly property bool judged: !!score && score.shown

  // The board first; what it leaves goes to the rest.
  readonly property real others: phone || wide ? 0 : line.height + gap
  readonly property real boardSide: wide
    ? Math.min(height - 2 * head, width - 340 - 3 * rim)
    : Math.min(width - (phone ? 0 : 2 * rim),
               height - head - others - 2 * own.height - (phone ? Theme.controlHeight : buttonBar.height)
               - bar.height - 5 * gap)
  readonly property real columnWidth: wide ? Math.min(520, width - boardSide - 3 * rim) : width - 2 * rim
  readonly property real boardX: wide ? Math.max(rim, (width - boardSide - rim - columnWidth) / 2) : (width - boardSide) / 2
  readonly property real columnX: wide ? boardX + boardSide + rim : rim
  readonly property real otherY: wide ? head + own.height + gap : head + others
  readonly property real boardY: wide ? head : otherY + other.height + gap
  readonly property real ownY: wide ? head : boardY + boardSide + gap
  readonly property real lineY: wide ? otherY + other.height + gap / 2 : head
  readonly property real air: wide && view._immerseMode.isOn ? rim : 0  // around what stands in the strip beside the board
  readonly property bool ended: !!end && end.shown
  anchors.fill: parent

  PictureItem { anchors.fill: parent; source: root.view.background; cover: true; opacity: 0.5 }
  PageHeader {
    id: header
    view: root.view
    title: root.judged ? root.score.textSummary.text : line.joined([root.info.textHandNum, root.info.textGameTitle])
    note: root.judged ? root.score.textRule.text : line.joined([root.info.textKomi, root.info.textChiZiDes])
    AppButton {
      visible: root.hasPages
      kind: "quiet"
      icon: "chat"
      hint: qsTr("聊天和观众")
      AppRedPoint { visible: root.pagesNews; anchors { top: parent.top; right: parent.right; margins: 6 } }
      selected: root.sheetOpen
      onClicked: root.view.sheetOpen = !root.sheetOpen
    }
    AppButton { id: ruleButton; icon: "info"; kind: "quiet"; hint: qsTr("对局规则"); onClicked: root.info.btnRule.Press() }
    ShareBtn { visible: root.view.shareBtnShown }
    SettingBtn {}
  }

  GoBoard {
    part: root.view.chessBoard
    x: root.boardX
    y: root.boardY
    width: root.boardSide
    height: root.boardSide
    Loader {
      active: !!root.banner
      anchors.verticalCenter: parent.verticalCenter
      width: parent.width
      sourceComponent: StartBanner { part: root.banner }
    }
  }
  ImmersePanel {
    id: own
    x: root.columnX
    y: root.ownY
    width: root.columnWidth
    height: implicitHeight
    landscapeDir: ImmerseUITransConfig.ToRight
    portraitDir: ImmerseUITransConfig.ToTop
    limitMaxWidth: true
    customPos: !root.wide
    xSpace: root.rim
    ySpace: other.height + 2 * root.gap
    PlayerCard {
      anchors { fill: parent; leftMargin: root.air; rightMargin: root.air }
      info: root.info
      timer: root.timer
      score: root.score
    }
  }
  ImmersePanel {
    id: other
    x: root.columnX
    y: root.otherY
    width: root.columnWidth
    height: implicitHeight
    landscapeDir: ImmerseUITransConfig.ToRight
    portraitDir: ImmerseUITransConfig.ToTop
    limitMaxWidth: true
    customPos: !root.wide
    xSpace: root.rim
    ySpace: root.gap
    PlayerCard {
      anchors { fill: parent; leftMargin: root.air; rightMargin: root.air }
      info: root.info
      timer: root.timer
      score: root.score
      isLeft: false
    }
  }
  GameInfoLine {
    id: line
    visible: !root.phone
    x: root.columnX
    y: root.lineY
    width: root.columnWidth
    info: root.info
    score: root.score
  }

  FuncButtonBar {
    id: buttonBar
    part: root.buttons
    cellWidth: 64  // five in a row of the narrowest column, which leaves the chat a row more
    spacing: root.phone || root.columnWidth > 400 ? Theme.step * 2 : Theme.step
    x: root.columnX
    // At the foot of the column, below the pages; without pages the column closes up.
    y: !root.wide ? root.ownY + own.height + root.gap
       : root.hasPages ? root.height - root.head - bar.height - root.gap - height
                       : root.lineY + line.height + root.gap / 2
    width: root.columnWidth
    height: implicitHeight
    z: 1
  }
  ImmersePanel {
    id: bar
    x: root.columnX
    y: root.wide ? buttonBar.y + buttonBar.height + root.gap : root.height - root.gap - height
    width: root.columnWidth
    height: root.playback ? playbackBar.implicitHeight : implicitHeight
    visible: !root.ended && (!root.buttons.togManage.isOn || !root.phone)  // the further buttons need its place
    landscapeDir: ImmerseUITransConfig.ToRight
    portraitDir: ImmerseUITransConfig.ToBottom
    limitMaxWidth: true
    customPos: !root.wide
    xSpace: root.rim
    ySpace: root.gap
    TurnBar {
      visible: !root.playback
      anchors { fill: parent; leftMargin: root.air; rightMargin: root.air }
      board: root.view.chessBoard
      info: root.info
    }
    Loader {
      id: playbackBar
      active: !!root.playback
      anchors.fill: parent
      sourceComponent: PlaybackBar { part: root.playback }
    }
  }

  MouseArea {  // beside the sheet
    anchors.fill: parent
    visible: side.visible && root.phone
    z: 4
    onClicked: root.view.sheetOpen = false
    Rectangle { anchors.fill: parent; color: Theme.mask }
  }
  AppPanel {
    id: side
    readonly property real from: root.wide ? root.lineY + line.height + root.gap / 2
                                           : buttonBar.y + buttonBar.height + root.gap
    readonly property real to: (root.wide ? buttonBar.y : bar.y) - root.gap
    visible: root.hasPages && (root.phone ? root.sheetOpen : height > 140)
    z: root.phone ? 5 : 0
    x: root.phone ? 0 : root.columnX
    y: root.phone ? root.height - height : from
    width: root.phone ? root.width : root.columnWidth
    height: root.phone ? root.height * 0.62 : to - from
    contentItem: Item {
      AppTabs { id: tabRow; tabs: root.tabs; visible: !!root.tabs; width: parent.width }
      Item {
        id: holder
        anchors { fill: parent; topMargin: tabRow.visible ? tabRow.height + Theme.step : 0 }
      }
    }
  }
  Loader {  // on phones the rule hangs from the header
    active: root.phone
    z: 6
    anchors { right: parent.right; rightMargin: root.rim }
    y: header.height
    sourceComponent: RulePopup { info: root.info; opener: ruleButton }
  }
  Loader {
    active: !!root.end
    x: root.columnX
    y: root.wide ? root.lineY + line.height + root.gap / 2 : root.height - root.gap - height
    width: root.columnWidth
    z: 3
    sourceComponent: EndPanel { part: root.end }
  }
  QuickMenuPanel { part: root.info.QMenu; anchors.fill: parent; z: 7 }
  ImmerseLayer { part: root.view._immerseMode; z: 8 }
}
