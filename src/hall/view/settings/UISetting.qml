import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UISettingView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  component OnOff: SettingLine {
    id: line
    property UIToggle part
    AppCheck { part: line.part; kind: "switch"; label: line.title }
  }
  component Page: Column {
    required property int number  // the SettingType: All, Game, Live, Lad, Private
    width: parent.width
    visible: view.pageSwitchs.curIndex === number
  }
  component Rule: Item {
    width: parent.width
    height: Theme.gap + 1
    AppLine { width: parent.width; anchors.verticalCenter: parent.verticalCenter }
  }
  component Link: AppRow {
    id: link
    width: parent.width
    implicitHeight: 44
    margin: 0
    AppText { anchors.verticalCenter: parent.verticalCenter; text: link.label }
    AppIcon { anchors { right: parent.right; verticalCenter: parent.verticalCenter } name: "next"; size: 16; color: Theme.softInk }
  }

  PopupPanel {
    view: view
    title: "设置"
    implicitWidth: 620
    implicitHeight: view.phone ? 700 : 640
    contentMargin: view.phone ? 16 : Theme.blockGap

    Item {
      anchors.fill: parent
      AppTabs { id: tabs; tabs: view.pageSwitchs; width: parent.width; spread: view.phone }
      AppScroll {
        id: scroll
        anchors { fill: parent; topMargin: tabs.height + Theme.step * 2; rightMargin: -Theme.gap; bottomMargin: account.height + Theme.gap }
        Connections { target: view.pageSwitchs; function onCurIndexChanged() { scroll.contentY = 0 } }
        Column {
          width: scroll.width - Theme.gap

          Page {
            number: 0
            SettingLine {
              title: "背景"
              note: "童趣只显示在棋盘四周"
              Repeater {
                model: view.bgItems
                Column {
                  id: choice
                  required property BackgroundItem row
                  AppPressable {
                    part: choice.row.preview
                    hint: "预览"
                    width: Math.min(96, Math.floor((scroll.width - Theme.gap - 4 * Theme.step) / 3))  // three in a row
                    height: 56
                    PictureItem { anchors.fill: parent; source: choice.row.preview.sprite; cover: true; radius: Theme.radius }
                    Rectangle { anchors.fill: parent; radius: Theme.radius; color: "transparent"; border.color: choice.row.tog.isOn ? Theme.accentText : Theme.line }
                  }
                  AppCheck { part: choice.row.tog; kind: "radio"; anchors.horizontalCenter: parent.horizontalCenter }
                }
              }
            }
            SettingLine {
              title: "棋盘样式"
              AppToggle { part: view.togBoardStyle_0; text: "木纹" }
              AppToggle { part: view.togBoardStyle_1; text: "素雅" }
            }
            SettingLine {
              title: "界面布局"
              AppToggle { part: view.togScreenDir_0; text: "自动" }
              AppToggle { part: view.togScreenDir_1; text: "竖屏" }
              AppToggle { part: view.togScreenDir_2; text: "横屏" }
            }
            SettingLine {
              title: "落子确认按钮"
              AppToggle { part: view.togFollowPiece; text: "跟随棋子" }
              AppToggle { part: view.togScreenbottom; text: "屏幕底部" }
            }
            OnOff { title: "背景音乐"; part: view.togBGM }
            Rule {}
            Link { part: view.btnHelp; label: "帮助" }
            Link { part: view.btnFeedback; label: "意见反馈" }
            Link { part: view.btnAbout; label: "关于" }
          }

          Page {
            number: 1
            SettingLine { title: "显示手数"; AppDropDown { part: view.tmpDpGameHand } }
            OnOff { title: "棋盘坐标"; part: view.togGameCoordinate }
            OnOff { title: "落子音效"; part: view.togGamePieceSound }
            OnOff { title: "棋子读秒"; note: "最后十秒在棋子上倒数"; part: view.togPiecesTimer }
            OnOff { title: "沉浸模式中的形势判断"; part: view.togUseJudgeInImmersion }
            Rule {}
            OnOff { title: "19 路落子确认"; part: view.togGameConfirm19 }
            OnOff { title: "13 路落子确认"; part: view.togGameConfirm13 }
            OnOff { title: "9 路落子确认"; part: view.togGameConfirm9 }
          }

          Page {
            number: 2
            SettingLine { title: "显示手数"; AppDropDown { part: view.tmpDpWatchHand } }
            OnOff { title: "棋盘坐标"; part: view.togWatchCoordinate }
            OnOff { title: "落子音效"; part: view.togWatchSound }
            SettingLine {
              title: "聊天消息"
              AppToggle { part: view.togWatchShowAllMsg; text: "全部" }
              AppToggle { part: view.togWatchShowGrade4Msg; text: "4段以上" }
              AppToggle { part: view.togWatchShowGrade9Msg; text: "9段以上" }
              AppToggle { part: view.togWatchHideAllMsg; text: "屏蔽" }
            }
          }

          Page {
            number: 3
            OnOff { title: "棋盘坐标"; part: view.togLadCoordinate }
            OnOff { title: "落子音效"; part: view.togLadSound }
            OnOff { title: "落子确认"; part: view.togLadConfirm }
            OnOff { title: "显示难度和题型"; part: view.togLadShowClasses }
            Rule {}
            SettingLine { title: "“做一题”难度"; AppDropDown { part: view.tmpDoOneHard } }
            SettingLine {
              title: "“做一题”机会"
              AppToggle { part: view.togLadOneChance; text: "1 次" }
              AppToggle { part: view.togLadTwoChance; text: "2 次" }
            }
          }

          Page {
            number: 4
            OnOff { title: "向他人公开棋谱和战绩"; part: view.togShowMyRecord }
            SettingLine {
              title: "相机权限"
              AppButton { part: view.textCheckCamRule; kind: "quiet"; text: "使用规则" }
              AppButton { part: view.btnLimitCamera; kind: "quiet" }
            }
            SettingLine {
              title: "存储权限"
              AppButton { part: view.textCheckStorageRule; kind: "quiet"; text: "使用规则" }
              AppButton { part: view.btnLimitStorage; kind: "quiet" }
            }
            Rule {}
            Link { part: view.btnConnectAccount; label: "关联账号" }
            Link { part: view.btnCancelAccount; label: "注销账号" }
            Rule {}
            Link { part: view.btnUserAgreement; label: "用户协议" }
            Link { part: view.btnPrivate; label: "隐私政策" }
            Link { part: view.btnChildPrivate; label: "儿童隐私政策" }
            Link { part: view.btnThirdPartyShare; label: "与第三方共享信息清单" }
            Link { part: view.btnBeiAnHao; label: "备案信息" }
          }
        }
      }

      Item {
        id: account
        anchors.bottom: parent.bottom
        width: parent.width
        height: Theme.controlHeight
        AppLine { width: parent.width; y: -Theme.gap }
        AppImage { id: logo; part: view.imageLogo; width: 20; height: 20; anchors.verticalCenter: parent.verticalCenter }
        AppText {
          id: name
          part: view.textAccount
          readonly property real room: out.x - x - Theme.gap
          width: Math.min(implicitWidth, room)
          anchors { left: logo.right; leftMargin: Theme.step * 2; verticalCenter: parent.verticalCenter }
        }
        AppText {
          visible: name.implicitWidth + Theme.gap + implicitWidth <= name.room  // the logo tells it, too
          text: view.imageLogo.text
          ink: Theme.softInk
          font.pixelSize: Theme.secondarySize
          anchors { left: name.right; leftMargin: Theme.gap; baseline: name.baseline }
        }
        AppButton { id: out; part: view.btnChangeAccount; anchors.right: parent.right; icon: "logout"; text: "退出登录" }
      }
    }
  }
}
