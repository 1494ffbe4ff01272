import QtQuick
import Client.Kit
import Client.Chat

// A name or a head in a row of a ChatList: it opens the profile, and for moderators a menu.
AppPressable {
  id: root
  required property ChatList list
  required property int rowIndex
  focusable: false
  part: UIButton { onLongPressed: root.list.press(root.rowIndex, "hold", root, root.width / 2, root.height / 2) }
  onClicked: list.press(rowIndex, "name", root, 0, 0)
  onRightClicked: (x, y) => list.press(rowIndex, "menu", root, x, y)
  HoverHandler { cursorShape: Qt.PointingHandCursor }
}
