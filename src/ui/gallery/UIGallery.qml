import QtQuick
import Client.Kit
import Client.Ui

UIGalleryView {
  id: view
  PageHeader { id: header; view: view; title: "组件" }

  AppScroll {
    anchors { top: header.bottom; bottom: parent.bottom; left: parent.left; right: parent.right; margins: Theme.blockGap }
    Flow {
      width: parent.width
      spacing: Theme.blockGap
      component Block: AppPanel {
        id: block
        property string title
        default property alias rows: column.data
        width: view.phone ? view.width - 2 * Theme.blockGap : (view.width - 4 * Theme.blockGap) / 3
        padding: Theme.blockGap
        contentItem: Column {
          id: column
          spacing: Theme.gap
          AppText { text: block.title; font.pixelSize: Theme.nameSize; font.bold: true }
        }
      }
      Block {
        title: "提示和弹窗"
        Flow {
          width: parent.width
          spacing: Theme.step * 2
          Repeater {
            model: view.samples
            AppButton {
              required property var row
              required property int index
              text: row.name
              onClicked: view.samples.Press(index)
            }
          }
        }
      }
      Block {
        title: "控件"
        AppButton { width: parent.width; text: "确认落子"; kind: "main" }
        Row {
          AppButton { text: "悔棋" }
          Item { width: Theme.step * 2; height: 1 }
          AppButton { text: "不可用"; enabled: false }
          AppButton { icon: "settings"; kind: "quiet"; hint: "设置" }
          Item {
            width: 40
            height: 40
            AppIcon { name: "bell"; anchors.centerIn: parent }
            RedPointMark { part: view.redPoint; anchors { right: parent.right; top: parent.top; margins: 6 } }
          }
          Item {
            width: 40
            height: 40
            AppIcon { name: "mail"; anchors.centerIn: parent }
            RedPointMark { part: view.redCount; anchors { right: parent.right; top: parent.top } }
          }
        }
        Row {
          spacing: Theme.step * 2
          AppToggle { part: view.togLeft }
          AppToggle { part: view.togRight }
        }
        AppCheck { width: parent.width; part: view.togDark; kind: "switch" }
        AppCheck { id: profiling; width: parent.width; text: "帧率和内存"; kind: "switch" }
      }
      Block {
        title: "输入和列表"
        AppInput { width: parent.width; part: view.input }
        AppDropDown { width: parent.width; part: view.dropDown }
        AppSlider { width: parent.width; part: view.slider }
        AppList {
          width: parent.width
          height: 144
          part: view.players
          delegate: AppRow {
            id: player
            required property var row
            AppText { anchors.verticalCenter: parent.verticalCenter; width: parent.width - 60; text: player.row.name }
            AppText {
              anchors { verticalCenter: parent.verticalCenter; right: parent.right }
              text: player.row.state
              ink: Theme.softInk
              font.pixelSize: Theme.secondarySize
            }
          }
        }
      }
    }
  }
  QuickMenuPanel { part: view.quickMenu }
  Loader { active: profiling.on; sourceComponent: AppProfile {} }
}
