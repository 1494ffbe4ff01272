import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Records

PhotoStage {
  id: root
  required property UITakePhoto pane
  readonly property PhotoCropper cropper: pane.cropper
  readonly property bool filming: pane._CapturePhotoBtn.interactable
  visible: pane.shown
  backPart: pane._CloseBtn

  // Four corners that say how much of the square the board should fill.
  component Sight: Item {
    anchors { fill: parent; margins: parent.width * 0.04 }
    Repeater {
      model: 4
      Item {
        required property int index
        anchors.fill: parent
        rotation: 90 * index
        Rectangle { width: 36; height: 3; color: Theme.onFill }
        Rectangle { width: 3; height: 36; color: Theme.onFill }
      }
    }
  }

  square: [
    Rectangle {
      anchors.fill: parent
      visible: root.pane._CutArea.visible && !root.cropper.shown
      radius: Theme.panelRadius
      color: Theme.blackStone
      border.color: Theme.line
      AppImage { anchors.fill: parent; part: root.pane._PicturePhoto; radius: Theme.panelRadius }
      Sight { visible: root.pane._ForceRegion.visible }
      Column {
        anchors.centerIn: parent
        visible: !root.filming
        spacing: Theme.gap
        AppIcon { visible: root.side > 140; anchors.horizontalCenter: parent.horizontalCenter; name: "camera"; width: 48; height: 48; color: Theme.whiteStone }
        AppText {
          width: Math.min(implicitWidth, root.side - 2 * Theme.gap)
          anchors.horizontalCenter: parent.horizontalCenter
          horizontalAlignment: Text.AlignHCenter
          wrapMode: Text.Wrap
          part: root.pane.cameraState
          ink: Theme.whiteStone
          font.pixelSize: Theme.nameSize
        }
        AppText {
          visible: root.side > 140
          width: Math.min(implicitWidth, root.side - 2 * Theme.gap)
          anchors.horizontalCenter: parent.horizontalCenter
          horizontalAlignment: Text.AlignHCenter
          wrapMode: Text.Wrap
          text: "也可以选择一张已经拍好的照片"
          ink: Theme.whiteStone
          opacity: 0.7
        }
      }
    },
    Item {
      anchors.fill: parent
      visible: root.cropper.shown
      AppImage { anchors.fill: parent; part: root.cropper.preview; radius: Theme.panelRadius }
      Sight {}
      MouseArea {
        property point last
        anchors.fill: parent
        cursorShape: pressed ? Qt.ClosedHandCursor : Qt.OpenHandCursor
        onPressed: last = Qt.point(mouseX, mouseY)
        onPositionChanged: {
          root.cropper.MoveBy((mouseX - last.x) / width, (mouseY - last.y) / height)
          last = Qt.point(mouseX, mouseY)
        }
        onWheel: wheel => root.cropper.zoom.Drag(root.cropper.zoom.value * Math.pow(1.1, wheel.angleDelta.y / 120))
      }
    }
  ]

  AppText {
    visible: !Theme.phone
    text: root.cropper.shown ? "裁剪照片" : "拍照数子"
    font.pixelSize: Theme.bigTitleSize
    font.bold: true
  }
  PhotoNote {
    text: root.pane.takesPart ? (root.cropper.shown ? "拖动、放大照片，让题目和棋盘的边都留在方框里。"
                                                    : "对准书上或盘上的题目，棋盘的边也要拍到。")
                              : (root.cropper.shown ? "拖动、放大照片，让棋盘完整地留在方框里。"
                                                    : "从上方对准棋盘，四条边都要拍到，尽量避开反光。")
  }
  RowLayout {
    spacing: Theme.gap
    AppText { text: "识别类型"; ink: Theme.softInk }
    AppDropDown { part: root.pane._RoadTypeDropDown; Layout.fillWidth: true }
  }
  RowLayout {
    visible: root.cropper.shown
    spacing: Theme.gap
    AppText { text: "放大照片"; ink: Theme.softInk }
    AppSlider { part: root.cropper.zoom; Layout.fillWidth: true }
  }
  Item { Layout.fillHeight: true }
  PhotoNote { part: root.pane.remainLabel; horizontalAlignment: Text.AlignHCenter }
  RowLayout {
    spacing: Theme.gap
    component Choice: AppButton {
      Layout.fillWidth: true
      Layout.preferredWidth: 1
      Layout.preferredHeight: Theme.mainHeight
    }
    Choice {
      visible: !root.cropper.shown
      part: root.pane._OpenGallereyBtn
      text: "选择照片"
      icon: "picture"
      kind: root.filming ? "" : "main"
    }
    Choice {
      visible: !root.cropper.shown
      part: root.pane._CapturePhotoBtn
      text: "拍照"
      icon: "camera"
      kind: root.filming ? "main" : ""
    }
    Choice { visible: root.cropper.shown; part: root.cropper.btnCancel; text: "取消" }
    Choice { visible: root.cropper.shown; part: root.cropper.btnConfirm; text: "使用照片"; kind: "main" }
  }
}
