import QtQuick
import Client.Kit
import Client.Ui
import Client.Game

UIGameChoiceView_Mobile {
  id: view
  PageHeader { id: header; view: view; title: view.textTitle.text }
  AppPanel {
    id: standing
    anchors { top: header.bottom; left: parent.left; right: parent.right; margins: Theme.gap }
    padding: Theme.gap
    height: player.implicitHeight + 2 * padding
    PlayerStanding { id: player; view: view; width: standing.availableWidth; height: implicitHeight }
  }
  AppList {
    anchors { top: standing.bottom; left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.gap }
    part: view.fields
    spacing: Theme.gap
    emptyText: "还没有可以对局的场地"
    delegate: FieldCard {
      width: ListView.view.width
      height: row.people === "" ? 76 : 112
      onClicked: view.fields.Press(index, "open")
    }
  }
}
