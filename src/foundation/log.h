#pragma once

#include <QString>

#include <functional>

enum class LogLevel { All, Debug, Info, Warning, Error, Fatal, Off };

// The module that a line comes from.
enum class MT {
  Undefined,
  Login,
  Selection,
  Game,
  Shop,
  Bag,
  Avatar,
  LoadResources,
  Gaming,
  QiPu,
  Live,
  Chat,
  Hall,
  GrinderGaming,
  GrinderStudy,
  FGW,
  VersionControl,
  ORBXReport,
  Registe,
  PersonInfo,
  AD,
  GOLDFARM,
  USERINFO,
  PHOTO_RECOGNITION,
};

// The one way to write a diagnostic line; from any thread. A line that passes the level goes to the native
// adapter's log as a fixed-size record, with the secrets masked and only plain characters kept. RLog() passes
// by the level and the character filter, and writes to the console too.
class Log {
 public:
  static void Debug(const QString&) {}  // without a module a debug line goes nowhere
  static void Debug(const QString& text, MT module) { WriteLog(LogLevel::Debug, module, text); }
  static void Info(const QString& text, MT module = MT::Undefined) { WriteLog(LogLevel::Info, module, text); }
  static void Warning(const QString& text, MT module = MT::Undefined) {
    WriteLog(LogLevel::Warning, module, text);
  }
  static void Warn(const QString& text, MT module = MT::Undefined) { Warning(text, module); }
  static void Error(const QString& text, MT module = MT::Undefined) {
    WriteLog(LogLevel::Error, module, text);
  }
  static void Debug(MT module, const QString& text) { Debug(text, module); }
  static void Info(MT module, const QString& text) { Info(text, module); }
  static void Warn(MT module, const QString& text) { Warning(text, module); }
  static void Error(MT module, const QString& text) { Error(text, module); }

  static void WriteLog(LogLevel level, MT module, const QString& text);
  static void WriteSDKLog(int nativeLevel, const QString& module, const QString& text);
  static void NEXALog(int nativeLevel, const QString& module, const QString& text);
  static void RLog(MT module, const QString& text, LogLevel level = LogLevel::Info);

  // Set by the configuration: lines below the level are dropped, unless feedback is on (not 0).
  static void SetLevel(int level);
  static void SetAutoFeedBack(int autoFeedBack);

  // Who takes the records: the native adapter's entry (byte length, address of the record). Set once at
  // start; it is called on the thread of the line and must not log through Log.
  using Sink = std::function<int(int length, const char* record)>;
  static void SetSink(Sink sink);
};

QString ModuleName(MT module);
