import QtQuick
import Client.Kit
import Client.Chat

// Draws a ChatTopMsg; without a message it takes no room.
AppPressable {
  id: root
  readonly property ChatTopMsg banner: part as ChatTopMsg
  height: part.visible ? Math.min(78, words.implicitHeight + Theme.step * 3) : 0
  focusable: banner.linked
  sound: banner.linked

  Rectangle { anchors.fill: parent; radius: Theme.radius; color: root.hovered && root.banner.linked ? Theme.hovered : Theme.raised }
  AppIcon { x: Theme.step * 2; y: Theme.step * 2; name: "pin"; size: 16; color: Theme.warningText }
  AppText {
    id: words
    part: root.banner.textContent
    x: Theme.step * 8
    y: Theme.step * 1.5
    width: parent.width - x - Theme.step * 2
    wrapMode: Text.Wrap
    maximumLineCount: 3
    font.pixelSize: Theme.secondarySize
    font.underline: root.banner.linked
  }
}
