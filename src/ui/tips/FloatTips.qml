import QtQuick
import Client.Kit
import Client.Ui

// The floating tips: at the bottom, in the middle or at the top.
Item {
  id: root
  required property FloatOnTips tips

  MouseArea {  // keeps the views below from being used
    anchors.fill: parent
    visible: root.tips.masked
    hoverEnabled: true
    onWheel: wheel => wheel.accepted = true
  }

  Repeater {
    model: root.tips.itemPool
    Rectangle {
      id: tip
      required property FloatOnTipItem element
      readonly property bool black: element.backStyle === FloatOnTips.BlackHalfTrans
      visible: element.active
      anchors.horizontalCenter: parent.horizontalCenter
      y: element.posType === FloatOnTips.Top ? (Theme.phone ? 76 : 88)
         : element.posType === FloatOnTips.Bottom ? root.height - height - 88 : (root.height - height) / 2
      width: Math.min(root.width - 2 * Theme.gap, Math.max(black ? 420 : 0, words.implicitWidth + 2 * Theme.blockGap))
      height: words.height + 2 * Theme.gap
      radius: Theme.radius
      color: element.backStyle === FloatOnTips.Green ? Theme.good : Theme.tip
      Accessible.role: Accessible.AlertMessage
      Accessible.name: element.text
      MouseArea {  // a press clicks it away, and is none for what lies below it
        anchors.fill: parent
        visible: !root.tips.masked
        onPressed: tip.element.active = false
      }
      AppText {
        id: words
        anchors.centerIn: parent
        width: Math.min(implicitWidth, root.width - 2 * Theme.gap - 2 * Theme.blockGap)
        text: tip.element.text
        color: tip.element.backStyle === FloatOnTips.Green ? Theme.onFill : Theme.onTip
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignHCenter
        maximumLineCount: 6
      }
    }
  }
}
