import QtQuick
import Client.Kit

// Pages side by side: one toggle for each, a bar under the chosen one. `tabs` is a ToggleSwitchPage; or `toggles`
// are UIToggles of one group; `texts` name those that have no text of their own.
FocusScope {
  id: root
  property ToggleSwitchPage tabs: null
  property var toggles: tabs ? tabs.toggles : []
  property var texts: []
  property bool spread: false  // over the whole width
  property int gap: Theme.blockGap
  property bool line: true
  property int leastWidth: Theme.phone ? Theme.touchSize : 28
  readonly property var chosen: {
    for (let i = 0; i < places.count; ++i)
      if (toggles[i] && toggles[i].isOn) return places.itemAt(i)
    return null
  }
  readonly property int shownCount: Array.from(toggles).filter(toggle => toggle.visible).length
  implicitWidth: row.implicitWidth
  implicitHeight: Theme.controlHeight
  Accessible.role: Accessible.PageTabList

  function go(from, by) {
    for (let i = from + by; i >= 0 && i < toggles.length; i += by) {
      if (!toggles[i].visible || !toggles[i].interactable) continue
      toggles[i].Press()
      places.itemAt(i).forceActiveFocus(Qt.TabFocusReason)
      return
    }
  }

  AppLine { visible: root.line; width: parent.width; anchors.bottom: parent.bottom }
  Row {
    id: row
    spacing: root.spread ? 0 : root.gap
    Repeater {
      id: places
      model: root.toggles.length
      AppPressable {
        id: tab
        required property int index
        part: root.toggles[index]
        readonly property UIToggle toggle: part as UIToggle
        readonly property string shownText: part.text !== "" ? part.text : root.texts[index] || ""
        label: shownText
        role: Accessible.PageTab
        Accessible.selected: toggle.isOn
        height: root.height
        width: root.spread ? root.width / root.shownCount
                           : Math.max(words.implicitWidth, root.leastWidth)
        onClicked: toggle.Press()
        Keys.onLeftPressed: root.go(index, -1)
        Keys.onRightPressed: root.go(index, 1)
        AppText {
          id: words
          anchors.centerIn: parent
          width: Math.min(implicitWidth, parent.width)
          text: tab.shownText
          color: tab.toggle.isOn || tab.hovered ? Theme.ink : Theme.softInk
          opacity: tab.enabled ? 1 : 0.5
        }
        AppRedPoint {
          visible: tab.toggle.redPoint
          x: words.x + words.width + 1
          y: words.y - 2
        }
      }
    }
  }
  Rectangle {
    visible: !!root.chosen && root.chosen.visible
    anchors.bottom: parent.bottom
    x: root.chosen ? root.chosen.x + (root.chosen.width - width) / 2 : 0
    width: root.chosen ? (root.spread ? Math.min(root.chosen.width, 32) : root.chosen.width) : 0
    height: 2
    radius: 1
    color: Theme.accent
    Behavior on x { NumberAnimation { duration: Theme.slow; easing.type: Easing.OutCubic } }
  }
}
