#pragma once

#include <QByteArray>

// Hand the messages of the chat manager, and those of the chat servers, to ChatManage.
struct NewGameChatMGRNetEvents {
  static void Dispatch(int result, int msgType, const QByteArray& bytes);
};

struct NewGameChatNetEvents {
  static void Dispatch(int result, int msgType, const QByteArray& bytes);
};
