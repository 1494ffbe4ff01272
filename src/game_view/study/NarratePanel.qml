import QtQuick
import Client.Kit
import Client.GameView

// The commentary of the move on view: NarratePanel { narrate: view.narrate }
AppScroll {
  id: root
  required property GamingNarrate narrate
  property string emptyText: "这一手没有解说"

  visible: narrate.shown

  Column {
    width: root.width - Theme.gap
    spacing: Theme.step * 2
    AppText { part: root.narrate.textHand; font.bold: true }
    AppText { part: root.narrate.textContent; width: parent.width; wrapMode: Text.Wrap; lineHeight: 1.2 }
    Repeater {
      id: comments
      model: root.narrate.TextCommentPool
      AppPressable {
        id: comment
        required property var row
        required property int index
        width: parent.width
        height: words.height
        focusable: row.uid !== "0"
        sound: focusable
        onClicked: root.narrate.TextCommentPool.Press(index)
        AppImage { id: badge; fallback: comment.row.badge; width: fallback === "" ? 0 : 20; height: 20 }
        AppText {
          id: words
          x: badge.width > 0 ? badge.width + Theme.step : 0
          width: parent.width - x
          rich: true
          text: comment.row.text
          wrapMode: Text.Wrap
        }
      }
    }
    Repeater {
      id: variations
      model: root.narrate.varPool
      AppRow {
        id: link
        required property var row
        required property int index
        width: parent.width
        height: Math.max(Theme.touchSize, description.height + Theme.gap)
        label: row.TextVar
        selected: true
        onClicked: root.narrate.varPool.Press(index)
        Row {
          id: title
          anchors.verticalCenter: parent.verticalCenter
          spacing: Theme.step
          AppIcon { name: link.row.KairoWinRate ? "ai" : "tree"; size: 18; color: Theme.goodText }
          AppText { text: link.row.TextVar; ink: Theme.goodText }
        }
        AppText {
          id: description
          anchors { left: title.right; leftMargin: Theme.step * 2; right: parent.right; verticalCenter: parent.verticalCenter }
          rich: true
          text: link.row.TextDes
          wrapMode: Text.Wrap
          font.pixelSize: Theme.secondarySize
        }
      }
    }
    AppText {
      visible: !root.narrate.textContent.visible && comments.count + variations.count === 0
      text: root.emptyText
      ink: Theme.softInk
    }
  }
}
