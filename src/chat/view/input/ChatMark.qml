import QtQuick
import Client.Kit

// The small label before a line that no player wrote: "消息", "公告", "广播".
Rectangle {
  id: root
  property string text: ""
  property string tone: ""
  readonly property color ink: Theme.color(tone, Theme.softInk)
  implicitWidth: words.implicitWidth + Theme.step * 2
  implicitHeight: 18
  radius: Theme.step
  color: "transparent"
  border.color: ink
  AppText { id: words; anchors.centerIn: parent; text: root.text; ink: root.ink; font.pixelSize: Theme.noteSize }
}
