import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.ServiceDesk

UIGMAlterPlayerInfoView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "修改玩家信息"
    implicitWidth: 540
    Column {
      width: parent.width
      spacing: Theme.step * 2
      DeskField {
        label: "用户名"
        AppInput { part: view._Input_UserName; Layout.fillWidth: true }
        AppButton { part: view._Button_Name_Search; icon: "search"; hint: "按用户名读取" }
      }
      DeskField {
        label: "用户 ID"
        AppInput { part: view._Input_UserID; Layout.fillWidth: true }
        AppButton { part: view._Button_ID_Search; icon: "search"; hint: "按 ID 读取" }
      }
      DeskField { label: "金币"; AppInput { part: view._Input_Gold; Layout.fillWidth: true } }
      DeskField { label: "积分"; AppInput { part: view._Input_Score; Layout.fillWidth: true } }
      DeskField {
        label: "段位性别"
        AppDropDown { part: view._Combox_Grade; Layout.fillWidth: true; Layout.preferredWidth: 3 }
        AppDropDown { part: view._Combox_Sex; Layout.fillWidth: true; Layout.preferredWidth: 2 }
      }
      DeskField { label: "签名"; AppInput { part: view._Input_Sign; Layout.fillWidth: true } }
      AppText {
        text: "最近战绩（点按切换：胜、负、空）"
        visible: view._List_GameRecord.count > 0
        ink: Theme.softInk
        topPadding: Theme.step
      }
      Flow {
        width: parent.width
        spacing: Theme.step
        Repeater {
          model: view._List_GameRecord
          AppButton {
            required property var row
            required property int index
            width: Theme.controlHeight + Theme.step
            text: row.text
            icon: row.editable && row.text === "" ? "plus" : ""
            enabled: row.editable
            onClicked: view._List_GameRecord.Press(index)
          }
        }
      }
    }
    buttons: AppButton { part: view._Button_Save; text: "保存"; kind: "main" }
  }
}
