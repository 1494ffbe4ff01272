import QtQuick
import Client.Kit
import Client.Players

// The form of an invitation: the rules to choose, then the wait for the answer.
AppPopupFrame {
  id: root
  required property UIInviteGameView view
  parent: view
  titlePart: view.textTitle
  closePart: view.btnClose
  escapes: !view.phone  // the back key leaves the form at once and lets the invitation stand
  implicitWidth: 560
  buttons: [
    AppButton { part: root.view.btnSend; visible: root.view.goInviteSet.visible && part.visible; kind: "main" },
    AppButton { part: root.view.btnCancel; visible: root.view.goInviteWait.visible && part.visible; text: "取消邀请" }
  ]

  component Choice: Column {
    property alias part: list.part
    property alias caption: words.text
    width: (grid.width - (grid.columns - 1) * grid.columnSpacing) / grid.columns
    spacing: Theme.step
    AppText { id: words; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
    AppDropDown { id: list; width: parent.width }
  }
  component Invited: Row {
    spacing: Theme.gap
    AppHead { part: root.view.imgHead; name: root.view.textName.text; size: 48 }
    Column {
      anchors.verticalCenter: parent.verticalCenter
      spacing: 2
      AppText {
        part: root.view.textName
        width: Math.min(implicitWidth, root.width - 2 * Theme.blockGap - 60)
        font.pixelSize: Theme.nameSize
        font.bold: true
      }
      AppText { part: root.view.textGrade; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
    }
  }

  Column {
    width: parent.width
    spacing: Theme.blockGap

    Column {
      visible: root.view.goInviteSet.visible
      width: parent.width
      spacing: Theme.blockGap
      Invited { visible: root.view.goPlayer.visible }
      Grid {
        id: grid
        width: parent.width
        columns: 2
        columnSpacing: Theme.gap
        rowSpacing: Theme.gap
        Repeater {
          model: root.view.goRules.visible ? [
            ["模式", root.view.dpMode], ["棋盘", root.view.dpRoad], ["类型", root.view.dpType],
            ["局时", root.view.dpTime], ["读秒", root.view.dpReadTime], ["读秒次数", root.view.dpReadCount],
            ["先后", root.view.dpColor], ["让子", root.view.dpRangZi]
          ] : [["难度", root.view.dpLADLevel], ["每题用时", root.view.dpLADTime]]
          Choice {
            required property var modelData
            caption: modelData[0]
            part: modelData[1]
          }
        }
      }
    }
    Column {
      visible: root.view.goInviteWait.visible
      width: parent.width
      spacing: Theme.blockGap
      Invited { visible: root.view.goPlayer.visible; anchors.horizontalCenter: parent.horizontalCenter }
      Column {
        width: parent.width
        spacing: Theme.step
        AppText {
          part: root.view.textTimer
          anchors.horizontalCenter: parent.horizontalCenter
          font.pixelSize: Theme.clockSize
        }
        AppText {
          text: root.view.goPlayer.visible ? "等待对方回应" : "链接已复制，请发给好友"
          ink: Theme.softInk
          anchors.horizontalCenter: parent.horizontalCenter
        }
      }
    }
  }
}
