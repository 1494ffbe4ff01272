import QtQuick
import Client.Kit
import Client.GameView

// The place of the one main action: confirming the stone that is laid out. Without one it says whose turn it is, and
// in the end how the game went.
Item {
  id: root
  required property ChessBoardBase board
  required property GamingPlayerInfo info
  implicitHeight: Theme.mainHeight

  ConfirmPanel { id: confirm; part: root.board.bottomConfirmGo; anchors.fill: parent }
  Row {
    anchors.centerIn: parent
    visible: !confirm.visible && root.info.imgCurMover.visible
    spacing: Theme.step * 2
    AppStone { anchors.verticalCenter: parent.verticalCenter; source: root.info.imgCurMover.sprite }
    AppText {
      anchors.verticalCenter: parent.verticalCenter
      readonly property bool yourTurn: root.info.ownGame && root.info.left.curPlayer.visible
      text: root.info.imgCurMover.text
      color: yourTurn ? Theme.accentText : Theme.softInk
      font.pixelSize: Theme.nameSize
    }
  }
  Row {
    readonly property ResultBoard result: root.info.imgResult
    anchors.centerIn: parent
    visible: result.visible
    spacing: Theme.step * 2
    Repeater {
      model: [parent.result.UP, parent.result.Down, parent.result.MID]
      AppText {
        required property UIText modelData
        visible: text !== ""
        text: modelData.text
        font.pixelSize: Theme.titleSize
        font.bold: true
      }
    }
  }
}
