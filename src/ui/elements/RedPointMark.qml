import QtQuick
import Client.Kit
import Client.Ui

// Draws a RedPoint, with its count when it has one.
AppRedPoint {
  required property RedPoint part
  visible: part.visible
  text: part.text
}
