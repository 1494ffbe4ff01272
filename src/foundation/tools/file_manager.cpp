/*
 * Turns fragments such as "/Chess/" into folders below the data folder, and reads and writes files
 * there. The writing methods end in WriteFileSafely and the reading ones in ReadWholeFile, with
 * text held as UTF-8 in both directions. Tables come from the resources instead of the data
 * folder. The only state kept between calls is the set of folders whose failure was already
 * logged.
 */
#include "foundation/tools/file_manager.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFileInfo>
#include <QSet>

#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"

// Each line of the log asks for its folder.
static void TellOnce(const QString& fragment) {
  // Lives as long as the process. The fragment goes in before the error is logged, so a log line
  // that asks for the same folder returns early instead of recursing.
  static QSet<QString> told;
  if (told.contains(fragment)) return;
  told.insert(fragment);
  Log::Error("FileManager: no folder " + fragment);
}

QString FileManager::GetRootPath() {
  return DataFolder();
}

// The root has no trailing "/", so the fragment brings both of its own. mkpath also succeeds for a
// folder that exists; when it fails, the path is returned all the same.
QString FileManager::GetFilePath(const QString& fragment) {
  const QString folder = GetRootPath() + fragment;
  if (!QDir().mkpath(folder)) TellOnce(fragment);
  return folder;
}

bool FileManager::IsFileExists(const QString& path) {
  return QFileInfo(path).isFile();
}
bool FileManager::IsDirectoryExists(const QString& path) {
  return QFileInfo(path).isDir();
}

QString FileManager::GetV3DPath(const QString& path) {
  return QString(path).replace("//", "/").replace('\\', '/');
}

bool FileManager::CreateModelFile(const QString& folder, const QString& name, const QByteArray& bytes) {
  Log::Info("FileManager.CreateModelFile:" + folder + name);
  return WriteFileSafely(folder + name, bytes);
}

bool FileManager::SaveDataToPath(const QString& text, const QString& path) {
  const QFileInfo file(path);
  return CreateModelFile(file.path() + "/", file.fileName(), text.toUtf8());
}

bool FileManager::Save(const QString& folder, const QString& name, const Json& value) {
  return WriteFileSafely(folder + name, value.Write());
}

QString FileManager::ReadFile(const QString& path) {
  return QString::fromUtf8(ReadWholeFile(path));
}

Json FileManager::ReadData(const QString& path) {
  if (IsFileExists(path)) return Json::Parse(ReadWholeFile(path));
  qInfo("输入的路径%s不存在", qUtf8Printable(path));
  return {};
}

ExcelDataMgr::Table ExcelDataMgr::LoadExcelFormTxt(const QString& name) {
  return ExplainString(QString::fromUtf8(Resources::ReadText("Config/" + name)));
}

ExcelDataMgr::Table ExcelDataMgr::ExplainString(const QString& text) {
  const auto cellsOf = [](const QString& line) {
    QStringList cells = line.split('\t');
    for (QString& cell : cells) cell = cell.trimmed();
    return cells;
  };
  const QStringList lines = text.split("\r\n");
  const QStringList columns = cellsOf(lines[0]);
  const qsizetype id = columns.indexOf("ID");
  Table table;
  // "ID\tName\r\n1\tBlack\r\n" splits into three lines, the last one empty; row + 1 < 3 lets just
  // row 1 through, and table["Name"]["1"] becomes "Black". Short rows give empty cells, and a
  // repeated ID overwrites the earlier row.
  for (qsizetype row = 1; id >= 0 && row + 1 < lines.size(); ++row) {
    const QStringList cells = cellsOf(lines[row]);
    for (qsizetype column = 0; column < columns.size(); ++column)
      table[columns[column]][cells.value(id)] = cells.value(column);
  }
  return table;
}

QString FileMD5Helper::GenerateStringMD5(const QByteArray& bytes, bool upper) {
  // MD5 is defined for empty input too; here that case gives an empty string instead.
  if (bytes.isEmpty()) return {};
  const QString hex = byteArrayToString(QCryptographicHash::hash(bytes, QCryptographicHash::Md5));
  return upper ? hex : hex.toLower();
}

QString FileMD5Helper::GenerateStringMD5(const QString& text, bool upper) {
  return GenerateStringMD5(text.toUtf8(), upper);
}

QString FileMD5Helper::GenerateFileMD5Upper(const QString& path) {
  QFile file(path);
  // The file has just been opened, so hashing from its current position covers the whole content.
  return file.open(QIODevice::ReadOnly) ? CommonTool::GetFileMd5(&file).toUpper() : QString();
}

QString FileMD5Helper::byteArrayToString(const QByteArray& bytes) {
  return QString::fromLatin1(bytes.toHex().toUpper());
}
