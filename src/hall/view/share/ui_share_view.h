#pragma once

#include "hall/share/share_panel.h"
#include "hall/view/share/share_lad_end.h"
#include "ui/ui_base.h"

// The phone's share panel: a link, or the picture of a problem battle's result, for one of the two platforms.
// SharePanel opens it.
class UIShareView : public UIBase, public SharePanel {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, saveAlbum)
  UI_PART(UIButton, share2Parlo)
  UI_PART(UIButton, share2ParloZone)
  UI_PART(UIButton, share2XJ)
  UI_PART(UIButton, share2XJZone)

  UI_PART(UIText, textTitle)
  UI_PART(UIText, textDesc)
  UI_PART(UIImage, imgQRCode)
  UI_PART(UIImage, endChessBoard)  // with the three below it, when a record is shared
  UI_PART(UIImage, imgHeadChess)
  UI_PART(UIText, textNameChess)
  UI_PART(UIText, textGradeChess)

  UI_PART(ShareLADEnd, ladEnd)  // fills the window until its picture is taken
  UI_PART(UIImage, imgLADEnd)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;
  Q_INVOKABLE void OnCancelBtnClick() { Close(); }
  Q_INVOKABLE void TakePicture(const QImage& screen);  // of ladEnd alone, whatever lies above it

 Q_SIGNALS:
  void pictureWanted();

 private:
  void ShowLink();
  void Share(const QString& platform, bool isToMsg);
  bool MayUsePicture(const QString& purpose);
  void SaveToAlbum();

  Content content_;
  QString picturePath;  // empty until the picture is written
};
