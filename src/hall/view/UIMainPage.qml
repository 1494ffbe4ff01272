import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIMainPageMobileView {
  id: view
  bgmType: UIBase.Hall
  cells: 5

  AppScroll {
    id: scroll
    anchors { fill: parent; bottomMargin: 16 + page.foldedDoors }
    Item {
      width: scroll.width
      height: Math.max(scroll.height, page.fixedHeight + 240)
      Column {
        id: page
        readonly property int foldedDoors: doorPanel.visible ? doors.foldedHeight + 2 * doorPanel.padding + spacing : 0
        readonly property int fixedHeight: topPadding + 56 + match.height + entries.height + 3 * spacing
        x: 16
        width: parent.width - 32
        topPadding: Theme.step * 2
        spacing: Theme.gap

        Item {
          width: parent.width
          height: 56
          AppPressable {
            part: view.btnPlayerHead
            width: names.x + names.width
            height: parent.height
            AppHead { part: view.imgPlayerHead; name: view.textPlayerName.text; size: 52; anchors.verticalCenter: parent.verticalCenter }
            Column {
              id: names
              x: 64
              anchors.verticalCenter: parent.verticalCenter
              spacing: 2
              AppText {
                width: Math.min(implicitWidth, page.width - 64 - 130)
                part: view.textPlayerName
                font.pixelSize: Theme.nameSize
                font.bold: true
              }
              AppText {
                text: view.textPlayerGrade.text + " · " + view.textWon.text + qsTr(" 胜 ") + view.textLost.text + qsTr(" 负")
                ink: Theme.softInk
                font.pixelSize: Theme.secondarySize
              }
            }
          }
          Row {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            spacing: Theme.step
            AppIcon { name: "coin"; size: 18; color: Theme.warningText; anchors.verticalCenter: parent.verticalCenter }
            AppText { part: view.textGold; anchors.verticalCenter: parent.verticalCenter }
            AppIcon { name: "diamond"; size: 18; color: Theme.accentText; anchors.verticalCenter: parent.verticalCenter }
            AppText { part: view.textDiamond; anchors.verticalCenter: parent.verticalCenter }
            AppPressable {
              id: loginType
              part: view.imgLoginType
              hint: qsTr("平台")
              width: 38
              height: 38
              AppImage { part: view.imgPlatform; width: 18; height: 18; anchors.centerIn: parent }
            }
          }
        }

        EntryCard {
          id: match
          part: view.btnMatch
          width: parent.width
          height: 104
          margin: 16
          main: true
          title: qsTr("19 路对弈")
          note: qsTr("升降对局，按段位匹配对手")
          people: view.textMatchCount
          MiniBoard {
            width: parent.width
            black: "pd pp cc dc eb bd bc fq nc cj"
            white: "dd cd ec fc be ce dp cn qf qn"
          }
        }
        Flow {
          id: entries
          width: parent.width
          spacing: Theme.step * 2
          // Two rows at most, so that the games to watch begin above the fold.
          readonly property int inFirstRow: Math.max(2, Math.ceil(visibleChildren.length / 2))
          readonly property bool tight: visibleChildren.length > 4 || view.height < 800
          component Small: EntryCard {
            readonly property int inRow: Array.from(entries.visibleChildren).indexOf(this) < entries.inFirstRow
                                         ? entries.inFirstRow : entries.visibleChildren.length - entries.inFirstRow
            width: Math.floor((entries.width + entries.spacing) / Math.max(1, inRow)) - entries.spacing
            height: entries.tight ? 68 : 96
            titleSize: entries.inFirstRow > 2 ? Theme.nameSize : Theme.titleSize
            margin: entries.inFirstRow > 2 ? 8 : 16
          }
          Small {
            part: view.btn9_13Match
            title: qsTr("9 路 · 13 路")
            note: entries.tight ? "" : qsTr("几分钟一局")
            people: view.text9_13MatchCount
          }
          Small { part: view.btnFeiDao; title: qsTr("九路飞刀"); note: entries.tight ? "" : qsTr("触发后连下两手"); people: view.textFeiDaoCount }
          Small { part: view.btnLAD; title: qsTr("死活题对战"); note: entries.tight ? "" : qsTr("先对先得"); people: view.textLADCount }
          Small { part: view.btnAI; title: qsTr("人机对弈"); note: qsTr("选好难度，马上开始"); icon: "ai" }
          Small { part: view.btnFriend; title: qsTr("好友约战"); note: qsTr("协商规则，邀请好友"); icon: "handshake" }
        }
        LiveList { list: view.viewList; width: parent.width; height: page.parent.height - page.fixedHeight }
      }
    }
  }
  AppPanel {  // grows over the entries when it unfolds
    id: doorPanel
    visible: view.funcBtns.count > 0
    x: page.x
    width: page.width
    height: doors.implicitHeight + 2 * padding
    anchors { bottom: parent.bottom; bottomMargin: 16 }
    padding: Theme.step * 2
    DoorGrid { id: doors; anchors.fill: parent; view: view; mostColumns: 5 }
  }

  AppPanel {
    part: view.bgParent
    x: view.width - width - 16
    y: 68
    Column {
      spacing: Theme.step
      AppButton { part: view.btnPlatformPrivilege; kind: "quiet" }
      AppButton { part: view.btnStartPrivilege; text: qsTr("启动特权"); icon: "gift"; kind: "quiet" }
      HideOnClickOutside { part: view.bgParent; opener: loginType }
    }
  }
}
