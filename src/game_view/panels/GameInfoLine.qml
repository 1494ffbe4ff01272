import QtQuick
import Client.Kit
import Client.GameView

// The move number and the kind of game; a press on the rule tells the rest. With a judgement: who leads by how much.
Item {
  id: root
  required property GamingPlayerInfo info
  property GamingCurScoreView score: null
  readonly property bool judged: !!score && score.shown
  implicitHeight: Theme.phone ? Theme.touchSize : 32
  z: rules.visible ? 10 : 0

  function joined(parts) {
    return parts.filter(part => part.visible && part.text !== "").map(part => part.text).join(" · ")
  }

  AppText {
    anchors { left: parent.left; right: rule.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
    text: root.judged ? root.score.textSummary.text
                      : root.joined([root.info.textHandNum, root.info.textGameTitle, root.info.textChiZiDes])
    font.bold: root.judged
  }
  AppButton {
    id: rule
    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
    height: parent.height
    part: root.info.btnRule
    kind: "quiet"
    hint: qsTr("对局规则")
  }
  RulePopup {
    id: rules
    info: root.info
    opener: rule
    anchors { right: parent.right; top: parent.bottom; topMargin: Theme.step }
  }
}
