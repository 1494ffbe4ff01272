import QtQuick
import Client.Kit
import Client.GameView

// What the game is played by.
AppPanel {
  id: root
  required property GamingPlayerInfo info
  property Item opener: null
  part: info.goRule
  padding: Theme.blockGap
  frame: Theme.softInk  // it lies on other panels
  contentItem: Column {
    spacing: Theme.gap
    AppText { part: root.info.textGameTitle_1; font.pixelSize: Theme.nameSize; font.bold: true }
    Row {
      spacing: Theme.blockGap
      AppText { part: root.info.textRuleTitle; ink: Theme.softInk; lineHeight: 1.6 }
      AppText { part: root.info.textRuleContent; lineHeight: 1.6 }
    }
  }
  HideOnClickOutside { part: root.info.goRule; opener: root.opener }
}
