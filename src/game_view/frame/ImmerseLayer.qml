import QtQuick
import Client.Kit
import Client.GameView

// Covers a game screen while the board fills it: the last child of the screen, ImmerseLayer { part: view._immerseMode }
Rectangle {
  id: root
  required property ImmerseModeCtrl part
  anchors.fill: parent
  visible: part.isOn
  color: Theme.window
  Component.onCompleted: part.goImmerse = root

  MouseArea {
    anchors.fill: parent
    onPressed: root.part.OnClickRegion()
    onWheel: wheel => wheel.accepted = true
  }
  ScoreLine {
    z: 2
    readonly property rect strip: root.part.scoreStrip
    part: root.part.curScoreView
    // In a tall window it covers the players, whole.
    readonly property bool wide: root.width >= root.height
    width: wide ? Math.min(360, strip.width - Theme.gap * 2) : strip.width - Theme.step * 3
    height: wide ? implicitHeight : Math.max(implicitHeight, strip.height - Theme.step * 2)
    x: strip.x + (strip.width - width) / 2
    y: Math.max(strip.y + (strip.height - height) / 2, root.part.scoreTop + Theme.gap)
  }
  AppToggle {
    z: 3
    part: root.part.togPosJudge
    text: qsTr("形势判断")
    anchors { bottom: parent.bottom; left: parent.left; margins: Theme.step }
  }
  AppButton {
    z: 3
    part: root.part.btnExitImmerse
    text: qsTr("退出沉浸")
    icon: "close"
    anchors { bottom: parent.bottom; right: parent.right; margins: Theme.step }
  }
}
