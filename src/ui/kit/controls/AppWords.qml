import QtQuick

// Below AppText, whose `text` is what it was given: `drawn` is what is painted.
Text {
  id: root
  property alias drawn: root.text
}
