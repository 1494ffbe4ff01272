import QtQuick
import Client.Kit

// Frame rate and memory, over the upper left corner.
Column {
  readonly property SystemProfileDebuger profile: SystemProfileDebuger {}
  x: 30
  y: 60
  spacing: Theme.step
  Repeater {
    model: [parent.profile.fpsText, parent.profile.heapSizeText, parent.profile.usedSizeText,
            parent.profile.allocatedMemoryText, parent.profile.reservedMemoryText,
            parent.profile.unusedReservedMemoryText]
    AppText { required property var modelData; part: modelData; ink: Theme.accentText; font.bold: true }
  }
  AppText {
    text: "ScreenWidth=" + Screen.width + ", ScreenHeight=" + Screen.height
    ink: Theme.accentText
    font.bold: true
  }
}
