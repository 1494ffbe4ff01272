#pragma once

#include "platform/adapter/native_record.h"

// The lobby/game adapter's four entry points. The library behind them is closed and ours is a stand-in within
// the process, which answers the requests by itself (nexa_stand_in.h).
extern "C" {
using NexaCallBack = void (*)(int length, int commandId, const void* record);

void InitCallBackFunc(NexaCallBack callBack);
// Takes one request. The block need only last for the call, which may come from any thread.
int OnNEXAMessage(int length, const void* record);
// Call once a frame on the main thread: notifications are delivered inside.
int UpdateFrame();
int OnPBMessage(int messageId, int length, const void* body);
}

// Hands a request over; -1 without sending when something in it did not fit its field.
inline int OnNEXAMessage(const NativeRecord& request) {
  return request.IsComplete() ? OnNEXAMessage(request.Type().size, request.Data().data()) : -1;
}
