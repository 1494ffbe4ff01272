#include "foundation/config/config_files.h"

#include <QFileInfo>

#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "foundation/log.h"
#include "foundation/tools/file_manager.h"

Json LoadConfigTable(const QString& fileName) {
  const QString file = FileManager::GetDownLoadConfigFilePath(fileName);
  Json table;
  if (Json::Parse(ReadWholeFile(file), &table) && table.IsMap()) return table;
  if (QFileInfo::exists(file)) Log::Error(file + " is no JSON object, using the built-in copy");
  return Json::Parse(Resources::ReadText("Config/" + QFileInfo(fileName).completeBaseName()));
}
