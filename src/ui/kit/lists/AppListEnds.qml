import QtQuick
import Client.Kit

// What AppList and AppGrid share. It lies over the list: asks for fresh or further rows at its ends, says what a pull
// will do, stands in for the rows while there are none, and glides.
Item {
  id: root
  required property Flickable list
  property UIRows part: null
  property int count: 0
  property string emptyText: ""
  property bool pullable: false
  readonly property UILoopViewPlus loop: part as UILoopViewPlus
  readonly property bool refreshes: pullable || !!loop && loop.refreshes
  // Too short to be scrolled, it asks for more when a person tries to.
  readonly property bool tooShort: !!loop && loop.loadsMore && count > 0 && list.contentHeight <= list.height
  readonly property bool elastic: refreshes || tooShort
  readonly property int status: part ? part.tips.mLoadingTipStatus : LoopViewLoadingTipsCtrl.None
  property bool atTop: false  // the end that was asked last
  parent: list
  anchors.fill: parent

  // `jump` puts the list where it is to be.
  function glide(jump, seconds) {
    gliding.stop()
    const across = list.contentWidth > list.width
    const from = across ? list.contentX : list.contentY
    jump()
    const to = across ? list.contentX : list.contentY
    // A glide that goes nowhere would still hold the list against whoever scrolls it.
    if (seconds <= 0 || !visible || to === from) return
    gliding.property = across ? "contentX" : "contentY"
    gliding.from = from
    gliding.to = to
    gliding.duration = seconds * 1000
    gliding.start()
  }
  NumberAnimation { id: gliding; target: root.list; easing.type: Easing.OutQuad }

  // The row that is pressed becomes the current one. So it stays itself when it is scrolled away, where others are used
  // again for further rows, and the keyboard goes on from it. A button inside of it stays in use.
  function keepPressed(view) {
    const used = root.Window.activeFocusItem
    let row = used
    while (row && row.parent !== view.contentItem) row = row.parent
    const pressed = row ? view.indexAt(row.x + 1, row.y + 1) : -1
    if (pressed < 0 || pressed === view.currentIndex) return
    const x = view.contentX, y = view.contentY  // the view would scroll to show the whole row, away from the finger
    view.currentIndex = pressed
    if (view.contentX !== x) view.contentX = x
    if (view.contentY !== y) view.contentY = y
    used.forceActiveFocus()
  }
  Connections {
    target: root.Window.window
    enabled: !KitService.byKey
    function onActiveFocusItemChanged() { if (root.list.activeFocus) root.keepPressed(root.list) }
  }

  // Without one the keyboard begins in sight: the list scrolls to the current row.
  function beginKeys(view) {
    if (view.currentIndex < 0) view.currentIndex = Math.max(0, view.indexAt(1, view.contentY))
  }

  Connections {
    target: root.list
    enabled: !!root.part
    function onContentYChanged() {
      if (root.list.atYEnd && root.count > 0 && root.list.contentHeight > root.list.height) root.part.ReachEnd()
    }
    function onVerticalOvershootChanged() {
      const over = root.list.verticalOvershoot
      if (!root.list.dragging) return
      if (over <= 0 && root.refreshes) root.part.tips.OnUpRefreshDragAction(-over)
      else root.part.tips.OnDownMoreDragAction(root.tooShort ? over : 0)
    }
    function onMovementStarted() { gliding.stop() }
    function onDragEnded() { root.part.tips.OnEndDrag() }
  }
  Connections {
    target: root.part
    function onPulledDown() { root.atTop = true }
    function onEndReached() { root.atTop = false }
    function onMoveRequested(position, seconds) {
      root.glide(() => {
        if (root.list.contentWidth > root.list.width) root.list.contentX = root.list.originX + position.x
        else root.list.contentY = root.list.originY + position.y
      }, seconds)
    }
  }
  WheelHandler {
    enabled: root.elastic && !!root.part
    blocking: false
    onWheel: wheel => {
      if (wheel.angleDelta.y < 0 && root.tooShort) root.part.ReachEnd()
      if (wheel.angleDelta.y > 0 && root.refreshes && root.list.atYBeginning) root.part.PullDown()
    }
  }

  AppEmpty {
    part: root.part
    count: root.count
    text: root.emptyText
    loading: !!root.part && root.part.loading || root.status === LoopViewLoadingTipsCtrl.WaitLoad
    atTop: root.atTop
  }
  AppText {
    readonly property bool refreshing: !!root.part && root.part.tips.mDirDrag === 0
    visible: root.status === LoopViewLoadingTipsCtrl.WaitRelease || root.status === LoopViewLoadingTipsCtrl.NoMoreData
    anchors.horizontalCenter: parent.horizontalCenter
    y: refreshing ? Theme.gap : parent.height - height - Theme.gap
    text: Kit.text(root.status === LoopViewLoadingTipsCtrl.NoMoreData ? "List_No_More" : "List_Release")
    ink: Theme.softInk
    font.pixelSize: Theme.noteSize
  }
}
