import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Records

UIChessBookView {
  id: view

  RecordPage {
    view: view
    menu: view.vipQMenu
    title: "棋谱"
    RecordSearchField { input: view.inputSearch; button: view.btnSearch; Layout.leftMargin: Theme.step; Layout.rightMargin: Theme.step }
    GridLayout {
      columns: view.width < 360 ? 4 : 5  // or the names are cut off
      columnSpacing: Theme.step
      rowSpacing: Theme.step
      Layout.fillHeight: false
      Layout.leftMargin: Theme.step
      Layout.rightMargin: Theme.step
      Repeater {
        model: view.switchPage.toggles
        AppToggle { required property var modelData; part: modelData; Layout.fillWidth: true; Layout.preferredWidth: 1 }
      }
    }
    AppDropDown { part: view.dropDown; Layout.fillWidth: true; Layout.leftMargin: Theme.step; Layout.rightMargin: Theme.step }
    RecordGrid { part: view.loopView; Layout.fillWidth: true; Layout.fillHeight: true }
  }
}
