import QtQuick
import Client.Kit
import Client.GameView

// Covers a game screen while the board fills it: the last child of the screen, ImmerseLayer { part: view._immerseMode }
Rectangle {
  id: root
  required property ImmerseModeCtrl part
  readonly property bool wide: width >= height
  anchors.fill: parent
  visible: part.isOn
  color: Theme.window
  Component.onCompleted: {
    part.goImmerse = root
    part.footRoom = Theme.controlHeight + 3 * Theme.step
  }

  MouseArea {  // beside the board, which lies right above it
    z: -1
    anchors.fill: parent
    onPressed: root.part.OnClickRegion()
    onWheel: wheel => wheel.accepted = true
  }
  ScoreLine {
    z: 2
    readonly property rect strip: root.part.scoreStrip
    part: root.part.curScoreView
    // In a tall window it covers the players, whole.
    width: root.wide ? Math.min(360, strip.width - Theme.gap * 2) : strip.width - Theme.step * 3
    height: root.wide ? implicitHeight : Math.max(implicitHeight, strip.height - Theme.step)
    x: strip.x + (strip.width - width) / 2
    y: root.wide ? Math.max(strip.y + (strip.height - height) / 2, root.part.scoreTop + Theme.gap)
                 : strip.y + strip.height - height
  }
  Row {  // off the board and off the panel that confirms a stone: above that in a wide window, else below
    z: 3
    spacing: Theme.step * 2
    layoutDirection: Qt.RightToLeft
    anchors { right: parent.right; rightMargin: root.wide ? Theme.blockGap : Theme.step * 2; bottom: parent.bottom
              bottomMargin: root.wide ? 2 * Theme.mainHeight : Theme.step * 2 }
    AppToggle { part: root.part.togPosJudge; text: "形势判断"; height: Theme.controlHeight }
    AppButton { part: root.part.btnExitImmerse; text: "退出沉浸"; icon: "close" }
  }
}
