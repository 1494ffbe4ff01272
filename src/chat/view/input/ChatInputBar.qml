import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Chat

// The foot of a chat: faces, quick words, the field and its button. The pickers open above it, no higher than `room`.
// What is put inside stands before the field.
Item {
  id: root
  required property ChatPanel part
  property real room: 240
  property string placeholder: "说点什么"
  default property alias more: extra.data
  readonly property ChatQuickView words: part.btnQuickWord.quickView
  implicitHeight: Theme.controlHeight
  z: 2
  function write() { if (!Theme.phone) field.forceActiveFocus() }  // after Escape, too, one goes on writing

  RowLayout {
    anchors.fill: parent
    spacing: 0
    AppButton {
      id: faceButton
      part: root.part.btnFace
      kind: "quiet"
      icon: "face"
      hint: "表情"
      selected: root.part.faceView.visible
    }
    AppButton {
      id: wordButton
      part: root.part.btnQuickWord.btnQuickWord
      kind: "quiet"
      icon: "chat"
      hint: "快捷语"
      selected: root.words.visible
    }
    Row { id: extra }
    AppFaceInput {
      id: field
      part: root.part.inputField
      placeholder: root.placeholder
      Layout.fillWidth: true
      Layout.leftMargin: Theme.step
      Layout.rightMargin: Theme.step * 2
    }
    AppButton {
      part: root.part.btnSend
      text: "发送"
      focusable: false  // the field keeps the keyboard
      activeFocusOnTab: true
      onPressedChanged: if (pressed) field.method.commit()  // and what an input method still composes is sent, too
    }
  }

  Loader {
    active: root.part.faceView.visible
    anchors { bottom: parent.top; bottomMargin: Theme.step * 2 }
    sourceComponent: AppPanel {
      readonly property int cell: Theme.controlHeight
      padding: Theme.step * 2
      width: Math.min(root.width, 11 * cell + 3 * padding)
      height: Math.min(root.room - Theme.step * 2, 5.5 * cell + 2 * padding)
      HideOnClickOutside { part: root.part.faceView; opener: faceButton; scrollWheel: false; anchors.fill: parent; onPressed: root.write() }
      AppGrid {
        id: faces
        anchors.fill: parent
        part: root.part.faceView.pool
        cellWidth: Math.floor(width / Math.floor(width / Theme.controlHeight))
        cellHeight: Theme.controlHeight
        delegate: AppButton {
          required property var row
          required property int index
          width: faces.cellWidth
          kind: "quiet"
          label: row.name
          icon: row.sprite
          iconSize: 28
          onClicked: faces.part.Press(index)
        }
      }
    }
  }
  Loader {
    active: root.words.visible
    anchors { bottom: parent.top; bottomMargin: Theme.step * 2 }
    sourceComponent: AppPanel {
      padding: Theme.step
      width: Math.min(root.width, 300)
      height: Math.min(root.room - Theme.step * 2, Math.min(7.5, root.words.pool.count) * Theme.touchSize + 2 * padding)
      HideOnClickOutside { part: root.words; opener: wordButton; scrollWheel: false; anchors.fill: parent; onPressed: root.write() }
      AppList {
        anchors.fill: parent
        part: root.words.pool
        delegate: AppRow {
          id: word
          required property var row
          required property int index
          implicitHeight: Theme.touchSize
          label: row.text
          meaning: label  // the hint comes with the pointer
          hint: root.words.showTxt.visible ? root.words.showTxt.text : ""
          onHoveredChanged: root.words.Hover(index, hovered)
          onClicked: root.words.pool.Press(index)
          AppText { text: word.label; width: parent.width; anchors.verticalCenter: parent.verticalCenter }
        }
      }
    }
  }
}
