import QtQuick
import QtQuick.Templates as T
import Client.Kit

// The field of a CalendarSelect; a press opens the month below it.
AppPressable {
  id: root
  required property CalendarSelect calendar
  label: calendar.inputField.text
  implicitWidth: 200
  implicitHeight: Theme.controlHeight
  onClicked: calendar.OnSelect()

  component Cell: AppPressable {
    property string text
    property bool on
    implicitHeight: Theme.phone ? Theme.touchSize : 34
    Rectangle {
      anchors.centerIn: parent
      width: Math.min(parent.width, 34)
      height: 30
      radius: Theme.radius
      color: parent.on ? Theme.accent : parent.hovered ? Theme.hovered : "transparent"
    }
    AppText {
      anchors.centerIn: parent
      text: parent.text
      color: parent.on ? Theme.onFill : parent.enabled ? Theme.ink : Theme.softInk
      opacity: parent.enabled ? 1 : 0.5
    }
  }
  component Numbers: AppList {
    width: 52
    height: parent.height
    delegate: Component {  // said aloud: an inline component doesn't become one by itself
      Cell {
        required property var row
        required property int index
        width: 42
        text: row.text
        on: row.on
        onClicked: (ListView.view as AppList).part.Press(index)
      }
    }
  }

  Rectangle {
    anchors.fill: parent
    radius: Theme.radius
    color: root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : Theme.raised
    border.color: sheet.visible ? Theme.accentText : Theme.line
  }
  AppText { anchors.verticalCenter: parent.verticalCenter; x: Theme.gap; text: root.label }
  AppIcon {
    anchors { verticalCenter: parent.verticalCenter; right: parent.right; rightMargin: Theme.gap }
    name: "calendar"
    size: 18
    color: Theme.softInk
  }

  T.Popup {
    id: sheet
    // A phone has room for the days or the time.
    readonly property bool hidesDays: Theme.phone && root.calendar.SelectTimePanel.visible
    y: root.height + Theme.step
    margins: Theme.step * 2
    padding: Theme.gap
    implicitWidth: contentItem.implicitWidth + 2 * padding
    implicitHeight: contentItem.implicitHeight + 2 * padding
    focus: true
    visible: root.calendar.TimeParent.visible
    closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutsideParent
    onClosed: root.calendar.TimeParent.visible = false
    background: Rectangle { radius: Theme.panelRadius; color: Theme.panel; border.color: Theme.line }
    contentItem: Column {
      spacing: Theme.step
      Row {
        AppButton { part: root.calendar.PrevYearButton; icon: "prev_many"; kind: "quiet"; hint: "上一年" }
        AppButton { part: root.calendar.PrevMonthButton; icon: "prev"; kind: "quiet"; hint: "上个月" }
        AppText {
          width: 7 * 38 - 4 * Theme.controlHeight
          height: parent.height
          horizontalAlignment: Text.AlignHCenter
          verticalAlignment: Text.AlignVCenter
          part: root.calendar.ShowText
          font.bold: true
        }
        AppButton { part: root.calendar.NextMonthButton; icon: "next"; kind: "quiet"; hint: "下个月" }
        AppButton { part: root.calendar.NextYearButton; icon: "next_many"; kind: "quiet"; hint: "下一年" }
      }
      Row {
        spacing: Theme.gap
        Column {
          visible: root.calendar.SelectDayPanel.visible && !sheet.hidesDays
          Row {
            Repeater {
              model: ["日", "一", "二", "三", "四", "五", "六"]
              AppText {
                required property string modelData
                width: 38
                height: 24
                horizontalAlignment: Text.AlignHCenter
                text: modelData
                color: Theme.softInk
                font.pixelSize: Theme.noteSize
              }
            }
          }
          Grid {
            columns: 7
            Repeater {
              model: root.calendar.days
              Cell {
                required property var row
                required property int index
                width: 38
                text: row.text
                on: row.on
                enabled: row.interactable
                onClicked: root.calendar.days.Press(index)
              }
            }
          }
        }
        Row {
          visible: root.calendar.SelectTimePanel.visible
          height: 6 * (Theme.phone ? Theme.touchSize : 34) + 24
          Numbers { part: root.calendar.hours }
          Numbers { part: root.calendar.minutes }
        }
      }
      Row {
        spacing: Theme.step * 2
        AppButton {
          visible: sheet.hidesDays
          text: "日期"
          icon: "calendar"
          kind: "quiet"
          onClicked: root.calendar.SelectTimePanel.visible = false
        }
        AppButton {
          part: root.calendar.SelectTimeButton
          visible: !sheet.hidesDays
          text: root.calendar.timeText.text
          icon: "clock"
          kind: "quiet"
        }
        AppButton { part: root.calendar.OnSelectNowButton; text: "现在" }
        AppButton {
          height: Theme.controlHeight
          part: root.calendar.OnConfirmButton
          text: "确定"
          kind: "main"
        }
      }
    }
  }
}
