#pragma once

#include <QString>

#include <map>

#include "engine/text/json.h"

// The files that the client keeps, all below the data folder. The folder getters end with "/" and make the
// folder when it is missing.
class FileManager {
 public:
  static QString GetRootPath();                         // the data folder, without a trailing "/"
  static QString GetFilePath(const QString& fragment);  // "/Chess/" gives …/Chess/

  static constexpr const char* s_QualityReportLog = "/QualityReportLog/";
  static QString GetSNSShareFilePath() { return GetFilePath("/SNSShare/"); }
  static QString GetSNSShareShotPath() { return "/SNSShare/"; }  // the bare fragment
  static QString GetSettingFilePath() { return GetFilePath("/Setting/"); }
  static QString GetProFilePath() { return GetFilePath("/profile-img/"); }
  static QString GetStudyPath() { return GetFilePath("/Study/"); }
  static QString GetChessPath() { return GetFilePath("/Chess/"); }  // downloaded game records
  static QString GetKaiRoTJPath() { return GetFilePath("/KairoTJ/"); }
  static QString GetConfigPath() { return GetFilePath("/Config/"); }
  static QString GetLogFilesPath() { return GetFilePath("/LogFiles/"); }
  static QString GetTempPath() { return GetFilePath("/Download/"); }
  static QString GetDownLoadConfigFilePath(const QString& name) { return GetConfigPath() + name; }
  static QString GetDownloadFilePath(const QString& name) { return GetFilePath("/DownloadFile/") + name; }

  static bool IsFileExists(const QString& path);
  static bool IsDirectoryExists(const QString& path);
  static QString GetV3DPath(const QString& path);  // "//" and "\" become "/"

  // All writing goes beside the file and is renamed, so that an interrupted save keeps the old content. False
  // when it can't be written.
  static bool CreateModelFile(const QString& folder, const QString& name, const QByteArray& bytes);
  static bool SaveDataToPath(const QString& text, const QString& path);
  static bool Save(const QString& folder, const QString& name, const Json& value);
  static QString ReadFile(const QString& path);
  static Json ReadData(const QString& path);  // null, and a line on the console, when there is no such file
};

struct APPPATH {
  static QString AppBasePath() { return FileManager::GetRootPath() + "/"; }
};

// Tables of the resources as text: tab-separated cells, lines ended by CR LF (a last line without one is
// dropped), column names in the first line, one of them "ID".
class ExcelDataMgr {
 public:
  using Table = std::map<QString, std::map<QString, QString>>;  // column, then the row's ID, to the cell
  static Table LoadExcelFormTxt(const QString& name);           // below "Config/"
  static Table ExplainString(const QString& text);              // empty for a table without "ID"
};

class FileMD5Helper {
 public:
  // Hexadecimal, two digits a byte. Nothing gives nothing.
  static QString GenerateStringMD5(const QByteArray& bytes, bool upper = true);
  static QString GenerateStringMD5(const QString& text, bool upper = true);
  static QString GenerateFileMD5Upper(const QString& path);
  static QString byteArrayToString(const QByteArray& bytes);
};
