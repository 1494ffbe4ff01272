/*
 * Loads a JSON table from the download folder or, failing that, from the resources, logging which
 * source was used.
 */
#include "foundation/config/config_files.h"

#include <QFileInfo>

#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "foundation/log.h"
#include "foundation/tools/file_manager.h"

Json LoadConfigTable(const QString& fileName) {
  const QString file = FileManager::GetDownLoadConfigFilePath(fileName);
  Json table;
  if (Json::Parse(ReadWholeFile(file), &table) && table.IsMap()) {
    Log::Debug(MT::Login, "已加载Path=" + file);
    return table;
  }
  // A download that is merely absent is normal and passes quietly; only an existing file that
  // fails to parse, or holds something like an array, is logged.
  if (QFileInfo::exists(file)) Log::Error(file + " is no JSON object, using the built-in copy");
  const auto note = [](const QString& line) { Log::Debug(MT::Login, "<color=green>" + line + "</color>"); };
  note("本地加载" + fileName);
  // Only the last suffix is cut: "a.b.json" is looked up as "Config/a.b".
  const QByteArray text = Resources::ReadText("Config/" + QFileInfo(fileName).completeBaseName());
  note("ts内容: " + QString::fromUtf8(text));
  table = Json::Parse(text);
  note("本地加载" + fileName + "完成");
  return table;
}
