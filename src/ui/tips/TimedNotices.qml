import QtQuick
import Client.Kit

// Notices that go by themselves, one below the other.
Item {
  id: root
  required property UIRows rows

  Column {
    anchors.centerIn: parent
    spacing: Theme.gap
    Repeater {
      model: root.rows
      AppPanel {
        id: notice
        required property var row
        readonly property bool buttons: row.isDialog && row.ConfirmBtn.visible
        anchors.horizontalCenter: parent.horizontalCenter
        padding: Theme.blockGap
        contentItem: Column {
          spacing: Theme.gap
          AppBusy { anchors.horizontalCenter: parent.horizontalCenter; visible: notice.row.ring }
          AppText {
            anchors.horizontalCenter: parent.horizontalCenter
            part: notice.row.TipText
            visible: text !== ""
            width: Math.min(implicitWidth, root.width - 4 * Theme.blockGap, 420)
            wrapMode: Text.Wrap
            horizontalAlignment: Text.AlignHCenter
          }
          Loader {
            anchors.horizontalCenter: parent.horizontalCenter
            active: notice.row.isDialog
            visible: active && notice.row.TimerText.visible
            sourceComponent: AppText { part: notice.row.TimerText; font.pixelSize: Theme.titleSize }
          }
          Loader {
            anchors.horizontalCenter: parent.horizontalCenter
            active: notice.buttons
            visible: active
            sourceComponent: Row {
              spacing: Theme.gap
              AppButton { part: notice.row.CancelBtn; text: Kit.text("CommonTip_Btn_1") }
              AppButton { part: notice.row.ConfirmBtn; text: Kit.text("CommonTip_Btn_2"); kind: "main" }
            }
          }
        }
      }
    }
  }
}
