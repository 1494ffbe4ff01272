import QtQuick
import Client.Kit
import Client.Ui
import Client.ProblemsVersus

UIFriendlyInviteView {
  id: view
  readonly property bool isRoom: view.LADobj.visible
  readonly property bool isLow: view.height < 600
  readonly property int headSize: isLow ? 40 : 56
  PageHeader { id: header; view: view; title: view.isRoom ? view.textTitle.text : "约战" }
  AppScroll {
    id: room
    anchors { fill: parent; topMargin: header.height }
    Column {
      id: sheet
      readonly property real half: (width - Theme.gap) / 2
      anchors.horizontalCenter: parent.horizontalCenter
      y: Math.max(0, (room.height - height) / 3)
      width: Math.min(560, room.width - 2 * Theme.gap)
      bottomPadding: Theme.gap
      spacing: view.isLow ? Theme.gap : Theme.blockGap

      Column {
        visible: view.isRoom
        width: parent.width
        spacing: Theme.step
        AppText {
          anchors.horizontalCenter: parent.horizontalCenter
          text: Kit.text("LAD_Title")
          font { pixelSize: Theme.bigTitleSize; bold: true }
        }
        AppText { anchors.horizontalCenter: parent.horizontalCenter; part: view.LADTitle; ink: Theme.softInk }
      }
      Grid {
        id: places
        visible: view.isRoom
        columns: view.phone ? 2 : 4
        spacing: Theme.gap
        Repeater {
          model: view.itemPlayer
          Rectangle {
            id: place
            required property InviteSlot row
            readonly property bool taken: row.imageHead.visible
            width: (sheet.width + places.spacing) / places.columns - places.spacing
            height: view.headSize + (view.phone ? view.isLow ? 54 : 76 : 100)
            radius: Theme.panelRadius
            color: taken ? Theme.panel : "transparent"
            border { width: taken ? 1 : 0; color: Theme.line }
            Column {
              anchors.centerIn: parent
              width: parent.width - Theme.gap
              spacing: Theme.step
              AppHead { anchors.horizontalCenter: parent.horizontalCenter; part: place.row.imageHead; name: place.row.textName.text; size: view.headSize }
              Rectangle {  // where the head will be
                anchors.horizontalCenter: parent.horizontalCenter
                visible: !place.taken
                width: view.headSize
                height: width
                radius: width / 2
                color: "transparent"
                border { width: 2; color: Theme.line }
              }
              AppText {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                text: place.taken ? place.row.textName.text : "等待加入"
                ink: place.taken ? Theme.ink : Theme.softInk
                font.bold: place.taken
              }
              AppText {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: place.taken
                text: place.row.textGrade.text
                ink: Theme.softInk
                font.pixelSize: Theme.secondarySize
              }
            }
          }
        }
      }
      AppText {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: !view.isRoom
        text: "邀请好友来下一盘"
        font { pixelSize: Theme.titleSize; bold: true }
      }
      Row {
        spacing: Theme.gap
        AppButton { part: view.ParloInvite; icon: sheet.half < 150 ? "" : "chat"; text: "邀请 Parlo 好友"; width: sheet.half; height: Theme.mainHeight }
        AppButton { part: view.SennetInvite; icon: sheet.half < 150 ? "" : "friends"; text: "邀请 Sennet 好友"; width: sheet.half; height: Theme.mainHeight }
      }
      Row {
        visible: view.isRoom
        spacing: Theme.gap
        AppButton { part: view.btnCancel; width: sheet.half; height: Theme.mainHeight }
        AppButton { part: view.btnBegin; kind: "main"; width: sheet.half }
        AppButton { part: view.btnCancelOther; text: "退出房间"; width: sheet.width; height: Theme.mainHeight }
      }
      AppText {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: view.isRoom && view.btnCancelOther.visible
        text: "等待房主" + view.btnBegin.text
        ink: Theme.softInk
      }
    }
  }
}
