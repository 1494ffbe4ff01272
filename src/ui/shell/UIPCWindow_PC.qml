import QtQuick
import Client.Kit
import Client.Ui

UIPCWindowView {
  id: view
  canvasType: UIBase.CanvasWindow_PC
  Component.onCompleted: SetStripHeight(strip.height)

  component Cover: MouseArea {  // popups leave the strip free, for the window's own buttons and its title
    anchors.fill: parent
    visible: view.covered
    acceptedButtons: Qt.AllButtons
    hoverEnabled: true
  }

  Rectangle {
    id: strip
    width: parent.width
    height: Theme.stripHeight
    color: Theme.tabStrip

    // What the tabs and buttons leave free is the title bar. The system may take a drag over and keep its release to
    // itself, so one press begins one drag at most.
    MouseArea {
      id: title
      property point from
      property bool dragged: false
      anchors.fill: parent
      onPressed: mouse => {
        from = Qt.point(mouse.x, mouse.y)
        dragged = false
      }
      onPositionChanged: mouse => {
        if (!dragged && Math.abs(mouse.x - from.x) + Math.abs(mouse.y - from.y) > Theme.step) {
          dragged = true
          // As at the window's edges: not after a release that is on its way already.
          Qt.callLater(() => { if (title.pressed) view.BeginDrag(from) })  // qmllint disable type
        }
        if (dragged) view.Drag(Qt.point(mouse.x, mouse.y))
      }
      onReleased: dragged ? view.EndDrag() : view.ClickTitle()
      onCanceled: view.EndDrag()
    }

    WindowTab {
      id: home
      item: view.homeTab
      visible: view.homeTab.active
      x: Theme.gap
      y: strip.height - height
      width: 132
      Cover {}
    }

    Flickable {  // many tabs are scrolled, by the wheel too, and the one on show stays in sight
      id: tabs
      property Item chosen: null
      anchors { left: home.visible ? home.right : parent.left; leftMargin: home.visible ? view.tabSpacing : Theme.gap
                right: buttons.left; rightMargin: 48; bottom: parent.bottom }
      height: row.height
      contentWidth: row.width
      interactive: contentWidth > width
      clip: interactive
      boundsBehavior: Flickable.StopAtBounds
      function scroll(way) { contentX = Math.max(0, Math.min(contentX + way, contentWidth - width)) }
      function showChosen() {
        if (!chosen || !chosen.visible) return scroll(0)
        scroll(Math.min(0, chosen.x - contentX) + Math.max(0, chosen.x + chosen.width - contentX - width))
      }
      onChosenChanged: Qt.callLater(showChosen)  // qmllint disable type
      onContentWidthChanged: Qt.callLater(showChosen)  // qmllint disable type
      onWidthChanged: {
        view.SetRowWidth(width)
        Qt.callLater(showChosen)  // qmllint disable type
      }
      WheelHandler {
        enabled: tabs.interactive
        acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad
        onWheel: wheel => tabs.scroll(-wheel.angleDelta.y || -wheel.angleDelta.x)
      }
      Row {
        id: row
        spacing: view.tabSpacing
        Repeater {
          model: view.itemPool
          WindowTab {
            required property UIPageTabItem element
            item: element
            visible: element.active
            width: element.width
            onOnChanged: if (on) tabs.chosen = this
            Cover {}
          }
        }
      }
    }

    Row {
      id: buttons
      anchors { right: parent.right; rightMargin: Theme.step * 2; verticalCenter: parent.verticalCenter }
      component WindowButton: AppButton {
        kind: "quiet"
        width: 32
        height: 32
        iconSize: 18
      }
      component SystemButton: WindowButton { focusable: false }  // the keyboard stays with the page, as under a system's own title bar
      DeviceStrip { part: view.deviceState; anchors.verticalCenter: parent.verticalCenter; rightPadding: Theme.gap }
      WindowButton { part: view.btnShare; icon: "share"; hint: "分享"; Cover {} }
      WindowButton { part: view.btnFeedback; icon: "edit"; hint: "意见反馈"; Cover {} }
      WindowButton { part: view.btnSetting; icon: "settings"; hint: "设置"; Cover {} }
      Row {
        visible: view.windowButtons.visible
        leftPadding: Theme.gap
        SystemButton { part: view.btnMinimize; icon: "minus"; hint: "最小化" }
        SystemButton {
          icon: "window"
          hint: view.togBig.isOn ? "还原" : "最大化"
          onClicked: view.togBig.Press()
        }
        SystemButton { part: view.btnClose; icon: "close"; hint: "关闭" }
      }
    }
  }

  Rectangle {  // a long title in full
    visible: view.detailName.visible
    x: Math.max(Theme.step, Math.min(tabs.x - tabs.contentX + view.detailX - width / 2, view.width - width - Theme.step))
    y: strip.height + Theme.step
    width: fullName.implicitWidth + 2 * Theme.gap
    height: fullName.implicitHeight + Theme.gap
    radius: Theme.step + 2
    color: Theme.tip
    AppText {
      id: fullName
      anchors.centerIn: parent
      part: view.detailName
      color: Theme.onTip
      font.pixelSize: Theme.noteSize
    }
  }
}
