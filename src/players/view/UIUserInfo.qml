import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Players

UIUserInfoView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  component Note: AppText { ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
  component Fact: Column {
    property alias part: value.part
    property alias text: value.text
    property alias caption: words.text
    spacing: 2
    AppText { id: value; font.pixelSize: Theme.titleSize }
    Note { id: words; font.pixelSize: Theme.noteSize }
  }
  component Deed: AppButton {  // they share their row evenly
    Layout.fillWidth: true
    Layout.preferredWidth: 1
    Layout.preferredHeight: Theme.controlHeight
  }
  component Mark: AppPressable {  // a badge
    implicitWidth: 20
    implicitHeight: 20
    anchors.verticalCenter: parent ? parent.verticalCenter : undefined
    AppIcon { anchors.fill: parent; name: parent.part.sprite }
  }

  PopupPanel {
    view: view
    title: "棋手资料"
    implicitWidth: 560

    AppScroll {
      anchors.fill: parent
      implicitHeight: page.height
      Column {
        id: page
        width: parent.width
        spacing: Theme.blockGap

        Item {  // who it is
          width: parent.width
          height: Math.max(face.height, names.height)
          AppPressable {
            id: face
            part: view.btnHead
            width: view.phone ? 72 : 96
            height: width
            focusRadius: width / 2
            AppHead { part: view.imgHead; name: view.textNick.text; size: parent.width }
          }
          Column {
            id: names
            anchors { left: face.right; right: parent.right; leftMargin: Theme.blockGap; verticalCenter: parent.verticalCenter }
            spacing: Theme.step
            Row {
              width: parent.width
              spacing: Theme.step * 2
              AppPressable {
                part: view.textNick
                width: Math.min(nick.implicitWidth, names.width - marks.width - parent.spacing)
                height: nick.height
                AppText {
                  id: nick
                  width: parent.width
                  text: view.textNick.text
                  font.pixelSize: Theme.titleSize
                  font.bold: true
                }
              }
              Row {
                id: marks
                anchors.verticalCenter: parent.verticalCenter
                spacing: Theme.step * 2
                AppPressable {
                  part: view.imgGender
                  anchors.verticalCenter: parent.verticalCenter
                  width: 20
                  height: 20
                  Rectangle { anchors.fill: parent; radius: 10; color: Theme.raised; border.color: Theme.line }
                  Note { anchors.centerIn: parent; text: view.imgGender.text; font.pixelSize: Theme.noteSize }
                }
                Mark { part: view.imgHonor }
                Mark { part: view.imgVip }
                AppButton { part: view.copyNick; text: "复制"; height: 24; anchors.verticalCenter: parent.verticalCenter }
              }
            }
            AppPressable {
              part: view.textSureName
              width: other.implicitWidth
              height: other.height
              Note { id: other; text: view.textSureName.text; color: Theme.accentText }
            }
            Note { part: view.HonorTip }
            Row {
              spacing: Theme.gap
              AppText { part: view.textGrade }
              AppImage { part: view.imgFlag; width: 20; height: 14; anchors.verticalCenter: parent.verticalCenter }
              Note { part: view.textNationRegion; anchors.verticalCenter: parent.verticalCenter }
              Note { part: view.textFans; anchors.verticalCenter: parent.verticalCenter }
            }
            Row {
              spacing: Theme.gap
              AppPressable {
                part: view.textID
                width: number.implicitWidth
                height: number.height
                Note { id: number; text: view.textID.text }
              }
              AppButton { part: view.copyID; text: "复制"; height: 24; anchors.verticalCenter: parent.verticalCenter }
              Note { part: view.textState }
            }
            AppPressable {
              part: view.btnWatch
              width: parent.width
              height: Theme.touchSize
              Note { anchors.verticalCenter: parent.verticalCenter; width: parent.width - 20; text: view.btnWatch.text }
              AppIcon { anchors { right: parent.right; verticalCenter: parent.verticalCenter } visible: parent.enabled; name: "next"; size: 16 }
            }
          }
        }

        AppPressable {
          part: view.btnSignatrue
          width: parent.width
          height: signature.height + 2 * Theme.gap
          focusMargin: 0  // the sheet cuts off what is beside it
          Rectangle {
            anchors.fill: parent
            radius: Theme.radius
            color: parent.hovered ? Theme.hovered : Theme.raised
          }
          AppText {
            id: signature
            anchors { verticalCenter: parent.verticalCenter; left: parent.left; right: parent.right; margins: Theme.gap }
            text: view.btnSignatrue.text
            font.italic: view.btnSignatrue.opacity < 1  // the placeholder
            ink: Theme.softInk
          }
        }
        AppText { part: view.textShowSignatrue; width: parent.width; wrapMode: Text.Wrap; lineHeight: 1.3 }

        AppPanel {  // how they play
          width: parent.width
          padding: Theme.blockGap
          ground: "transparent"
          contentItem: Column {
            id: records
            spacing: Theme.gap
            Row {
              Repeater {
                model: [["总胜局", view.textTotalWin], ["总负局", view.textTotalLose], ["胜率", view.textTotalWinRate]]
                Fact { required property var modelData; width: records.width / 3; caption: modelData[0]; part: modelData[1] }
              }
            }
            AppLine { width: parent.width }
            Item {
              width: parent.width
              height: 20
              Note { part: view.textRecent; anchors.verticalCenter: parent.verticalCenter }
              Row {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                spacing: Theme.step * 2
                Note { part: view.textRecentWin }
                Note { part: view.textRecentLose }
              }
            }
            Flow {
              width: parent.width
              spacing: Theme.step
              Repeater {
                model: view.poolRecent
                Rectangle {  // as on the main page: full for a win
                  required property var row
                  width: 14
                  height: 14
                  radius: 7
                  color: row.won ? Theme.good : "transparent"
                  border.color: row.won ? Theme.good : Theme.softInk
                }
              }
            }
            Note { text: "升降级还差" }
            Item {
              width: parent.width
              height: rules.height
              Row {
                id: rules
                anchors.bottom: parent.bottom
                Repeater {
                  model: [["升两级", view.textWin2], ["升一级", view.textWin1, view.textWin2],
                          ["降一级", view.textLose1, view.textLose2], ["降两级", view.textLose2]]
                  Fact {  // as where a field is chosen: what is out of reach has no number
                    required property var modelData
                    readonly property UIText larger: modelData[2] || null
                    width: (records.width - 40) / 4
                    caption: modelData[0]
                    text: !modelData[1].text.startsWith("0") ? modelData[1].text
                                                             : larger && !larger.text.startsWith("0") ? "已达到" : "—"
                  }
                }
              }
              AppButton { part: view.btnGradeTip; anchors.right: parent.right; kind: "quiet"; icon: "help"; hint: "升降级规则" }
            }
          }
        }

        RowLayout {  // what they own
          id: purse
          readonly property bool narrow: width < 280
          width: parent.width
          spacing: Theme.step * 2
          AppIcon { name: "coin"; visible: view.textGold.visible }
          AppText { part: view.textGold }
          AppButton { part: view.btnAddGold; kind: "quiet"; icon: "plus"; hint: "金币" }
          AppIcon { name: "diamond"; visible: view.goDiamond.visible }
          AppText { text: view.textDiamond.text; visible: view.goDiamond.visible }
          Item { Layout.fillWidth: true }
          AppButton { part: view.btnAddDiamond; kind: "quiet"; icon: "shop"; text: purse.narrow ? "" : "商城"; hint: purse.narrow ? "商城" : "" }
        }

        GridLayout {
          width: parent.width
          columns: view.phone ? 3 : 4
          rowSpacing: Theme.step * 2
          columnSpacing: Theme.step * 2
          Deed {
            part: view.btnInviteGame
            text: "邀请对局"
            kind: "main"
            fontSize: Theme.textSize
            Layout.columnSpan: view.phone ? 3 : 1
          }
          Deed { part: view.btnSendMsg; text: "私信"; icon: "chat" }
          Deed { part: view.btnConcern }
          Deed { part: view.btnCheckBook; text: "棋谱"; icon: "book" }
          Deed { part: view.btnGoldRecord; text: "金币记录"; icon: purse.narrow ? "" : "coin" }
          Deed { part: view.btnCheckInfo; text: "信息查询"; icon: purse.narrow ? "" : "info" }
        }
      }
    }
  }
  QuickMenuPanel { part: view.vipQMenu }
}
