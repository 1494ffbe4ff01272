import QtQuick
import Client.Kit
import Client.Ui

// The sheet of a popup view, in its middle; its close button closes the view. See AppPopupFrame for content, buttons
// and sizes (implicitWidth is the wish, the window the limit).
AppPopupFrame {
  required property UIBase view
  parent: view
  onClosed: view.Close()
}
