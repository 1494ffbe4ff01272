import QtQuick
import Client.Kit

// Something is on its way.
AppIcon {
  id: root
  name: "busy"
  size: 28
  color: Theme.accentText
  Accessible.role: Accessible.Animation
  RotationAnimator on rotation {
    running: root.visible
    from: 0
    to: 360
    duration: 900
    loops: Animation.Infinite
  }
}
