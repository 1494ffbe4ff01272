import QtQuick
import Client.Kit
import Client.Ui

UICommonTipView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  // Enter takes the answer that does no harm, and none to a question that the person didn't expect. A message that
  // has only one answer takes it too, but not the Enter that was on its way when it came.
  Timer {
    readonly property bool isMessage: buttons.count + (close.visible ? 1 : 0) === 1
    interval: view.asked ? 0 : 800
    running: view.activeFocus && !!view.safeAnswer && (view.asked || isMessage)
    onTriggered: (view.safeAnswer === cancel.part ? cancel
                  : view.safeAnswer === commit.part ? commit : close).forceActiveFocus()
  }

  AppPanel {
    id: sheet
    // The sizes that callers name are those of a 1920-wide screen.
    readonly property real wanted: view.popupSize.width > 0 ? view.popupSize.width * 0.72 : 440
    readonly property bool aside: view.keepClear.width > 0
    readonly property bool beside: aside && view.width > view.height
    readonly property bool below: aside && !beside
    readonly property real air: below ? Theme.step * 2 : Theme.blockGap
    readonly property real edge: aside ? Theme.step * 2 : Theme.gap
    // What stands beside a board is 520 wide at most.
    readonly property real room: beside ? Math.max(Math.min(view.width - view.keepClear.right, 520 + 2 * Theme.blockGap), 260)
                                        : view.width
    readonly property real middle: beside ? Math.min(view.keepClear.right, view.width - room) + room / 2 : view.width / 2
    function within(place, length, space) { return Math.round(Math.max(edge, Math.min(place, space - length - edge))) }
    x: within(middle - width / 2 + view.offset.x, width, view.width)
    y: within(below ? view.keepClear.bottom + Theme.step : (view.height - height) / 2 + view.offset.y, height, view.height)
    width: Math.min(wanted, room - 2 * edge)
    height: Math.min(implicitHeight, view.height - 2 * edge)
    frame: aside ? Theme.softInk : Theme.line  // no mask sets it off there
    padding: below ? Theme.gap : Theme.blockGap
    Accessible.role: Accessible.Dialog
    Accessible.name: view.textTitle.text

    contentItem: Item {
      implicitHeight: Math.ceil(title.height + words.implicitHeight + foot.height) + 2 * sheet.air
      AppText {
        id: title
        part: view.textTitle
        visible: part.visible && !sheet.below
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(implicitWidth, parent.width - 2 * Theme.controlHeight)
        height: visible ? implicitHeight : 0
        font.pixelSize: Theme.titleSize
        font.bold: true
      }
      AppButton {
        id: close
        anchors { right: parent.right; top: parent.top; margins: -Theme.step * 2 }
        part: view.buttonClose
        focusShown: true
        kind: "quiet"
        icon: "close"
        hint: "关闭"
      }
      AppScroll {
        anchors { top: title.bottom; bottom: foot.top; left: parent.left; right: parent.right
                  topMargin: sheet.air; bottomMargin: sheet.air }
        AppText {
          id: words
          part: view.textContent
          width: parent.width
          height: Math.max(Math.floor(implicitHeight), parent.parent.height)
          wrapMode: Text.Wrap
          lineHeight: 1.3
          elide: Text.ElideNone
          horizontalAlignment: view.alignment & 0x0f
          verticalAlignment: view.alignment & 0xe0
        }
      }
      Column {
        id: foot
        width: parent.width
        anchors.bottom: parent.bottom
        spacing: Theme.step * 2
        AppText {
          part: view.textTimer
          visible: text !== ""
          anchors.horizontalCenter: parent.horizontalCenter
          ink: Theme.softInk
        }
        Row {
          id: buttons
          readonly property int count: (cancel.visible ? 1 : 0) + (commit.visible ? 1 : 0)
          readonly property real share: count > 1 ? (parent.width - spacing) / 2 : parent.width
          anchors.horizontalCenter: parent.horizontalCenter
          spacing: Theme.gap
          AppButton {
            id: cancel
            part: view.buttonCancel
            focusShown: true
            width: buttons.share
            height: sheet.below ? Theme.controlHeight : Theme.mainHeight
          }
          AppButton {
            id: commit
            part: view.buttonCommit
            focusShown: true
            kind: view.commitStyle > 0 ? "main" : ""
            width: buttons.share
            height: sheet.below ? Theme.controlHeight : Theme.mainHeight
          }
        }
      }
    }
  }
}
