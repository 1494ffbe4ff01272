import QtQuick
import Client.Kit

Rectangle {
  id: root
  required property QtObject view
  property bool narrow: width < 600
  color: Theme.window

  component Block: Column {
    width: root.narrow ? root.width - 24 : (root.width - 4 * 20) / 3
    spacing: Theme.gap
  }
  component Names: AppText { font.pixelSize: Theme.nameSize; font.bold: true }

  Flow {
    x: root.narrow ? 12 : 20
    y: x
    width: root.width - 2 * x
    spacing: 20

    Block {
      Names { text: "按钮" }
      Flow {
        width: parent.width
        spacing: 10
        AppButton { objectName: "plain"; part: root.view.btnPlain; text: "停一手" }
        AppButton { part: root.view.btnInert; text: "悔棋" }
        AppButton { part: root.view.btnNew; text: "消息"; icon: "bell" }
        AppButton { text: "更多"; icon: "more"; kind: "quiet" }
        AppButton { icon: "settings"; kind: "quiet"; hint: "设置" }
        AppButton { icon: "search" }
        AppButton { text: "选中"; selected: true }
        AppButton { objectName: "focused"; text: "焦点" }
        AppButton { width: 90; text: "很长很长的按钮文字" }
      }
      AppButton { width: parent.width; part: root.view.btnMain; text: "确认落子"; kind: "main" }
      AppButton { width: parent.width; enabled: false; text: "等待对手"; kind: "main" }

      Names { text: "选择" }
      Row {
        spacing: 8
        AppToggle { part: root.view.togA; text: "19 路" }
        AppToggle { part: root.view.togB; text: "13 路" }
        AppToggle { part: root.view.togC; text: "9 路" }
      }
      Row {
        spacing: 20
        AppCheck { text: "记住我"; isOn: true }
        AppCheck { text: "公开" }
        AppCheck { kind: "radio"; text: "执黑"; isOn: true }
        AppCheck { kind: "radio"; text: "执白" }
      }
      AppCheck { width: parent.width; part: root.view.togSound; kind: "switch"; text: "落子声音" }
      AppCheck { width: parent.width; kind: "switch"; text: "震动" }
      AppTabs { width: parent.width; toggles: [root.view.togA, root.view.togB, root.view.togC]; texts: ["聊天", "观众 18", "手顺"] }
    }

    Block {
      Names { text: "输入" }
      AppInput { objectName: "input"; width: parent.width; part: root.view.input; placeholder: "说点什么" }
      AppInput { width: parent.width; part: root.view.inputPassword; password: true }
      AppInput { width: parent.width; placeholder: "搜索棋手"; icon: "search" }
      AppTextArea { width: parent.width; part: root.view.inputLong; placeholder: "意见反馈"; lines: 3 }
      AppDropDown { objectName: "dropDown"; width: parent.width; part: root.view.dropDown }
      AppSlider { width: parent.width; part: root.view.slider }
      Names { text: "文字" }
      AppText { objectName: "markup"; width: parent.width; part: root.view.textMarkup; wrapMode: Text.Wrap }
      AppText { width: parent.width; part: root.view.textOurTags; wrapMode: Text.Wrap }
      Row {
        spacing: 12
        AppText { text: "正文" }
        AppText { text: "次要"; ink: Theme.softInk }
        AppText { text: "请落子"; ink: Theme.accentText }
        AppText { text: "空闲"; ink: Theme.goodText }
        AppText { text: "网络慢"; ink: Theme.warningText }
        AppText { text: "12:48"; font.pixelSize: Theme.clockSize }
      }
      Row {
        spacing: 12
        AppHead { name: "林间一石"; stone: 1 }
        AppHead { name: "听雨"; stone: 2; source: "DefaultAvatar/avatar_3" }
        AppImage { part: root.view.image; width: 48; height: 48 }
        AppBusy { anchors.verticalCenter: parent.verticalCenter }
        AppRedPoint { anchors.verticalCenter: parent.verticalCenter; count: 7 }
        AppRedPoint { anchors.verticalCenter: parent.verticalCenter; count: 120 }
      }
    }

    Block {
      AppPanel {
        width: parent.width
        height: 300
        AppList {
          objectName: "players"
          anchors.fill: parent
          part: root.view.players
          delegate: AppRow {
            required property var row
            required property int index
            implicitHeight: 52
            onClicked: root.view.players.Press(index, "open")
            AppHead { id: head; size: 36; name: row.name; anchors.verticalCenter: parent.verticalCenter }
            AppText {
              id: name
              anchors { left: head.right; leftMargin: 12; right: state.left; rightMargin: 8; top: parent.top; topMargin: 6 }
              text: row.name
            }
            AppText {
              anchors { left: name.left; top: name.bottom }
              text: row.grade
              ink: Theme.softInk
              font.pixelSize: Theme.noteSize
            }
            AppText {
              id: state
              anchors { right: parent.right; verticalCenter: parent.verticalCenter }
              text: row.free ? "空闲" : "对局中"
              ink: row.free ? Theme.goodText : Theme.softInk
              font.pixelSize: Theme.noteSize
            }
          }
        }
      }
      AppPanel {
        width: parent.width
        height: 64
        AppList { anchors.fill: parent; part: root.view.nobody; emptyText: "还没有棋谱" }
      }
      AppPanel {
        width: parent.width
        height: 120
        AppScroll {
          anchors.fill: parent
          part: root.view.scroll
          Column {
            width: parent.width
            Repeater { model: 12; AppText { required property int index; text: "规则第 " + (index + 1) + " 条"; height: 24 } }
          }
        }
      }
      Row {
        spacing: 12
        AppCount { part: root.view.count }
        AppCalendar { calendar: root.view.calendar; width: 190 }
      }
    }
  }
}
