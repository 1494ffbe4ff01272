import QtQuick
import QtQuick.Templates as T
import Client.Kit

// The sheet of a popup: title, close button, content, and buttons that share the width of its foot. It stays inside its
// parent; content that is too high for it scrolls.
AppPanel {
  id: root
  property string title: ""
  property UIText titlePart: null
  property UIButton closePart: null
  property bool closable: true
  property bool escapes: true  // Escape presses the close button
  property int contentMargin: Theme.blockGap
  readonly property int edge: Theme.phone ? 28 : Theme.gap  // above and below; phones have their clock there
  default property alias content: inside.data
  property alias buttons: foot.data
  signal closed

  anchors.centerIn: parent
  width: Math.min(implicitWidth, parent ? parent.width - 2 * Theme.gap : implicitWidth)
  height: Math.min(implicitHeight, parent ? parent.height - 2 * edge : implicitHeight)
  implicitWidth: 420
  implicitHeight: head.height + inside.childrenHeight + (foot.children.length > 0 ? foot.height + Theme.blockGap : 0)
                  + contentMargin
  padding: 0
  Accessible.role: Accessible.Dialog
  Accessible.name: title

  Item {
    anchors.fill: parent
    Item {
      id: head
      width: parent.width
      height: 56
      AppText {
        anchors { verticalCenter: parent.verticalCenter; left: parent.left; leftMargin: root.contentMargin
                  right: close.left; rightMargin: Theme.step }
        part: root.titlePart
        text: root.title
        font.pixelSize: Theme.titleSize
        font.bold: true
      }
      AppButton {
        id: close
        anchors { verticalCenter: parent.verticalCenter; right: parent.right; rightMargin: Theme.step * 2 }
        visible: root.closable && (!root.closePart || root.closePart.visible)
        part: root.closePart
        kind: "quiet"
        icon: "close"
        hint: "关闭"
        onClicked: root.closed()
        EscapeKey { enabled: root.escapes; onPressed: close.click() }
      }
    }
    Flickable {
      id: view
      interactive: contentHeight > height + 1
      clip: interactive
      boundsBehavior: Flickable.StopAtBounds
      contentHeight: inside.height
      T.ScrollBar.vertical: AppScrollBar {  // in the margin, clear of the content
        parent: view.parent
        anchors { top: view.top; bottom: view.bottom; right: parent.right; rightMargin: Theme.step }
      }
      anchors { top: head.bottom; left: parent.left; right: parent.right
                leftMargin: root.contentMargin; rightMargin: root.contentMargin
                bottom: foot.children.length > 0 ? foot.top : parent.bottom; bottomMargin: root.contentMargin }
      Item {
        id: inside
        // Content that fills the frame has no height of its own; the frame is then given one.
        readonly property real childrenHeight: children.length > 0 ? Math.ceil(children[0].implicitHeight) : 0
        width: view.width
        height: Math.max(view.height, childrenHeight)
      }
    }
    Row {
      id: foot
      readonly property int shown: Math.max(1, visibleChildren.length)
      readonly property int share: (width - spacing * (shown - 1)) / shown
      anchors { bottom: parent.bottom; left: parent.left; right: parent.right; margins: root.contentMargin }
      spacing: Theme.gap
      Component.onCompleted: {
        for (const button of Array.from(children)) {
          button.width = Qt.binding(() => foot.share)
          button.height = Theme.mainHeight
        }
      }
    }
  }
}
