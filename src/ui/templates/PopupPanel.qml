import QtQuick
import Client.Kit
import Client.Ui

// The sheet of a popup view, in its middle; its close button closes the view. See AppPopupFrame for content, buttons
// and sizes (implicitWidth is the wish, the window the limit). One that isn't `closable` has no close button, and neither
// Escape nor the back key closes it.
AppPopupFrame {
  id: root
  required property UIBase view
  readonly property Item noEscape: EscapeKey { parent: root; enabled: !root.closable }
  parent: view
  onClosed: view.Close()
}
