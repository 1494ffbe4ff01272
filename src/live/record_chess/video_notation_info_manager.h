#pragma once

#include <QString>

#include "engine/singleton.h"

enum class NotationType { ManaulNotation, VideoNotation };
enum class VideoNotationState { Prepare, Detecting, DetectBreak };

// What the entered record-chess room says about recording by camera, and how far that has come.
struct VideoNotationInfoManager : SingletonBase<VideoNotationInfoManager> {
  bool VideoFlag = false;
  QString phoneNumber;  // to be warned when the recording fails
  int RangNum = 0;      // the handicap
  NotationType currentoNotationType = NotationType::ManaulNotation;
  VideoNotationState currentOperateState = VideoNotationState::Prepare;
};
