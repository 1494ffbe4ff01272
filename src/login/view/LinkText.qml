import QtQuick
import Client.Kit

// A document's name inside a sentence.
AppPressable {
  id: root
  property string text: ""
  label: text
  implicitWidth: words.implicitWidth
  implicitHeight: words.implicitHeight
  AppText {
    id: words
    text: root.text
    ink: Theme.accentText
    font.pixelSize: Theme.secondarySize
    font.underline: root.hovered
  }
}
