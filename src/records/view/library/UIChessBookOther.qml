import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Records

UIChessBookOtherView {
  id: view

  RecordPage {
    view: view
    menu: view.vipQMenu
    AppText { part: view.textTitle; visible: !view.phone; font.pixelSize: Theme.bigTitleSize; font.bold: true; Layout.margins: Theme.step }
    RecordGrid { part: view.loopView; Layout.fillWidth: true; Layout.fillHeight: true }
  }
}
