import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// The players of a record on either side of its result; while a judgement is shown, with their scores.
AppPanel {
  id: root
  required property GamingPlayerInfo info
  required property GamingCurScoreView score

  component Side: AppPressable {
    id: side
    required property PlayerFace face
    required property UIText points
    property bool judged: false
    property bool mirrored: false
    enabled: true
    part: face.btnHead
    hint: face.btnHead.interactable ? "查看资料" : ""
    label: face.textName.text
    implicitHeight: head.height
    Layout.fillWidth: true
    Layout.preferredWidth: 1
    LayoutMirroring.enabled: mirrored
    LayoutMirroring.childrenInherit: true
    AppHead {
      id: head
      anchors.left: parent.left
      part: side.face.btnHead.interactable ? side.face.imgHead : null  // a mere name shows its first letter
      name: side.face.textName.text
      stone: side.face.stone
      size: Theme.phone ? 36 : 48
    }
    Column {
      anchors { left: head.right; leftMargin: Theme.step * 2; right: parent.right; verticalCenter: parent.verticalCenter }
      AppText {
        width: parent.width
        horizontalAlignment: Text.AlignLeft
        part: side.face.textName
        font.pixelSize: Theme.phone ? Theme.secondarySize : Theme.nameSize
        font.bold: true
      }
      AppText {
        width: parent.width
        horizontalAlignment: Text.AlignLeft
        text: side.judged ? side.points.text
                          : (side.face.textGrade.visible ? side.face.textGrade.text + " · " : "") + side.face.textTaken.text
        ink: side.judged ? Theme.ink : Theme.softInk
        font.pixelSize: Theme.noteSize
      }
    }
  }

  padding: Theme.phone ? 0 : Theme.gap
  horizontalPadding: Theme.phone ? Theme.step : Theme.gap
  bottomPadding: horizontalPadding
  ground: Theme.phone ? "transparent" : Theme.panel
  frame: Theme.phone ? "transparent" : Theme.line
  Layout.fillWidth: true
  contentItem: RowLayout {
    spacing: Theme.step * 2

    Side { face: root.info.left; points: root.score.textWhiteScore; judged: root.score.shown }
    AppText {
      readonly property ResultBoard result: root.info.imgResult
      text: !result.visible ? "" : result.MID.text || result.UP.text + "\n" + result.Down.text
      horizontalAlignment: Text.AlignHCenter
      ink: Theme.softInk
      font.pixelSize: Theme.phone ? Theme.noteSize : Theme.secondarySize
    }
    Side { face: root.info.right; points: root.score.textBlackScore; judged: root.score.shown; mirrored: true }
  }
}
