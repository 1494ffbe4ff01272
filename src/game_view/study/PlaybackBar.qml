import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// Steps through a record: PlaybackBar { part: view.bookPlayer }. What is put inside pops out above it behind "more".
Item {
  id: root
  required property ChessBookPlayer part
  property bool compact: Theme.phone  // in one row
  default property alias functions: more.data
  readonly property bool trying: part.btnEndTry.visible

  component Step: AppButton {
    Layout.fillWidth: !root.compact || root.trying
    Layout.minimumWidth: root.trying ? 32 : Theme.touchSize  // seven in a row of the narrowest phone
  }

  visible: part.shown
  implicitHeight: rows.implicitHeight
  implicitWidth: 340

  ColumnLayout {
    id: rows
    width: parent.width
    spacing: Theme.step
    AppSlider {
      part: root.part.sliderPlayer
      visible: !root.compact && part.visible
      Layout.fillWidth: true
    }
    RowLayout {
      spacing: root.compact ? Theme.step : Theme.step * 2
      Step { part: root.part.btnToFirst; icon: "prev_many"; hint: "后退五手（↑）" }
      Step { part: root.part.btnPrevious; icon: "prev"; hint: "上一手（←）" }
      AppSlider {
        part: root.part.sliderPlayer
        visible: root.compact && part.visible
        Layout.fillWidth: true
        Layout.preferredWidth: 80
      }
      Step { part: root.part.btnNext; icon: "next"; hint: "下一手（→）" }
      Step { part: root.part.btnToLast; icon: "next_many"; hint: "前进五手（↓）" }
      AppToggle {
        part: root.part.toggleTrend
        text: "形势"
        hint: "形势判断"
        Layout.preferredHeight: Theme.controlHeight
      }
      AppButton { part: root.part.btnDownLoad; icon: "download"; hint: "保存为 SGF 文件" }
      AppButton {
        part: root.part.toggleFuncBtns
        visible: more.children.length > 0 && root.part.toggleFuncBtns.visible
        icon: "more"
        hint: "更多"
        selected: root.part.toggleFuncBtns.isOn
        onClicked: root.part.toggleFuncBtns.Press()
      }
      AppButton { part: root.part.btnSendTrend; icon: "send"; hint: "发送变化图" }
      AppButton {
        part: root.part.btnEndTry
        text: root.compact ? "结束" : "结束试下"
        kind: "main"
        fontSize: Theme.textSize
        Layout.preferredHeight: Theme.controlHeight
        Layout.preferredWidth: root.compact ? 56 : 88
      }
    }
  }
  EscapeKey { enabled: further.visible; onPressed: root.part.toggleFuncBtns.Press() }
  AppPanel {
    id: further
    part: root.part.goFuncBtns
    anchors { right: parent.right; bottom: parent.top; bottomMargin: Theme.step }
    padding: Theme.step * 2
    contentItem: Column { id: more; spacing: Theme.step }
  }
}
