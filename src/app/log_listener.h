#pragma once

#include <QByteArray>
#include <QObject>
#include <QString>

#include "engine/literals.h"

// Writes every line of the console's log to text files in the client's data folder, one for each hour, so
// that there is something to look at after a fault. Any thread may log. It never logs itself.
class LogListener {
 public:
  static constexpr int MAX_LOGFILE_COUNT = 48;  // older files go when a new one is opened

  static void RegisterLogCallBack();  // once is enough; warnings and errors still reach the console, masked
  static void UnRegisterLogCallBack();

  static void WriteStringToFile(const QString& tag, const QString& content);
  static void Debug(const QString& text) { WriteStringToFile(u"Debug"_s, text); }
  static void Info(const QString& text) { WriteStringToFile(u"Info"_s, text); }
  static void Warning(const QString& text) { WriteStringToFile(u"Warning"_s, text); }
  static void Error(const QString& text) { WriteStringToFile(u"Error"_s, text); }
  static void Exception(const QString& text) { WriteStringToFile(u"Exception"_s, text); }
  static void WriteCharacters(const QString& line);        // without tag and time
  static QByteArray GetLastestLogFilesContent(int count);  // of the newest files, the oldest of them first
  static void Close();                                     // the next line opens the hour's file again
};

// Installs the listener and, a moment later, gathers the newest files into one. Nothing leaves the machine.
class LogReporter : public QObject {
 public:
  int ReportFileCount = 12;

  explicit LogReporter(QObject* parent = nullptr);
  ~LogReporter() override { LogListener::Close(); }
  void ReportLogFilesToSvr() const;
};
