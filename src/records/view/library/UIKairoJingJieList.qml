import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Records

UIKaiRoJingJieListView {
  id: view

  RecordPage {
    view: view
    menu: view.vipQMenu
    title: Kit.text("Kairo_Jingjie")
    RowLayout {
      Layout.fillHeight: false
      Layout.leftMargin: Theme.step
      Layout.rightMargin: Theme.step
      AppText { visible: !view.phone; text: Kit.text("Kairo_Jingjie"); font.pixelSize: Theme.bigTitleSize; font.bold: true; Layout.fillWidth: true }
      RecordSearchField { input: view.inputSearch; button: view.btnSearch; Layout.maximumWidth: view.phone ? view.width : 340 }
    }
    AppText {
      text: view.textTip.text + "。精解由级位水平的程序自动生成，仅供参考。"
      ink: Theme.softInk
      font.pixelSize: Theme.secondarySize
      wrapMode: Text.Wrap
      Layout.fillWidth: true
      Layout.leftMargin: Theme.step
    }
    RecordGrid { part: view.loopView; Layout.fillWidth: true; Layout.fillHeight: true }
  }
}
