import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Hall

// One room of the list: white on the left, black on the right, and between them how it stands.
AppPressable {
  id: root
  required property var row
  readonly property bool narrow: width < 345
  label: row.title || ""
  focusMargin: 0

  component Side: RowLayout {
    id: side
    property var player
    property int stone
    readonly property var values: player || ({})
    layoutDirection: stone === 1 ? Qt.RightToLeft : Qt.LeftToRight
    spacing: Theme.step * 2
    Layout.fillWidth: true
    Layout.preferredWidth: 1
    AppHead { part: side.values.head || null; name: side.values.name || ""; stone: side.stone; size: root.narrow ? 32 : 40 }
    Column {
      Layout.fillWidth: true
      AppText {
        width: parent.width
        text: side.values.name || ""
        font { pixelSize: root.narrow ? Theme.secondarySize : Theme.textSize; bold: true }
        horizontalAlignment: side.stone === 1 ? Text.AlignRight : Text.AlignLeft
      }
      Row {
        x: side.stone === 1 ? parent.width - width : 0
        layoutDirection: side.layoutDirection
        spacing: Theme.step
        AppText { text: side.values.grade || ""; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
        PictureItem { source: side.values.flag || ""; visible: source !== ""; width: 16; height: 11; anchors.verticalCenter: parent.verticalCenter }
        PictureItem { source: side.values.sign || ""; visible: source !== ""; width: 14; height: 14; anchors.verticalCenter: parent.verticalCenter }
      }
    }
  }

  Rectangle {
    anchors { fill: parent; margins: Theme.phone ? 2 : Theme.step }
    radius: Theme.radius
    color: root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : Theme.raised
  }
  ColumnLayout {
    anchors { fill: parent; margins: Theme.phone ? 10 : root.narrow ? 14 : 16; topMargin: root.height < 100 ? 8 : 14; bottomMargin: anchors.topMargin }
    spacing: Theme.step
    RowLayout {
      spacing: Theme.step
      AppText { text: root.label; ink: Theme.softInk; font.pixelSize: Theme.secondarySize; Layout.fillWidth: true }
      AppIcon { visible: watchers.text !== ""; name: "eye"; size: 14; color: Theme.softInk }
      AppText { id: watchers; text: root.row.count || ""; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
    }
    RowLayout {
      spacing: Theme.step
      Side { player: root.row.left; stone: 2 }
      AppText {
        text: ["和棋", "黑胜", "白胜", "VS", root.row.leftRate + " : " + root.row.rightRate,
               "无效"][root.row.state] || ""
        ink: root.row.state === LiveViewListNew.WithWinRate ? Theme.ink : Theme.softInk
        font.pixelSize: Theme.secondarySize
      }
      Side { player: root.row.right; stone: 1 }
    }
  }
}
