import QtQuick

// The wheel and two fingers over its parent, told step by step.
Item {
  id: root
  signal wheeled(real notches)
  signal pinched(real factor)
  anchors.fill: parent

  WheelHandler { onWheel: wheel => root.wheeled(wheel.angleDelta.y / 120) }
  PinchHandler {
    property real before: 1
    target: null
    onActiveChanged: before = 1
    onActiveScaleChanged: if (active) { root.pinched(activeScale / before); before = activeScale }
  }
}
