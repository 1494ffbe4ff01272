#pragma once

#include <QByteArray>

#include "engine/literals.h"

// Recording by camera costs coins: the price is asked for, then one use is paid.
struct VideoSmartRecordChessCommand {
  static void AskVideoNeedMoneyRequest();
  static void UseVideoFeatureRequest();
  static void UpReportVSRCSituationRequest();
};

struct VideoSmartRecordChessNetEvent {
  static constexpr qint64 kWhiteListed = -1, kFirstUse = 0;  // in place of a price
  inline static const QString VSRC_REQUEST_ASK_ISNEED_USE_MONEY =
      u"VSRC_REQUEST_ASK_ISNEED_USE_MONEY"_s;  // the price
  inline static const QString VSRC_REQUEST_USE_VIDEO_FEATURE =
      u"VSRC_REQUEST_USE_VIDEO_FEATURE"_s;  // it is paid

  static void Process(int result, int messageId, const QByteArray& body);
};
