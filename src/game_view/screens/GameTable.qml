import QtQuick
import Client.Common
import Client.Kit
import Client.Ui
import Client.GameView

// How every game is laid out. In a wide window the board fills the height, and the players, the pages put inside, the
// buttons and the main action stand beside it; in a tall one the board has the whole width, between the players.
// On phones the pages are a sheet that the header opens, and in a window where board and players leave them no room.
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
  property bool pagesNews: false        // something new waits in them
  default property alias pages: holder.data

  readonly property bool wide: width >= height
  readonly property bool phone: view.phone
  readonly property real rim: phone ? 8 : Theme.blockGap
  readonly property real head: phone ? header.height : 16
  readonly property bool hasPages: holder.children.length > 0
  readonly property real spare: height - 2 * card.fullHeight - line.height - buttonBar.height - bar.height - head
                                - (wide ? head + 4 * Theme.gap : width - 2 * rim + 7 * Theme.gap)
  readonly property bool sheet: phone || hasPages && spare <= 140
  readonly property bool low: wide && !phone && sheet  // it lies over the buttons beside the board, and the cards make room
  readonly property bool sheetOpen: sheet && view.togSheet.isOn
  readonly property bool judged: !!score && score.shown
  readonly property bool ended: !!end && end.shown  // the result names the players, and their cards go
  // The board first; what it leaves goes to the rest. Phones spread the little that is left over the gaps.
  readonly property real stacked: head + 2 * own.height + (phone ? Theme.controlHeight : buttonBar.height) + bar.height
  readonly property real gap: phone ? Math.max(Theme.step, Math.min(Theme.gap, Math.floor((height - stacked - width) / 5)))
                                    : Theme.gap
  readonly property real others: phone || wide ? 0 : line.height + gap
  readonly property real boardSide: wide ? Math.min(height - 2 * head, width - 340 - 3 * rim)
                                         : Math.min(width - (phone ? 0 : 2 * rim), height - stacked - others - 5 * gap)
  readonly property real columnWidth: wide ? Math.min(520, width - boardSide - 3 * rim) : width - 2 * rim
  readonly property real boardX: wide ? Math.max(rim, (width - boardSide - rim - columnWidth) / 2) : (width - boardSide) / 2
  readonly property real columnX: wide ? boardX + boardSide + rim : rim
  // A column without pages is short, and stands beside the middle of the board.
  readonly property real columnHeight: ended ? line.height + gap / 2 + result.height
                                             : 2 * own.height + line.height + buttonBar.height + bar.height + 3 * gap
  readonly property real columnY: head + (hasPages ? 0 : Math.max(0, Math.round((boardSide - columnHeight) / 2)))
  readonly property real otherY: wide ? columnY + own.height + gap : head + others
  readonly property real boardY: wide ? head : otherY + (ended ? 0 : other.height + gap)
  readonly property real ownY: wide ? columnY : boardY + boardSide + gap
  readonly property real lineY: !wide ? head : ended ? columnY : otherY + other.height + (low ? gap + Theme.step : gap / 2)
  readonly property real air: wide && view._immerseMode.isOn ? rim : 0  // around what stands in the strip beside the board
  readonly property real zoom: Math.max(1, width / 1920)  // of the same, on large screens
  anchors.fill: parent
  onSheetChanged: view.togSheet.isOn = false
  Binding { target: root.view.togSheet; property: "visible"; value: root.hasPages && root.sheet }

  component PagesButton: AppButton {
    id: opener
    visible: part.visible
    kind: "quiet"
    icon: "chat"
    hint: "聊天和观众"
    selected: root.sheetOpen
    part: root.view.togSheet
    onClicked: root.view.togSheet.Press()
    AppRedPoint { visible: root.pagesNews; anchors { top: parent.top; right: parent.right; margins: opener.text === "" ? 6 : 0 } }
  }
  component Beside: ImmersePanel {  // a part of the column that stays in sight in immersive mode
    visible: !root.ended
    x: root.columnX
    width: root.columnWidth
    height: implicitHeight
    landscapeDir: ImmerseUITransConfig.ToRight
    portraitDir: ImmerseUITransConfig.ToTop
    limitMaxWidth: true
    customPos: true
    xSpace: root.wide ? 0 : root.rim
  }

  PictureItem { anchors.fill: parent; source: root.view.background; cover: true; opacity: 0.5 }
  PageHeader {
    id: header
    view: root.view
    readonly property bool narrow: width < 370  // the kind of game goes below, and the komi to the rule
    title: root.judged ? root.score.textSummary.text
                       : line.joined(narrow ? [root.info.textHandNum] : [root.info.textHandNum, root.info.textGameTitle])
    note: root.judged ? root.score.textRule.text
                      : line.joined(narrow ? [root.info.textGameTitle] : [root.info.textKomi, root.info.textChiZiDes])
    PagesButton {}
    AppButton { id: ruleButton; icon: "info"; kind: "quiet"; hint: "对局规则"; onClicked: root.info.btnRule.Press() }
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
  Beside {
    id: own
    y: root.ownY
    ySpace: root.wide ? root.head : other.height + 2 * root.gap
    PlayerCard {
      id: card
      anchors { fill: parent; leftMargin: root.air; rightMargin: root.air }
      info: root.info
      timer: root.timer
      score: root.score
      low: root.phone || root.low
    }
  }
  Beside {
    id: other
    y: root.otherY
    ySpace: root.wide ? root.head + own.height * root.zoom + root.gap : root.gap
    PlayerCard {
      anchors { fill: parent; leftMargin: root.air; rightMargin: root.air }
      info: root.info
      timer: root.timer
      score: root.score
      low: root.phone || root.low
      isLeft: false
    }
  }
  GameInfoLine {
    id: line
    visible: !root.phone
    x: root.columnX
    y: root.lineY
    width: root.columnWidth - (pagesButton.active ? pagesButton.width + 2 * Theme.step : 0)
    info: root.info
    score: root.score
  }
  Loader {  // it stays where it is when the sheet covers the line
    id: pagesButton
    active: root.sheet && !root.phone
    x: root.columnX + root.columnWidth - width - Theme.step
    y: root.lineY
    z: 3
    sourceComponent: PagesButton {
      height: line.height
      text: root.sheetOpen ? "收起" : "聊天"
      icon: root.sheetOpen ? "down" : "chat"
    }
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
  Beside {
    id: bar
    y: root.wide ? buttonBar.y + buttonBar.height + root.gap : root.height - root.gap - height
    height: root.playback ? playbackBar.implicitHeight : implicitHeight
    portraitDir: ImmerseUITransConfig.ToBottom
    ySpace: root.wide ? root.height - root.head - height * root.zoom : root.gap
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

  MouseArea {  // below the sheet: the page on phones, else only the board, and clocks and buttons stay in sight
    id: covered
    x: root.phone ? 0 : root.boardX
    y: root.phone ? 0 : root.boardY
    width: root.phone ? root.width : root.boardSide
    height: root.phone ? root.height : root.boardSide
    visible: side.visible && side.over
    z: 4
    onClicked: root.view.togSheet.Press()
    Rectangle { anchors.fill: parent; color: Theme.mask }
  }
  AppPanel {
    id: side
    readonly property bool over: root.sheet && !root.low  // the board
    readonly property real from: root.low ? root.lineY - Theme.step  // its tabs are level with the button
                                 : root.wide ? root.lineY + line.height + root.gap / 2
                                             : buttonBar.y + buttonBar.height + root.gap
    readonly property real to: (root.wide && !root.low ? buttonBar.y : bar.y) - root.gap
    visible: root.hasPages && (!root.sheet || root.sheetOpen)
    z: over ? 5 : root.low ? 2 : 0
    x: over ? covered.x : root.columnX
    y: over ? covered.y + covered.height - height : from
    width: over ? covered.width : root.columnWidth
    height: over ? Math.round(covered.height * 0.62) : to - from
    topPadding: root.low ? 0 : padding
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
    id: result
    active: !!root.end
    x: root.columnX
    y: root.wide ? root.lineY + line.height + root.gap / 2 : root.ownY
    width: root.columnWidth
    z: 3
    sourceComponent: EndPanel { part: root.end }
  }
  ImmerseLayer { part: root.view._immerseMode; z: 7 }
  QuickMenuPanel { part: root.info.QMenu; anchors.fill: parent; z: 8 }
}
