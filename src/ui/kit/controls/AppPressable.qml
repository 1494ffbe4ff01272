import QtQuick
import Client.Kit

// Anything that can be pressed, by pointer, finger or key; the buttons, toggles and rows are made of it, and so are
// tiles and cards of a screen. It draws nothing but the focus.
Pressable {
  id: root
  property UIPart part: null
  readonly property UIButton button: part as UIButton
  property string hint: part ? part.hint : ""
  property string label: part ? part.text : ""  // read out
  property bool sound: true
  property bool focusable: true
  property int role: Accessible.Button
  property real focusRadius: Theme.radius
  property real focusMargin: -3
  property bool showFocus: true
  property bool focusShown: KitService.byKey  // always where Enter answers a question: one sees what it will take
  readonly property bool hovered: enabled && pointer.containsMouse
  readonly property bool pressed: enabled && (pointer.pressed && pointer.containsMouse || keyDown)
  readonly property bool keyFocus: activeFocus && focusShown
  property bool keyDown: false
  meaning: label + hint + (part ? part.sprite : "")
  busy: !!button && button.busy
  signal clicked
  signal rightClicked(real x, real y)

  visible: !part || part.visible
  enabled: !part || part.interactable
  opacity: part ? part.opacity : 1
  activeFocusOnTab: focusable
  Accessible.role: role
  Accessible.name: label !== "" ? label : hint
  Accessible.focusable: focusable
  Accessible.onPressAction: click()

  function click() {
    if (sound) Kit.click()
    if (button) button.Tap()
    clicked()
  }

  onHoveredChanged: if (button) button.hovered = hovered
  onActiveFocusChanged: if (!activeFocus) keyDown = false
  Keys.onPressed: event => {
    if (event.isAutoRepeat || ![Qt.Key_Space, Qt.Key_Return, Qt.Key_Enter].includes(event.key)) return
    keyDown = event.accepted = true
  }
  Keys.onReleased: event => {
    if (event.isAutoRepeat || !keyDown) return
    keyDown = false
    event.accepted = true
    click()
  }

  MouseArea {
    id: pointer
    anchors.fill: parent
    hoverEnabled: true
    acceptedButtons: Qt.LeftButton | Qt.RightButton
    pressAndHoldInterval: 1000
    property bool stops: false  // the press only stops the list
    onPressed: {
      stops = root.IsGliding()
      if (root.focusable) root.forceActiveFocus(Qt.MouseFocusReason)
    }
    onClicked: mouse => {
      if (stops || !contains(Qt.point(mouse.x, mouse.y))) return  // the wheel may have moved it away
      if (mouse.button === Qt.LeftButton) return root.click()
      if (root.button) root.button.PressRight()
      root.rightClicked(mouse.x, mouse.y)
    }
    onPressAndHold: mouse => {
      mouse.accepted = !!root.button && root.button.HearsLongPress()
      if (mouse.accepted) root.button.PressLong()
    }
  }
  Loader {
    active: root.hovered && root.hint !== "" && !Theme.phone
    sourceComponent: AppHint { target: root; text: root.hint }
  }
  AppFocusRing {
    shown: root.keyFocus && root.showFocus
    anchors.margins: root.focusMargin
    radius: root.focusRadius - root.focusMargin
  }
}
