import QtQuick
import Client.GameView

// A panel that stays in sight in immersive mode. It is as large as its first child wants to be.
ImmerseUITransConfig {
  default property alias content: holder.data
  readonly property Item first: holder.children.length > 0 ? holder.children[0] : null
  implicitWidth: first ? first.implicitWidth : 0
  implicitHeight: first ? first.implicitHeight : 0
  panel: Item { id: holder }
}
