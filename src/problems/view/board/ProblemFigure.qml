import QtQuick
import Client.Kit

// A figure below its name.
Column {
  id: root
  property string name: ""
  property UIText part: null
  spacing: 2
  AppText {
    width: root.width
    horizontalAlignment: Text.AlignHCenter
    text: root.name
    ink: Theme.softInk
    font.pixelSize: Theme.noteSize
  }
  AppText {
    width: root.width
    horizontalAlignment: Text.AlignHCenter
    part: root.part
    font.pixelSize: Theme.phone ? Theme.nameSize : Theme.titleSize
    font.bold: true
  }
}
