import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIExchangeVIew {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "兑换"
    Column {
      width: parent.width
      spacing: Theme.gap
      Row {
        spacing: Theme.gap
        ItemPicture { id: picture; width: 72; source: view.imgPropIcon.sprite; image: view.imgPropIcon }
        Column {
          anchors.verticalCenter: parent.verticalCenter
          width: parent.parent.width - picture.width - Theme.gap
          spacing: Theme.step
          AppText { width: parent.width; part: view.textName; font.pixelSize: Theme.nameSize; font.bold: true }
          AppText { width: parent.width; part: view.textDes; ink: Theme.softInk; wrapMode: Text.Wrap; font.pixelSize: Theme.secondarySize }
        }
      }
      AppLine { width: parent.width }
      SettingLine {
        title: "数量"
        note: view.textNumLimit.text
        AppCount { part: view.countModifier }
      }
      AppLine { width: parent.width }
      Row {
        AppText { id: total; part: view.textTotalPrice; font.pixelSize: Theme.nameSize; font.bold: true }
        AppText { part: view.textOriginPrice; anchors.baseline: total.baseline; ink: Theme.softInk; font.strikeout: true }
      }
      Row {
        spacing: Theme.gap
        AppText { part: view.textMyDiamond; ink: Theme.softInk }
        AppText { part: view.texteEnoughTip; text: "钻石不足"; ink: Theme.accentText }
      }
      AppButton { part: view.btnExchange; width: parent.width; kind: "main"; text: "兑换" }
    }
  }
}
