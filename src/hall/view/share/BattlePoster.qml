import QtQuick
import Client.Kit
import Client.Hall

// The result of a problem battle as others will see it.
Rectangle {
  id: root
  required property ShareLADEnd part
  implicitHeight: banner.height + rows.height + card.height + 48  // with the margins between them
  visible: part.shown
  color: Theme.window

  Rectangle {
    id: banner
    width: parent.width
    height: 150
    color: root.part.first ? Theme.accent : Theme.good
    Column {
      anchors.centerIn: parent
      spacing: Theme.step
      AppText { anchors.horizontalCenter: parent.horizontalCenter; part: root.part.textTitle; ink: Theme.onFill }
      AppText { anchors.horizontalCenter: parent.horizontalCenter; part: root.part.textMyRank; ink: Theme.onFill; font.pixelSize: Theme.clockSize; font.bold: true }
      Row {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: root.part.textAddCoin.visible
        spacing: Theme.step
        AppIcon { name: "coin"; color: Theme.onFill }
        AppText { part: root.part.textAddCoin; ink: Theme.onFill }
      }
    }
  }
  Column {
    id: rows
    anchors { top: banner.bottom; left: parent.left; right: parent.right; margins: 16 }
    spacing: Theme.gap
    Repeater {
      model: root.part.playerRankPool
      Item {
        id: line
        required property var row
        readonly property color ink: row.isSelf ? Theme.accentText : Theme.ink
        width: parent.width
        height: 24 + marks.height
        AppText { text: line.row.TextRank; ink: line.ink; font.pixelSize: Theme.titleSize; font.bold: true }
        AppText { x: 28; width: parent.width - 110; text: line.row.TextName + "  " + line.row.TextGrade; ink: line.ink }
        AppText { anchors.right: parent.right; text: "答对 " + line.row.TextRightNum + " 题"; ink: line.ink }
        Flow {
          id: marks
          x: 28
          y: 24
          width: parent.width - x
          spacing: Theme.step
          Repeater {
            model: line.row.AnswerDetail
            Rectangle {
              id: mark
              required property int modelData
              required property int index
              readonly property string icon: ["", "check", "close", "clock"][modelData] || ""
              width: 20
              height: 20
              radius: 10
              color: [Theme.line, Theme.good, Theme.softInk, Theme.warning, Theme.softInk][modelData] || Theme.line
              AppIcon { anchors.centerIn: parent; name: mark.icon; size: 14; color: mark.modelData === 2 ? Theme.panel : Theme.onFill }
              AppText { anchors.centerIn: parent; visible: mark.icon === ""; text: mark.index + 1; font.pixelSize: Theme.noteSize; ink: mark.modelData === 0 ? Theme.softInk : Theme.panel }
            }
          }
        }
      }
    }
  }
  AppPanel {
    id: card
    anchors { bottom: parent.bottom; left: parent.left; right: parent.right; margins: 16 }
    height: 144
    Item {
      anchors.fill: parent
      AppHead { id: head; part: root.part.imgHeadLAD; name: root.part.textNameLAD.text }
      Column {
        anchors { left: head.right; right: code.left; margins: Theme.step * 2; verticalCenter: head.verticalCenter }
        AppText { width: parent.width; part: root.part.textNameLAD; font.bold: true }
        AppText { part: root.part.textGradeLAD; ink: Theme.softInk }
      }
      AppText { anchors { bottom: parent.bottom; left: parent.left; right: code.left; rightMargin: Theme.gap } part: root.part.textTipLAD; rich: true; wrapMode: Text.Wrap }
      QrCard { id: code; part: root.part.codeQR; width: parent.height; anchors.right: parent.right }
    }
  }
}
