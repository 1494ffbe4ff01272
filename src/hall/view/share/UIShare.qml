import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIShareView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  component Target: AppPressable {
    id: target
    property string icon
    width: targets.width / (view.saveAlbum.visible ? 5 : 4)
    height: 84
    Rectangle {
      id: tile
      anchors.horizontalCenter: parent.horizontalCenter
      width: 44
      height: 44
      radius: Theme.panelRadius
      color: target.pressed ? Theme.pressed : target.hovered ? Theme.hovered : Theme.raised
      border.color: Theme.line
      AppIcon { anchors.centerIn: parent; name: target.icon; size: 22 }
    }
    AppText { y: tile.height + Theme.step; width: parent.width; horizontalAlignment: Text.AlignHCenter; text: target.label; font.pixelSize: Theme.noteSize }
  }

  AppPopupFrame {
    visible: !poster.visible
    title: "分享"
    onClosed: view.OnCancelBtnClick()
    Column {
      width: parent.width
      spacing: Theme.gap
      AppImage { part: view.imgLADEnd; width: parent.width; height: 420 }
      AppImage { part: view.endChessBoard; width: Math.min(280, parent.width); height: width; anchors.horizontalCenter: parent.horizontalCenter }
      Row {
        visible: view.endChessBoard.visible
        spacing: Theme.step * 2
        AppHead { part: view.imgHeadChess; name: view.textNameChess.text; size: 28 }
        AppText { part: view.textNameChess; anchors.verticalCenter: parent.verticalCenter }
        AppText { part: view.textGradeChess; anchors.verticalCenter: parent.verticalCenter; ink: Theme.softInk }
      }
      QrCard { part: view.imgQRCode; width: Math.min(280, parent.width); anchors.horizontalCenter: parent.horizontalCenter }
      Paragraph { visible: !view.imgLADEnd.visible; title: view.textTitle.text; text: view.textDesc.text }
      AppLine { width: parent.width }
      Row {
        id: targets
        width: parent.width
        Target { part: view.share2Parlo; icon: "send"; label: "Parlo\n好友" }
        Target { part: view.share2ParloZone; icon: "star"; label: "Parlo\n动态" }
        Target { part: view.share2XJ; icon: "chat"; label: "Sennet\n好友" }
        Target { part: view.share2XJZone; icon: "friends"; label: "Sennet\n动态" }
        Target { part: view.saveAlbum; icon: "save"; label: "保存\n到相册" }
      }
    }
  }
  BattlePoster { id: poster; part: view.ladEnd; width: parent.width; height: Math.max(parent.height, implicitHeight) }
  onPictureWanted: poster.grabToImage(result => view.TakePicture(result.image),
                                      Qt.size(poster.width * Screen.devicePixelRatio,
                                              poster.height * Screen.devicePixelRatio))
}
