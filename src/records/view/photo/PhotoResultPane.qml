import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView
import Client.Records

Item {
  id: root
  required property UIResultPhoto pane
  visible: pane.shown

  PhotoStage {
    anchors.fill: parent
    visible: root.pane.resultSuccess.visible
    backPart: root.pane.closeBtn
    sharePart: root.pane._shareBtn

    square: [
      GoBoard { anchors.fill: parent; part: root.pane._ChessBoard },
      MouseArea {  // the board takes nothing while the question is open
        anchors.fill: parent
        visible: root.pane.chooseFirstPanel.visible
        hoverEnabled: true
        onClicked: root.pane.chooseFirstCloseButton.Press()
        Rectangle { anchors.fill: parent; color: Theme.mask }
        AppPopupFrame {
          width: 300
          height: implicitHeight  // also over a board that is lower
          title: "轮到哪一方落子？"
          closePart: root.pane.chooseFirstCloseButton
          buttons: [
            AppButton { part: root.pane.blackFirstButton; text: "黑先" },
            AppButton { part: root.pane.whiteFirstButton; text: "白先" }
          ]
        }
      }
    ]

    AppText { visible: !Theme.phone; text: "识别结果"; font.pixelSize: Theme.bigTitleSize; font.bold: true }
    RowLayout {
      visible: root.pane.blackResult.visible
      spacing: Theme.step * 2
      AppText {  // nobody counts a problem
        visible: root.pane.showsPart
        text: "局部题目"
        font.pixelSize: Theme.titleSize
        font.bold: true
        Layout.fillWidth: true
      }
      Rectangle { visible: !root.pane.showsPart; implicitWidth: 22; implicitHeight: 22; radius: 11; color: Theme.blackStone; border.color: Theme.softInk }
      AppText { visible: !root.pane.showsPart; text: "黑" }
      AppText { visible: !root.pane.showsPart; part: root.pane.black_Result_text; font.pixelSize: Theme.clockSize; font.bold: true }
      AppText { visible: !root.pane.showsPart; text: "子"; Layout.fillWidth: true }
      AppText { part: root.pane.accuracyLabel }
    }
    AppText { part: root.pane.leadLabel; visible: shown !== "" && !(Theme.phone && root.pane.kairoObj.visible) }
    PhotoNote { part: root.pane.showStrLabel; visible: shown !== "" && !(Theme.phone && root.pane.kairoObj.visible) }
    RowLayout {
      visible: root.pane.kairoObj.visible
      AppText { part: root.pane.kairoLabel; ink: Theme.goodText; wrapMode: Text.Wrap; Layout.fillWidth: true }
      AppButton { part: root.pane.checkChangeButton; text: "查看变化" }
    }
    Item {  // the photograph, to check the board against
      Layout.fillWidth: true
      Layout.fillHeight: true
      AppImage {
        visible: !Theme.phone
        anchors.centerIn: parent
        width: Math.min(parent.width, parent.height)
        height: width
        part: root.pane.pictureResult
        radius: Theme.radius
      }
    }
    PhotoNote { visible: root.pane.trendToggle.visible; text: "点击棋盘可以试下" }
    PlaybackBar { part: root.pane._bookPlayer; compact: true; Layout.fillWidth: true }
    RowLayout {
      spacing: Theme.step * 2
      AppButton { part: root.pane.topPhotoButton; text: "重拍"; Layout.fillWidth: !recommend.visible }
      AppToggle {
        part: root.pane.trendToggle
        text: "形势"
        hint: "形势判断"
        Layout.fillWidth: !recommend.visible
        Layout.preferredHeight: Theme.controlHeight
      }
      AppButton {
        id: recommend
        part: root.pane.kairoTuiJianBtn
        hint: "澄弈推荐"
        Layout.fillWidth: true
        Layout.preferredHeight: Theme.controlHeight
        AppText { anchors.centerIn: parent; visible: !root.pane.isReqing; part: root.pane.kairoCountLabel }
        AppBusy { anchors.centerIn: parent; visible: root.pane.isReqing }
      }
      AppButton { part: root.pane.kairoRuleButton; visible: recommend.visible; kind: "quiet"; icon: "help"; hint: "规则说明" }
    }
  }

  PhotoStage {
    anchors.fill: parent
    visible: root.pane.resultFail.visible
    backPart: root.pane.closeBtn
    sharePart: root.pane._shareBtn
    square: AppImage { anchors.fill: parent; part: root.pane.pictureResult; radius: Theme.panelRadius }

    AppText { text: "没有识别出来"; font.pixelSize: Theme.phone ? Theme.titleSize : Theme.bigTitleSize; font.bold: true }
    AppText { part: root.pane.failPromptLabel; ink: Theme.warningText; wrapMode: Text.Wrap; Layout.fillWidth: true }
    PhotoNote {
      text: root.pane.showsPart ? "题目横竖至少要有五路，线条清楚，并且拍到棋盘的边。"
                                : "照片里要有完整的棋盘，路数要和所选的识别类型一致。"
    }
    Item { Layout.fillHeight: true }
    AppButton { part: root.pane.failPhotoButton; text: "重拍"; kind: "main"; Layout.fillWidth: true }
  }
}
