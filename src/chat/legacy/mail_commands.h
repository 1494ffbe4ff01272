#pragma once

#include <QVariant>

#include "engine/dispatcher.h"

enum class MailCommandEvent {
  MailNum,
  MessageInfo,
  MailReaded,
  MessageChange,
  BeanAndDiamond,
  RefreshMail,
  MailMsgRsp,
  MailMsgChangeRsp,
  MailMsgReadRsp,
  FriendMailReadRsp,
  CgiFriendMsgReq,
  FriendMsgRsp,
  FriendMailReaded,
  UpdatePersonalData,
};

// What a context can bind to its events to ask the lobby adapter about mail, and to pass the answers on as
// mail events. No context binds them today.
class MailCommands {
 public:
  explicit MailCommands(Dispatcher& dispatcher) : dispatcher_(dispatcher) {}

  static void MailNumCommand();
  static void MessageInfoCommand();
  static void MailChangeCommand();

  void InitMailCommand();  // asks for the list when it may be out of date
  void MailChangeCommandRsp() { Tell(MailCommandEvent::MessageInfo); }
  void MessageInfoCommandRsp(const QVariant& data) { Tell(MailCommandEvent::MailMsgRsp, data); }
  void MailReadedCommandRsp(const QVariant& data) { Tell(MailCommandEvent::MailMsgReadRsp, data); }
  void FriendMailReadedCommandRsp(const QVariant& data) { Tell(MailCommandEvent::FriendMailReadRsp, data); }
  void MailNEXABeanAndDiamondCommand(const QVariant& data) { Tell(MailCommandEvent::BeanAndDiamond, data); }
  void MailGetPersonInfoRspCommad() { Tell(MailCommandEvent::UpdatePersonalData); }

 private:
  void Tell(MailCommandEvent event, const QVariant& data = {}) { dispatcher_.Dispatch(event, data); }

  Dispatcher& dispatcher_;
};
