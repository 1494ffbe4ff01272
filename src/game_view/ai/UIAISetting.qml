import QtQuick
import Client.Kit
import Client.Ui
import Client.GameView

UIAISettingView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  component Choice: Column {
    id: choice
    property string title: ""
    property var toggles: []
    width: parent.width
    spacing: Theme.step * 2
    AppText { text: choice.title; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
    Row {
      spacing: Theme.step * 2
      Repeater {
        model: choice.toggles
        AppToggle {
          required property UIToggle modelData
          part: modelData
          width: (choice.width - (choice.toggles.length - 1) * Theme.step * 2) / choice.toggles.length
          height: Theme.controlHeight
        }
      }
    }
  }
  PopupPanel {
    view: view
    title: "人机对弈"
    implicitWidth: 400
    Column {
      width: parent.width
      spacing: Theme.blockGap
      Choice { title: "难度"; toggles: view.togHardList }
      Choice { title: "棋盘"; toggles: view.togRoadList }
      Choice { title: "执棋"; toggles: view.togColorList }
      Column {
        width: parent.width
        spacing: Theme.step * 2
        AppText {
          text: view.dpCondition.interactable ? "让子" : "让子（选定执黑或执白后可以选择）"
          ink: Theme.softInk
          font.pixelSize: Theme.secondarySize
        }
        AppDropDown { part: view.dpCondition; width: parent.width }
      }
    }
    buttons: AppButton { part: view.btnStart; text: "开始对局"; kind: "main" }
  }
}
