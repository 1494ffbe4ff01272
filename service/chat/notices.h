#pragma once

#include "chat/messages/system_notice.pb.h"
#include "service/handlers.h"

// Puts a system notice into the player's list, where it waits for him; the latest 30 are kept.
//   PostNotice(service, uid, proto::system_notice::GOLD_ARRIVAL, u"系统赠送您500金币"_s);
void PostNotice(Service& service, qint64 uid, proto::system_notice::SystemNoticeType type,
                const QString& text);

// Shown at once to a player who is there, and to nobody else.
struct PushedDialog {
  enum Kind { kConfirm, kConfirmAndLogOut, kCountDown, kToast };
  QString text;
  Kind kind = kConfirm;
  int seconds = 5;  // of a count-down
};
void PushDialog(Service& service, qint64 uid, const PushedDialog& dialog);
