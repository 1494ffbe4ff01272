import QtQuick
import Client.Kit

// A name at the left and its controls at the right; below it where they don't fit beside it.
Item {
  id: root
  property string title: ""
  property string note: ""
  default property alias controls: row.data
  readonly property real length: Array.from(row.visibleChildren).filter(control => control.width > 0)
                                      .reduce((sum, control) => sum + control.width + row.spacing, -row.spacing)
  readonly property bool stacked: Math.max(name.implicitWidth, note !== "" ? 96 : 0) + length + Theme.gap > width
  width: parent.width
  implicitHeight: (stacked ? words.height + Theme.step * 2 + row.height : Math.max(words.height, row.height)) + Theme.gap

  Column {
    id: words
    width: root.stacked ? parent.width : parent.width - row.width - Theme.gap
    y: root.stacked ? Theme.gap / 2 : (parent.height - height) / 2
    AppText { id: name; text: root.title }
    AppText { width: parent.width; visible: text !== ""; text: root.note; ink: Theme.softInk; font.pixelSize: Theme.noteSize; wrapMode: Text.Wrap }
  }
  Flow {
    id: row
    width: Math.min(Math.ceil(root.length), root.width)
    x: root.stacked ? 0 : parent.width - width
    y: root.stacked ? parent.height - height - Theme.gap / 2 : (parent.height - height) / 2
    spacing: Theme.step * 2
  }
}
