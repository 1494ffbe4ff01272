import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Records

UISearchPanelView {
  id: view

  RecordPage {
    view: view
    menu: view.vipQMenu
    title: "搜索"
    RecordSearchField {
      input: view.SearchInput
      button: view.SearchButton
      Layout.maximumWidth: 520
      Layout.leftMargin: Theme.step
      Layout.rightMargin: Theme.step
      AppButton { part: view.CancelButton; text: "清空" }
    }
    AppTabs { visible: view.DetailPanel.visible; tabs: view.toggleSwitch; Layout.fillWidth: true; Layout.leftMargin: Theme.step * 2; Layout.rightMargin: Theme.step * 2 }
    Item {
      Layout.fillWidth: true
      Layout.fillHeight: true
      RecordGrid { anchors.fill: parent; part: view.RecentManualList }
      RecordGrid { anchors.fill: parent; part: view.MatchManualList }
      RecordGrid { anchors.fill: parent; part: view.PlayerManualList }
      AppList {
        anchors.fill: parent
        part: view.ChessPlayerList
        delegate: AppRow {
          id: player
          required property var row
          required property int index
          implicitHeight: 56
          label: row.name
          onClicked: view.ChessPlayerList.Press(index)
          AppHead { id: head; anchors.verticalCenter: parent.verticalCenter; name: player.row.name; size: 40 }
          AppText {
            anchors { left: head.right; leftMargin: Theme.gap; right: parent.right; verticalCenter: parent.verticalCenter }
            text: player.row.name
            font.pixelSize: Theme.nameSize
          }
        }
      }
      AppBusy { anchors.centerIn: parent; visible: view.searching }
      AppText {
        anchors.centerIn: parent
        visible: !view.searching && !view.DetailPanel.visible
        text: view.EmptyResult.visible ? view.EmptyResult.text : "输入棋手的名字、比赛或年份"
        ink: Theme.softInk
      }
    }
  }
}
