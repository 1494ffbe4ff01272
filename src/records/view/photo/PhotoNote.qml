import QtQuick
import QtQuick.Layouts
import Client.Kit

// A quiet line or two in a pane's column.
AppText {
  Layout.fillWidth: true
  ink: Theme.softInk
  font.pixelSize: Theme.secondarySize
  wrapMode: Text.Wrap
  visible: shown !== ""
}
