import QtQuick
import Client.Kit

// A hairline between two things; upright when it is given a height.
Rectangle {
  implicitWidth: 1
  implicitHeight: 1
  color: Theme.line
}
