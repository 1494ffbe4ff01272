import QtQuick
import QtQuick.Layouts
import Client.Kit

// What the photo screen's panes share: a square for the picture or the board, and a column of controls, beside it on
// a desktop and below it on a phone.
Item {
  id: root
  required property UIButton backPart
  property UIButton sharePart: null
  property alias square: frame.data
  default property alias controls: column.data

  readonly property int margin: Theme.phone ? Theme.step * 2 : Theme.blockGap
  readonly property int columnWidth: 340
  readonly property int side: Math.max(0, Theme.phone ? Math.min(width - 2 * margin, height - header.height - 250)
                                                      : Math.min(height - 2 * margin, width - columnWidth - 3 * margin))

  Item {
    id: header
    visible: Theme.phone
    width: parent.width
    height: visible ? 48 : 0
    AppButton {
      part: root.backPart
      anchors { left: parent.left; leftMargin: Theme.step; verticalCenter: parent.verticalCenter }
      kind: "quiet"
      icon: "back"
      hint: "返回"
    }
    AppText { anchors.centerIn: parent; text: "拍照数子"; font.pixelSize: Theme.nameSize; font.bold: true }
    AppButton {
      part: root.sharePart
      visible: !!part && part.visible
      anchors { right: parent.right; rightMargin: Theme.step; verticalCenter: parent.verticalCenter }
      kind: "quiet"
      icon: "share"
      hint: "分享"
    }
  }
  Item {
    id: frame
    x: Math.round((root.width - width - (Theme.phone ? 0 : root.columnWidth + root.margin)) / 2)
    y: Theme.phone ? header.height : Math.round((root.height - height) / 2)
    width: root.side
    height: root.side
    z: 1  // in a low window a question is larger than the board that asks it
  }
  AppPanel {
    id: sheet
    x: Theme.phone ? root.margin : frame.x + frame.width + root.margin
    y: Theme.phone ? frame.y + frame.height + root.margin : frame.y
    width: Theme.phone ? root.width - 2 * root.margin : root.columnWidth
    height: Theme.phone ? root.height - y - root.margin : frame.height
    padding: Theme.phone ? Theme.gap : Theme.blockGap
    contentItem: ColumnLayout { id: column; spacing: Theme.phone ? Theme.step * 2 : Theme.gap }
  }
}
