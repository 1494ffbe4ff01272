import QtQuick
import Client.Kit

// A heading and what is said under it.
Column {
  id: root
  property string title: ""
  property string text: ""
  width: parent.width
  spacing: Theme.step
  AppText { width: parent.width; text: root.title; font.bold: true }
  AppText {
    width: parent.width
    height: Math.ceil(implicitHeight)  // a hairline that follows lies between two pixels otherwise, and is drawn in part
    text: root.text
    ink: Theme.softInk
    wrapMode: Text.Wrap
    lineHeight: 1.2
  }
}
