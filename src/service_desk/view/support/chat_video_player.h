#pragma once

#include <QImage>
#include <QSizeF>

#include "engine/args.h"
#include "foundation/msgs.h"
#include "service_desk/support/gm_message_list.h"
#include "ui/kit/controls.h"

class QMediaPlayer;

// A picture or a video of the support chat, fetched first when it isn't on this device. MediaScreen draws it.
// A video has a media player only while it plays, and for a moment to get its first picture.
class ChatVideoPlayer : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its chat")
  UI_PART(UIImage, image)           // the picture, or the video's present frame
  UI_PART(UIImage, LoadImg)         // shown while it comes; filled as far as it has
  UI_PART(UIPart, NoneImg)          // shown when it can't be had
  UI_PART(UIPart, pauseImg)         // shown over a video that stands
  UI_PART(UIText, textUpload)       // how far an own file is on its way; empty once it is stored
  UI_PART(UIButton, BtnSlef)        // plays and stops a video; opens a picture in full size
  UI_VALUE(QSizeF, size, Size, {})  // of the picture; empty while there is none
  UI_VALUE(bool, isPlaying, IsPlaying, false)
  UI_VALUE(QString, path, Path, {})

 public:
  explicit ChatVideoPlayer(QObject* parent);
  ~ChatVideoPlayer() override;
  void Show(const GMMessageDto& message);
  void Show(const QString& path);
  void SetPlaying();    // or stops it; another one that plays stops too
  void FetchPicture();  // of the video; one at a time

  int largest = 640;  // a larger picture is made smaller, to this many pixels at its longer side

 private:
  void Open();
  void Close();
  void Rest();
  void ShowVideoFrame(const QImage& frame);
  void ShowVideoFromPath();
  void ShowFrame(const QImage& frame);
  void ShowNone();
  void ShowUpload(const Args& args);

  QMediaPlayer* videoPlayer = nullptr;
  bool isVideo_ = false;
  QImage firstPicture_;
  QString serverName_;
};
