#pragma once

#include <QString>
#include <QVariant>

#include "engine/dispatcher.h"

// A message from one client to another through the lobby adapter: the older way of inviting to a game. No
// screen sends one, and one that comes is only logged.
struct V2NMsgTransToClient {
  QString szTransparent;
  int iClientType = 0, iServiceTag = 0;
  QString szMsg;
  quint32 RecvUin = 0;
};

enum class InviteRelayEvent { InviteFriendRsp = 1 };

bool InviteFriendplayRequestCommand(const V2NMsgTransToClient& data);  // false: too long, and not sent
// The adapter's reply, raised again as InviteRelayEvent.
void InviteFriendplayRspCommand(Dispatcher& dispatcher, const QVariant& reply);
