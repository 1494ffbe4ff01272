import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.ServiceDesk

UIGMPanelView {
  id: view

  component Form: AppScroll {
    default property alias lines: column.data
    anchors.fill: parent
    contentHeight: column.height
    Column { id: column; width: Math.min(parent.width, 520); spacing: Theme.gap }
  }
  component Search: Column {
    id: search
    required property GMPlayerSearch part
    width: parent.width
    spacing: Theme.gap
    DeskField { label: "昵称"; AppInput { part: search.part.NicknameInput; Layout.fillWidth: true } }
    DeskField {
      label: "用户 ID"
      AppInput { part: search.part.UIDInput; Layout.fillWidth: true }
      AppButton { part: search.part.SearchBtn; text: "搜索"; icon: "search" }
    }
  }

  PageSheet {
    view: view
    title: "网管"
    AppTabs {
      id: tabs
      tabs: view.pages
      spread: Theme.phone
      width: parent.width
      height: 48
      gap: Theme.step * 8
    }
    Item {
      anchors { fill: parent; margins: Theme.phone ? Theme.step : 0; topMargin: tabs.height + Theme.gap }

      Item {
        anchors.fill: parent
        visible: view.pages.curIndex === UIGMPanelView.JudgePanel
        AppCheck { id: wholeRoom; part: view.control.togWholeRoom; text: "查看时一并清除同一房间的呼叫" }
        AppList {
          part: view.control.complaints
          anchors { fill: parent; topMargin: wholeRoom.height + Theme.step }
          emptyText: "没有等待处理的呼叫"
          delegate: Item {
            id: complaint
            required property var row
            required property int index
            width: ListView.view.width
            height: words.height + 2 * Theme.gap
            AppLine { width: parent.width }
            Column {
              id: words
              anchors { left: parent.left; right: open.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
              spacing: Theme.step
              AppText { text: complaint.row.Reason; font.bold: true; width: parent.width }
              AppText { text: complaint.row.Supplement; visible: text !== ""; width: parent.width; wrapMode: Text.Wrap }
              AppText {
                text: complaint.row.Name + " · 房间 " + complaint.row.RoomNum + " · " + complaint.row.Time
                width: parent.width
                wrapMode: Text.Wrap
                ink: Theme.softInk
                font.pixelSize: Theme.noteSize
              }
            }
            AppButton {
              id: open
              anchors { right: parent.right; verticalCenter: parent.verticalCenter }
              text: complaint.row.Button
              onClicked: view.control.complaints.Press(complaint.index)
            }
          }
        }
      }

      Form {
        visible: view.pages.curIndex === UIGMPanelView.MakePanel
        Search { part: view.punished }
        DeskField { label: "处罚"; AppDropDown { part: view.MakeTpye; Layout.fillWidth: true } }
        DeskField { label: "时长"; AppDropDown { part: view.Span; Layout.fillWidth: true } }
        DeskField { label: "原因"; AppDropDown { part: view.Reason; Layout.fillWidth: true } }
        DeskField { label: "补充说明"; AppInput { part: view.SupplementInput; Layout.fillWidth: true } }
        DeskField {
          label: "房间"
          visible: view.RoomInput.visible
          AppInput { part: view.RoomInput; placeholder: "无"; Layout.fillWidth: true }
          AppCheck { part: view.inform; text: "通告所有房间" }
        }
        AppButton { part: view.MakeSureBtn; text: "确认处罚"; kind: "main"; width: parent.width }
      }

      Form {
        visible: view.pages.curIndex === UIGMPanelView.UnMakePanel
        Search { part: view.pardoned }
        DeskField { label: "解除"; AppDropDown { part: view.UnMakeTpye; Layout.fillWidth: true } }
        AppButton { part: view.UnMakePlayerBtn; text: "确认解除"; kind: "main"; width: parent.width }
      }

      Form {
        visible: view.pages.curIndex === UIGMPanelView.SearchPanel
        Search { part: view.searched }
      }

      Item {
        anchors.fill: parent
        visible: view.pages.curIndex === UIGMPanelView.RecordPanel
        Grid {
          id: filter
          readonly property real cell: (width - (columns - 1) * columnSpacing) / columns
          width: parent.width
          columns: Theme.phone ? 1 : 2
          columnSpacing: Theme.blockGap
          rowSpacing: Theme.step * 2
          DeskField { width: filter.cell; label: "网管号"; AppInput { part: view.GM_UIDInput; Layout.fillWidth: true } }
          DeskField { width: filter.cell; label: "或用户号"; AppInput { part: view.User_UIDInput; Layout.fillWidth: true } }
          DeskField { width: filter.cell; label: "从"; AppCalendar { calendar: view.StartCalendarSelect; Layout.fillWidth: true } }
          DeskField { width: filter.cell; label: "到"; AppCalendar { calendar: view.EndCalendarSelect; Layout.fillWidth: true } }
        }
        Row {
          id: found
          anchors { top: filter.bottom; topMargin: Theme.gap }
          spacing: Theme.gap
          AppButton { part: view.RecordBtn; text: "查询记录"; icon: "search" }
          AppText {
            anchors.verticalCenter: parent.verticalCenter
            text: view.Num.text === "" ? "" : "共 " + view.Num.text + " 条"
            ink: Theme.softInk
          }
        }
        AppList {
          part: view.RecordList
          anchors { left: parent.left; right: parent.right; top: found.bottom; bottom: parent.bottom; topMargin: Theme.gap }
          spacing: Theme.step * 2
          emptyText: "填写网管号或用户号后查询"
          delegate: AppText { required property var row; text: row.text; width: ListView.view.width; wrapMode: Text.Wrap }
        }
      }
    }
  }
}
