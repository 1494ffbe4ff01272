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
    anchors { left: parent.left; right: root.judged ? komi.left : rule.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
    text: root.judged ? root.score.textSummary.text
                      : root.joined([root.info.textHandNum, root.info.textGameTitle, root.info.textChiZiDes])
    font.bold: root.judged
  }
  AppText {  // the komi in the units of the judgement
    id: komi
    visible: root.judged
    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
    text: root.judged ? root.score.textRule.text : ""
    ink: Theme.softInk
  }
  AppButton {
    id: rule
    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
    height: parent.height
    part: root.info.btnRule
    visible: part.visible && !root.judged
    kind: "quiet"
    hint: "对局规则"
  }
  RulePopup {
    id: rules
    info: root.info
    opener: rule
    anchors { right: parent.right; top: parent.bottom; topMargin: Theme.step }
  }
}
