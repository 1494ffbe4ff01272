import QtQuick
import Client.Kit
import Client.Ui
import Client.ProblemsVersus

UILADGetSkillView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  Timer {  // Enter answers it, but not the one that was on its way when it came
    interval: 800
    running: view.activeFocus
    onTriggered: confirm.forceActiveFocus()
  }
  PopupPanel {
    view: view
    title: "获得技能卡"
    implicitWidth: 340
    Column {
      width: parent ? parent.width : 0
      spacing: Theme.gap
      Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 84
        height: 108
        radius: Theme.panelRadius
        color: Theme.raised
        border { width: 2; color: Theme.warning }
        SkillIcon { anchors.centerIn: parent; skill: view.skill; size: 44; color: Theme.warningText }
      }
      AppText {
        anchors.horizontalCenter: parent.horizontalCenter
        part: view.textName
        font { pixelSize: Theme.titleSize; bold: true }
      }
      AppText {
        width: parent.width
        part: view.textDes
        ink: Theme.softInk
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
      }
      AppButton { id: confirm; focusShown: true; width: parent.width; part: view.btnConfirm; kind: "main"; text: Kit.text("CommonTip_Btn_2") }
    }
  }
}
