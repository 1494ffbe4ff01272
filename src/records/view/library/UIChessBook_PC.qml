import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Records

UIChessBookView {
  id: view
  readonly property var icons: ["stones", "star", "edit", "clock", "trophy", "book", "chat", "ai", "live", "chart"]
  readonly property var page: switchPage.toggles[switchPage.curIndex]

  RecordPage {
    view: view
    menu: view.vipQMenu
    RowLayout {
      spacing: Theme.blockGap
      Column {
        spacing: 2
        Layout.alignment: Qt.AlignTop
        Repeater {
          model: view.switchPage.toggles
          AppRow {
            id: entry
            required property var modelData
            required property int index
            part: modelData
            width: 156
            implicitHeight: Math.min(44, Math.floor((view.height - 2 * Theme.blockGap) / view.switchPage.toggles.length) - 2)
            margin: Theme.gap
            selected: modelData.isOn
            role: Accessible.PageTab
            onClicked: modelData.Press()
            Row {
              anchors.verticalCenter: parent.verticalCenter
              spacing: Theme.gap
              AppIcon { name: view.icons[entry.index]; color: entry.selected ? Theme.accentText : Theme.softInk }
              AppText { text: entry.label; font.bold: entry.selected }
            }
          }
        }
      }
      ColumnLayout {
        spacing: Theme.gap
        RowLayout {
          spacing: Theme.gap
          Layout.fillHeight: false
          Layout.leftMargin: Theme.step
          Layout.rightMargin: Theme.step
          AppText { text: view.page ? view.page.text : ""; font.pixelSize: Theme.bigTitleSize; font.bold: true }
          AppDropDown { part: view.dropDown; Layout.preferredWidth: 190 }
          Item { Layout.fillWidth: true }
          RecordSearchField { input: view.inputSearch; button: view.btnSearch; Layout.maximumWidth: 340 }
        }
        RecordGrid { part: view.loopView; Layout.fillWidth: true; Layout.fillHeight: true }
      }
    }
  }
}
