import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Analysis

UIKairoView {
  id: view

  component Door: AppPressable {
    id: door
    property string icon: ""
    property string note: ""
    implicitHeight: Theme.phone ? 64 : 132
    Layout.fillWidth: true
    Layout.preferredWidth: 1
    Rectangle {
      anchors.fill: parent
      radius: Theme.panelRadius
      color: door.pressed ? Theme.pressed : door.hovered ? Theme.hovered : Theme.panel
      border.color: Theme.line
    }
    GridLayout {
      anchors { fill: parent; margins: Theme.phone ? Theme.gap : Theme.blockGap }
      columns: Theme.phone ? 2 : 1
      columnSpacing: Theme.step * 2
      AppIcon { name: door.icon; size: Theme.phone ? 24 : 30 }
      Column {
        Layout.fillWidth: true
        AppText { text: door.label; font.pixelSize: Theme.nameSize; font.bold: true }
        AppText { width: parent.width; text: door.note; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
      }
    }
  }

  Rectangle { anchors.fill: parent; color: Theme.window }
  PageHeader { id: header; view: view; title: "澄弈" }

  AppScroll {
    anchors { fill: parent; topMargin: header.height }
    contentHeight: page.y + page.height + Theme.gap
    ColumnLayout {
      id: page
      x: (view.width - width) / 2
      y: view.phone ? 0 : view.height < 680 ? Theme.gap : 2 * Theme.blockGap
      width: Math.min(880, view.width - 2 * Theme.gap)
      spacing: view.phone ? Theme.gap : Theme.blockGap
      GridLayout {
        columns: view.phone ? 2 : 4
        columnSpacing: view.phone ? Theme.step * 2 : Theme.gap
        rowSpacing: columnSpacing
        Door { part: view.btnFupan; icon: "chart"; label: Kit.text("Kairo_Fupan"); note: "找出输赢的那一手" }
        Door { part: view.btnJingjie; icon: "book"; label: Kit.text("Kairo_Jingjie"); note: "逐手对照 AI 的选择" }
        Door { part: view.btnChaizhao; icon: "edit"; label: "记谱拆招"; note: "边摆棋，边问 AI" }
        Door { part: view.btnPaizhao; icon: "camera"; label: "拍照数子"; note: "从照片认出棋局" }
      }
      AppPanel {
        padding: view.phone ? Theme.gap : Theme.blockGap
        Layout.fillWidth: true
        contentItem: ColumnLayout {
          spacing: Theme.step * 2
          RowLayout {
            spacing: 0
            AppText { part: view.textTotalScore; Layout.fillWidth: true }
            AppButton { part: view.btnDetail; kind: "quiet"; text: "使用记录" }
            AppButton { part: view.btnHelp; kind: "quiet"; icon: "help"; hint: Kit.text("Kairo_Score_Intro") }
          }
          AppLine { Layout.fillWidth: true }
          Repeater {
            id: tasks
            model: view.itemPool
            RowLayout {
              id: task
              required property var row
              required property int index
              readonly property bool onlyOnPhones: !row.interactable && row.BtnState !== UIKairoView.Finished
              spacing: Theme.gap
              Layout.preferredHeight: view.phone ? 58 : 60
              AppIcon { name: task.row.ImageType; size: 24; color: Theme.softInk }
              ColumnLayout {
                spacing: 0
                Row {
                  spacing: Theme.step * 2
                  AppText { text: task.row.TextTitle; font.bold: true }
                  AppText { text: task.row.TextScore; ink: Theme.goodText }
                }
                AppText {
                  Layout.fillWidth: true
                  text: task.row.TextDes + (view.phone ? "\n" : " · ") + task.row.TextTaskCount + (task.onlyOnPhones ? " · " + "请在手机上完成" : "")
                  ink: Theme.softInk
                  font.pixelSize: Theme.noteSize
                }
              }
              AppButton {
                text: task.row.label
                enabled: task.row.interactable
                selected: enabled && task.row.BtnState === UIKairoView.Claim
                busy: selected && view.btnGetAll.busy
                Layout.preferredWidth: 80
                onClicked: view.itemPool.Press(task.index)
              }
            }
          }
          AppText { visible: tasks.count === 0; text: "还没有收到任务"; ink: Theme.softInk; Layout.alignment: Qt.AlignHCenter }
          RowLayout {
            spacing: Theme.gap
            AppButton { part: view.btnFillInviter; Layout.preferredHeight: Theme.mainHeight; Layout.maximumWidth: Math.min(440, view.width / 2 - Theme.gap) }
            Item { Layout.fillWidth: true }
            AppButton { part: view.btnGetAll; kind: "main"; text: "全部领取" }
          }
        }
      }
    }
  }
}
