import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Hall

// From the top: the player, the ways into a game, the games to watch. The doors are a bar at the foot.
UIMainPageMobileView {
  id: view
  bgmType: UIBase.Hall
  cells: doors.columns
  sheet: doorBar
  readonly property bool roomy: height >= 780

  component Low: EntryCard {
    Layout.fillWidth: true
    Layout.preferredWidth: 1  // all alike
    Layout.preferredHeight: (people ? 56 : 44) + (view.roomy ? Theme.gap : 0)
    margin: view.width < 360 ? Theme.step * 2 : Theme.gap
    titleSize: view.width < 360 ? Theme.textSize : Theme.nameSize
  }

  AppScroll {
    id: scroll
    anchors { fill: parent; bottomMargin: doorBar.visible ? doors.cellHeight : 0 }
    interactive: contentHeight > height
    Item {
      width: scroll.width
      height: Math.max(scroll.height, 560)
      ColumnLayout {
        anchors { fill: parent; margins: Theme.gap; topMargin: Theme.step * 2; bottomMargin: Theme.step * 2 }
        spacing: Theme.step * 2

        RowLayout {
          spacing: Theme.step
          Layout.fillHeight: false
          AppPressable {
            part: view.btnPlayerHead
            hint: "我的资料"
            Layout.fillWidth: true
            Layout.preferredHeight: 52
            AppHead {
              id: head
              part: view.imgPlayerHead
              name: view.textPlayerName.text
              size: 44
              anchors.verticalCenter: parent.verticalCenter
              AppImage { part: view.imgPlatform; width: 16; height: 16; anchors { right: parent.right; bottom: parent.bottom; margins: -2 } }
            }
            Column {
              anchors { left: head.right; leftMargin: Theme.gap; right: parent.right; verticalCenter: parent.verticalCenter }
              AppText { width: parent.width; part: view.textPlayerName; font { pixelSize: Theme.nameSize; bold: true } }
              PlayerRecord { width: parent.width; view: view }
            }
          }
          Column {
            Purse { part: view.textGold; fontSize: Theme.secondarySize }
            Purse { part: view.textDiamond; fontSize: Theme.secondarySize; diamonds: true }
          }
          AppButton {
            id: loginType
            part: view.imgLoginType
            hint: "平台特权"
            kind: "quiet"
            icon: "gift"
          }
        }
        EntryCard {
          part: view.btnMatch
          Layout.fillWidth: true
          Layout.preferredHeight: view.roomy ? 124 : 96
          margin: 16
          main: true
          title: "19 路对弈"
          titleSize: view.roomy ? Theme.bigTitleSize : Theme.titleSize
          note: "升降对局，计入段位"
          people: view.textMatchCount
          stones: [["black", 0, 1], ["white", 0.8, 0.72]]
        }
        RowLayout {
          spacing: Theme.step * 2
          Layout.fillHeight: false
          Low { part: view.btn9_13Match; title: "9 · 13 路"; people: view.text9_13MatchCount }
          Low { part: view.btnFeiDao; title: "九路飞刀"; people: view.textFeiDaoCount }
          Low { part: view.btnLAD; title: "死活题"; people: view.textLADCount }
        }
        RowLayout {
          spacing: Theme.step * 2
          Layout.fillHeight: false
          Low { part: view.btnAI; title: "人机对弈"; icon: "ai" }
          Low { part: view.btnFriend; title: "好友约战"; icon: "handshake" }
        }
        LiveList { list: view.viewList; Layout.fillWidth: true; Layout.fillHeight: true }
      }
    }
  }

  Rectangle {
    anchors { fill: parent; topMargin: -Theme.controlHeight }  // below the device's strip too
    visible: view.toggleMore.isOn
    color: Theme.mask
    MouseArea { anchors.fill: parent; hoverEnabled: true; onPressed: view.DelayCloseTogMore(); onWheel: {} }
  }
  Rectangle {
    id: doorBar
    visible: view.funcBtns.count > 0
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    height: doors.height + (view.toggleMore.isOn ? Theme.step * 2 : 0)
    color: Theme.panel
    MouseArea { anchors.fill: parent }  // between the doors there is nothing to press
    AppLine { width: parent.width }
    DoorGrid { id: doors; view: view; anchors.bottom: parent.bottom; width: parent.width; bar: true; columns: 5; cellHeight: 60 }
  }

  AppPanel {
    part: view.bgParent
    x: view.width - width - Theme.gap
    y: 60
    padding: Theme.step
    Item {
      implicitWidth: offers.width
      implicitHeight: offers.height
      Column {
        id: offers
        AppButton { part: view.btnPlatformPrivilege; kind: "quiet" }
        AppButton { part: view.btnStartPrivilege; text: "启动特权"; icon: "gift"; kind: "quiet" }
      }
      HideOnClickOutside { part: view.bgParent; opener: loginType }
    }
  }
}
