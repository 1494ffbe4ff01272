import QtQuick
import Client.Records

UIPhotoRecognitionView {
  id: view
  PhotoTakePane { anchors.fill: parent; pane: view.takePhotoRoot }
  PhotoScanPane { anchors.fill: parent; pane: view.photoRoot }
  PhotoResultPane { anchors.fill: parent; pane: view.resultRoot }
}
