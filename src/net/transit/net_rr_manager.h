#pragma once

#include "foundation/msgs.h"
#include "net/net_hooks.h"
#include "net/transit/transit_commands.h"
#include "net/transit/transit_net_events.h"

// Request and reply over the transit link, for views. The handler takes the reply's bytes and reads them with
// TransitNetEvents::upPack. It stays registered, once however often is asked, until the owner dies or takes
// it off with Msgs::UnRegister(MsgTypeName(responseId), this). No answer comes in place of a missing one.
class NetRRManager {
 public:
  template <class T, class B>
  static void Request(int requestId, int responseId, const google::protobuf::MessageLite& request, T* owner,
                      void (B::*handler)(const QByteArray&), bool showRing) {
    if (showRing) NetHooks::Inst().showLoadRing(5);
    if (responseId != 0) Msgs::Inst().Register(MsgTypeName(responseId), owner, handler);
    TransitCommands::sendLogicalPackage(requestId, request);
  }
};
