import QtQuick
import QtQuick.Layouts
import Client.Kit

// A line of a moderator's form: its label, and beside it the controls, which take `Layout.fillWidth`.
RowLayout {
  property alias label: words.text
  width: parent.width
  spacing: Theme.step * 2
  AppText { id: words; ink: Theme.softInk; Layout.preferredWidth: 64 }
}
