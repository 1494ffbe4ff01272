#pragma once

#include "platform/account_sdk/native/native_library.h"

// The three closed libraries that the bindings call.
NativeLibrary& OrbxBridgeAdapter();  // accounts, sharing, tools … : the account SDK
NativeLibrary& Ferrix();             // crash reports
NativeLibrary& NimboCoreLibrary();   // the game cloud's core
