import QtQuick
import Client.Kit

// The picture of a skill card, 1 to 4.
AppIcon {
  property int skill: 0
  name: ["", "undo", "hand", "refresh", "clock"][skill] || ""
}
