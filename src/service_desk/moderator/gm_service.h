#pragma once

#include <QString>

#include "engine/singleton.h"
#include "net/gateway/reply_table.h"

// Turns the moderator server's answers into tips and into the events of gm_events.h. The answer about a
// permission fires PC_UI_SHOW_GM_ENTRANCE (bool is a moderator, int role, qint64 uid); a punishment that was
// given or lifted PC_UI_REFRESH_GM_PAGE.
class GMService : public SingletonBase<GMService> {
 public:
  void Init();
  void GMServiceProcess(int result, int msgID, const QByteArray& bytes);

 private:
  ReplyTable replies_;
};
