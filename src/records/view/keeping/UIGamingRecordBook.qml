import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView
import Client.Records

UIGamingRecordBookView {
  id: view
  useBgChange: true

  StudyTable {
    view: view
    info: view._playerInfo
    phoneReserve: view.videoEntry.shown ? 330 : 292
    players: RecordPlayers { info: view._playerInfo; score: view._curScoreView }

    Item {
      visible: view.textKairoVarGraph.visible || view.textKairoVarGraph2.visible
      implicitHeight: Theme.touchSize
      Layout.fillWidth: true
      AppPressable {
        anchors { fill: parent; rightMargin: ask.width + Theme.step * 2 }
        part: view.textKairoVarGraph
        enabled: true
        AppText {
          anchors.fill: parent
          text: view.textKairoVarGraph.text
          ink: view.textKairoVarGraph.interactable ? Theme.goodText : Theme.softInk
          font.pixelSize: Theme.noteSize
          verticalAlignment: Text.AlignVCenter
        }
      }
      AppText { anchors.fill: parent; part: view.textKairoVarGraph2; ink: Theme.goodText; verticalAlignment: Text.AlignVCenter }
      AppButton { id: ask; anchors.right: parent.right; height: parent.height; part: view.btnKairoTuiJian; fontSize: Theme.secondarySize }
    }
    AppPanel {
      padding: view.phone ? Theme.step * 2 : Theme.gap
      Layout.fillWidth: true
      Layout.fillHeight: true
      contentItem: RowLayout {
        spacing: Theme.gap
        AppList {
          id: messages
          part: view.JiPuMessage
          emptyText: view.phone ? "照着真实的棋盘落子，每一手都会自动保存" : "照着真实的棋盘，在左边落子。\n每一手都会自动保存。"
          spacing: Theme.step
          cacheBuffer: 100000  // with every row laid out, the height changes only when a message comes
          onContentHeightChanged: toNewest.restart()
          Timer { id: toNewest; interval: 0; onTriggered: messages.positionViewAtEnd() }
          Layout.fillWidth: true
          Layout.fillHeight: true
          delegate: AppText {
            required property var row
            width: messages.rowWidth
            text: row.title + "：" + row.text
            wrapMode: Text.Wrap
            font.pixelSize: Theme.secondarySize
          }
        }
        RowLayout {
          visible: view.videoEntry.shown
          spacing: Theme.step * 2
          Layout.fillWidth: false
          Layout.alignment: Qt.AlignTop
          AppButton { part: view.videoEntry.StartDetctBtn; icon: "play"; hint: "开始视频记谱"; selected: true }
          AppButton { part: view.videoEntry.StopDetectBtn; icon: "pause"; hint: "暂停视频记谱" }
          AppPressable {
            part: view.videoEntry.btnShowChange
            hint: "重新框选棋盘"
            implicitWidth: view.phone ? Theme.touchSize : 96
            implicitHeight: implicitWidth
            AppIcon { anchors.centerIn: parent; name: "camera" }
            PictureItem { anchors.fill: parent; image: view.videoEntry.camera.PreviewTexture; stretch: true }
          }
        }
      }
    }
    FuncButtonBar { part: view._funcBtns; cellWidth: 64; Layout.fillWidth: true }
    Item {  // they take turns, and nothing moves
      implicitHeight: Math.max(confirm.implicitHeight, bar.implicitHeight)
      Layout.fillWidth: true
      ConfirmPanel { id: confirm; part: view.chessBoard.bottomConfirmGo; anchors.fill: parent }
      PlaybackBar { id: bar; part: view._chessBookPlayer; visible: !confirm.visible; width: parent.width }
    }
  }

  Loader {
    active: view.videoEntry.VideoPanel.visible
    anchors.fill: parent
    z: 2
    sourceComponent: CameraFace { entry: view.videoEntry }
  }
}
