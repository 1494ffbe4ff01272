import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIShopView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  component Price: Row {
    id: price
    property string who
    property string amount
    visible: amount !== ""
    spacing: Theme.step * 2
    AppText { text: price.who; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
    AppText { text: price.amount; rich: true; font.pixelSize: Theme.noteSize }
  }
  component Card: Rectangle {
    anchors { fill: parent; rightMargin: Theme.gap; bottomMargin: Theme.gap }
    radius: Theme.panelRadius
    color: "transparent"
    border.color: Theme.line
  }

  PopupPanel {
    view: view
    title: "商城"
    implicitWidth: 940
    implicitHeight: 660
    contentMargin: view.phone ? Theme.gap : Theme.blockGap

    Item {
      anchors.fill: parent
      AppTabs { id: tabs; tabs: view.switchPage; width: parent.width; gap: view.phone ? Theme.gap : Theme.blockGap }
      Row {
        anchors.right: parent.right
        height: tabs.height - 1
        spacing: view.phone ? Theme.step * 2 : Theme.gap
        Purse { part: view.textGold; anchors.verticalCenter: parent.verticalCenter }
        Purse { part: view.textDiamond; diamonds: true; anchors.verticalCenter: parent.verticalCenter }
        AppButton { part: view.btnVipDes; height: parent.height; kind: "quiet"; icon: "crown"; text: view.phone ? "" : "会员说明"; hint: view.phone ? "会员说明" : "" }
      }

      AppGrid {
        id: shelf
        part: view.diamondView
        anchors { fill: parent; topMargin: tabs.height + Theme.gap; rightMargin: -Theme.gap }
        minCellWidth: 290
        cellHeight: 120
        emptyText: "暂时没有可以兑换的商品"
        delegate: Item {
          id: offer
          required property var row
          required property int index
          width: shelf.cellWidth
          height: shelf.cellHeight
          Card {
            AppPressable {
              id: picture
              x: Theme.gap
              anchors.verticalCenter: parent.verticalCenter
              width: 56
              height: 56
              hint: "查看说明"
              onClicked: view.diamondView.Press(offer.index, "describe")
              ItemPicture { source: offer.row.ImageProp }
            }
            Column {
              anchors { left: picture.right; leftMargin: Theme.gap; right: parent.right; top: parent.top; topMargin: Theme.gap }
              spacing: 1
              AppText { width: parent.width; bottomPadding: Theme.step; text: offer.row.TextName; font.bold: true }
              Price { who: "原价"; amount: offer.row.TextPriceNormal }
              Price { who: "金卡"; amount: offer.row.TextPriceGold }
              Price { who: "白金"; amount: offer.row.TextPricePlatinum }
            }
            AppButton {
              anchors { right: parent.right; bottom: parent.bottom; margins: Theme.gap }
              text: offer.row.TextBuy
              onClicked: view.diamondView.Press(offer.index, "buy")
            }
          }
        }
      }

      AppGrid {
        id: bag
        part: view.backpackView
        anchors.fill: shelf
        minCellWidth: 400
        cellHeight: 120
        delegate: Item {
          id: owned
          required property var row
          required property int index
          width: bag.cellWidth
          height: bag.cellHeight
          Card {
            ItemPicture { id: icon; x: Theme.gap; anchors.verticalCenter: parent.verticalCenter; source: owned.row.ImageProp }
            Column {
              anchors { left: icon.right; right: use.left; margins: Theme.gap; verticalCenter: parent.verticalCenter }
              spacing: 2
              AppText { width: parent.width; text: owned.row.TextName; font.bold: true }
              AppText { width: parent.width; text: owned.row.TextDes; ink: Theme.softInk; font.pixelSize: Theme.noteSize; wrapMode: Text.Wrap; maximumLineCount: 2 }
              AppText { width: parent.width; text: owned.row.TextCount + "　" + owned.row.TextDate; rich: true; font.pixelSize: Theme.noteSize }
            }
            AppButton {
              id: use
              anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
              text: "使用"
              onClicked: view.backpackView.Press(owned.index)
            }
          }
        }
      }
    }
  }
}
