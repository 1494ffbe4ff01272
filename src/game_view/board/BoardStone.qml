import QtQuick
import Client.Kit

// A stone that fills its place, as large and at the same pixels as the board draws it.
PictureItem {
  property bool black: true
  readonly property real pixel: 1 / Screen.devicePixelRatio
  function cornerOf(share) {
    const middle = Math.floor(parent.width / 2 / pixel + 0.01)
    return (middle + Math.round(0.5 - width / pixel * share)) * pixel
  }
  width: parent ? Math.round(parent.width * 1.06 / pixel) * pixel : 0
  height: width
  x: parent ? cornerOf(0.49) : 0
  y: parent ? cornerOf(0.48) : 0
  source: black ? "Board/black" : "Board/white"
}
