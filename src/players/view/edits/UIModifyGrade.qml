import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIModifyGradeView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "修改段位"
    implicitWidth: 340

    Item {
      width: parent.width
      implicitHeight: 5 * Theme.controlHeight
      height: implicitHeight
      Rectangle {
        anchors.centerIn: parent
        width: parent.width
        height: Theme.controlHeight
        radius: Theme.radius
        color: Theme.raised
        border.color: wheel.activeFocus ? Theme.accentText : Theme.line
      }
      ListView {
        id: wheel
        anchors.fill: parent
        clip: true
        model: view.loopView
        activeFocusOnTab: true
        highlightRangeMode: ListView.StrictlyEnforceRange
        preferredHighlightBegin: 2 * Theme.controlHeight
        preferredHighlightEnd: 3 * Theme.controlHeight
        highlightMoveDuration: 300
        onCurrentIndexChanged: view.OnLoopViewEndDrag(currentIndex - 1)
        onMovementEnded: currentIndex = Math.max(1, currentIndex)  // the first row only says what to do
        delegate: AppPressable {
          id: grade
          required property var row
          required property int index
          readonly property bool chosen: ListView.isCurrentItem
          width: wheel.width
          height: Theme.controlHeight
          focusable: false
          label: row.text
          onClicked: wheel.currentIndex = Math.max(1, index)
          AppText {
            anchors.centerIn: parent
            text: grade.row.text
            ink: grade.chosen ? Theme.ink : Theme.softInk
            font.pixelSize: grade.chosen ? Theme.nameSize : Theme.textSize
            font.bold: grade.chosen
          }
        }
        Connections {
          target: view.loopView
          function onScrollRequested(index) { wheel.currentIndex = index + 1 }
        }
      }
    }
    buttons: AppButton { part: view.btnConfirm; text: "确定"; kind: "main" }
  }
}
