import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// Confirms a stone from below the board; the arrows move it first. ConfirmPanel { part: view.chessBoard.bottomConfirmGo }
RowLayout {
  id: root
  required property BottomConfirm part
  visible: part.visible
  spacing: Theme.step * 2
  Component.onCompleted: part.item = root

  component Arrow: AppButton {
    Layout.preferredWidth: Theme.mainHeight
    Layout.preferredHeight: Theme.mainHeight
    prompt: true
    focusable: false  // the keyboard stays with the board, where Enter confirms the stone
  }
  Arrow { part: root.part.btnLeft; icon: "prev"; hint: "向左移" }
  Arrow { part: root.part.btnUp; icon: "up"; hint: "向上移" }
  AppButton {
    part: root.part.btnConfirm
    prompt: true
    kind: "main"
    text: "确认落子"
    Layout.fillWidth: true
  }
  Arrow { part: root.part.btnDown; icon: "down"; hint: "向下移" }
  Arrow { part: root.part.btnRight; icon: "next"; hint: "向右移" }
}
