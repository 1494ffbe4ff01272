#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "service_desk/support/gm_message_list.h"
#include "service_desk/support/video_help.h"

// The signed-in player's conversation with the moderators, as this device keeps it between runs. It outlives
// the chat's page: a video may be on its way for minutes.
class KeptSupportChat : public QObject, public SingletonBase<KeptSupportChat> {
  Q_OBJECT

 public:
  void Init();
  GMMessageList& Messages();
  void Save();  // with every change: what the server counts as read must not be lost with the process

  // Both give the message as it is to be shown.
  GMMessageDto SendText(const QString& text);
  GMMessageDto SendFile(const QString& path, MediaKind kind);

 signals:
  void Settled(const GMMessageDto& message);  // sent or failed

 private:
  void Settle(int id, bool isSent);

  qint64 session_ = 0;
  GMMessageList messages_;
};
