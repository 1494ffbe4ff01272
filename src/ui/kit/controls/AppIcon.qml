import QtQuick
import Client.Kit

// A line drawing in one colour: AppIcon { name: "back" }
PictureItem {
  property string name: ""
  property int size: 20
  property color color: Theme.ink
  source: name
  tint: color
  square: size
  width: size
  height: size
}
