import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Records

UIRecordSettingView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  component Line: RowLayout {
    property alias label: words.text
    width: parent.width
    spacing: Theme.step * 2
    AppText { id: words; ink: Theme.softInk; Layout.preferredWidth: 64 }
  }
  component Fault: AppText {
    visible: text !== ""
    leftPadding: 64 + Theme.step * 2
    ink: Theme.accentText
    font.pixelSize: Theme.noteSize
  }

  PopupPanel {
    view: view
    title: view.isModifying ? "修改信息" : "记录一盘棋"
    implicitWidth: 440
    Column {
      width: parent.width
      spacing: Theme.step * 2
      Line { label: "对局名称"; AppInput { part: view.inputGameName; placeholder: "例如：周末练习赛"; Layout.fillWidth: true } }
      Fault { part: view.TextGameNameTip }
      Line { label: "黑方"; AppInput { part: view.inputBlackName; Layout.fillWidth: true } }
      Fault { part: view.TextBlackNameTip }
      Line { label: "白方"; AppInput { part: view.inputWhiteName; Layout.fillWidth: true } }
      Fault { part: view.TextWhiteNameTip }
      Line { label: "规则"; AppDropDown { part: view.dpRule; Layout.fillWidth: true } }
      Line { label: "让子"; AppDropDown { part: view.dpCondition; Layout.fillWidth: true } }
      Line {
        label: "直播"
        AppDropDown { part: view.dpLiveDelay; Layout.fillWidth: true }
        AppButton { part: view.BtnLiveMore; icon: "help"; kind: "quiet"; hint: "说明" }
      }
      Line {
        visible: view.toggleIsVideo.visible
        label: "视频记谱"
        AppCheck { part: view.toggleIsVideo; text: "用摄像头自动记录"; Layout.fillWidth: true }
        AppButton { part: view.BtnVideoMore; icon: "help"; kind: "quiet"; hint: "说明" }
      }
      Line {
        visible: view.inputPhone.visible
        label: "提醒电话"
        AppInput { part: view.inputPhone; placeholder: "可不填"; Layout.fillWidth: true }
      }
      Fault { part: view.TextOtherRedTip }
    }
    buttons: AppButton { part: view.btnConfirm; text: view.isModifying ? "保存" : "开始记谱"; kind: "main" }
  }
}
