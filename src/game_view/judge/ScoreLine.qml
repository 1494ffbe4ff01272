import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// The figures of a judgement: ScoreLine { part: view.curScoreView }
AppPanel {
  id: root
  required property GamingCurScoreView part
  visible: part.shown

  component Side: RowLayout {
    id: side
    property bool black: true
    property UIText name: null
    property UIText score: null
    property UIText eat: null
    spacing: Theme.step * 2
    Item {
      implicitWidth: 22
      implicitHeight: 22
      BoardStone { black: side.black }
    }
    AppText { part: side.name; Layout.fillWidth: true; Layout.minimumWidth: 60 }
    AppText { part: side.eat; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
    AppText { part: side.score; font.pixelSize: Theme.nameSize; font.bold: true }
  }
  ColumnLayout {
    anchors.fill: parent
    spacing: Theme.step * 2
    Side { black: true; name: root.part.textBlackName; score: root.part.textBlackScore; eat: root.part.textBlackEat }
    Side { black: false; name: root.part.textWhiteName; score: root.part.textWhiteScore; eat: root.part.textWhiteEat }
    AppLine { Layout.fillWidth: true }
    RowLayout {
      AppText { part: root.part.textSummary; font.bold: true; Layout.fillWidth: true }
      AppText { part: root.part.textRule; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
    }
  }
}
