import QtQuick
import Client.Kit

// What a list shows in place of its rows: that they are on their way, or that there are none.
Item {
  property UIRows part: null
  property int count: 0
  property string text: ""
  property bool loading: !!part && part.loading
  property bool atTop: false  // where more rows are awaited
  anchors.fill: parent
  AppBusy {
    visible: parent.loading
    anchors.horizontalCenter: parent.horizontalCenter
    y: parent.count === 0 ? (parent.height - height) / 2
                          : parent.atTop ? Theme.step * 2 : parent.height - height - Theme.step * 2
  }
  AppText {
    anchors.centerIn: parent
    width: Math.min(implicitWidth, parent.width - 2 * Theme.gap)
    wrapMode: Text.Wrap
    horizontalAlignment: Text.AlignHCenter
    visible: parent.count === 0 && !parent.loading
    text: parent.part && parent.part.emptyText !== "" ? parent.part.emptyText : parent.text
    color: Theme.softInk
  }
}
