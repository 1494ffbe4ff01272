import QtQuick
import QtQuick.Templates as T
import Client.Kit

T.Slider {
  id: root
  property UISlider part: null
  visible: !part || part.visible
  enabled: !part || part.interactable
  from: part ? part.minValue : 0
  to: part ? part.maxValue : 1
  stepSize: part && part.wholeNumbers ? 1 : 0
  snapMode: stepSize > 0 ? T.Slider.SnapAlways : T.Slider.NoSnap
  implicitWidth: 200
  implicitHeight: Theme.touchSize
  focusPolicy: Qt.StrongFocus
  Accessible.name: part ? part.hint : ""
  onMoved: if (part) part.Drag(value)
  onPressedChanged: if (part && !pressed) part.Release()
  Binding on value { value: root.part ? root.part.value : 0; when: !!root.part }

  background: Rectangle {
    x: root.leftPadding
    y: (root.height - height) / 2
    width: root.availableWidth
    height: 4
    radius: 2
    color: Theme.line
    Rectangle {
      width: root.visualPosition * parent.width
      height: parent.height
      radius: 2
      color: root.enabled ? Theme.accent : Theme.softInk
    }
  }
  handle: Rectangle {
    x: root.leftPadding + root.visualPosition * (root.availableWidth - width)
    y: (root.height - height) / 2
    width: 20
    height: 20
    radius: 10
    color: root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : Theme.panel
    border.width: 2
    border.color: root.enabled ? Theme.accent : Theme.softInk
    AppFocusRing { shown: root.visualFocus; radius: 13 }
  }
}
