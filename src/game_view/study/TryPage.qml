import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// Stands in the place of a screen's pages while moves are tried.
ColumnLayout {
  id: root
  required property GamingTryGo strip
  property alias note: note.text
  visible: strip.shown
  spacing: Theme.step

  TryStrip { strip: root.strip; Layout.fillWidth: true }
  AppText {
    id: note
    ink: Theme.softInk
    wrapMode: Text.Wrap
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
    Layout.fillWidth: true
    Layout.fillHeight: true
  }
}
