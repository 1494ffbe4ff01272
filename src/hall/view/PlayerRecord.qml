import QtQuick
import Client.Kit
import Client.Hall

// The line below the player's name: the grade, and the games won and lost.
AppText {
  required property UIMainPageBase view
  text: `${view.textPlayerGrade.text} · ${view.textWon.text} 胜 ${view.textLost.text} 负`
  ink: Theme.softInk
  font.pixelSize: Theme.secondarySize
  fontSizeMode: Text.HorizontalFit
  minimumPixelSize: Theme.noteSize - 1
}
