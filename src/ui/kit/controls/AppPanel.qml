import QtQuick
import QtQuick.Templates as T
import Client.Kit

// A sheet of paper that things lie on. It is as large as its one content unless it is given a size.
T.Pane {
  id: root
  property UIPart part: null
  property color ground: Theme.panel
  property color frame: Theme.line
  property real radius: Theme.panelRadius
  visible: !part || part.visible
  padding: Theme.gap
  implicitWidth: contentWidth + leftPadding + rightPadding
  implicitHeight: contentHeight + topPadding + bottomPadding
  background: Rectangle { color: root.ground; radius: root.radius; border.color: root.frame }
}
