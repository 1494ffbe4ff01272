/*
 * Holds the keys as one map in memory, read from keys.json at the first access. The getters answer
 * from that map; a change goes into it first, and then the whole map is written out.
 */
#include "engine/storage/persisted_keys.h"

#include <QFile>

#include <optional>

#include "engine/storage/files.h"

static QString KeyFile() {
  return DataFolder() + "/keys.json";
}

static std::optional<Json>& Stored() {
  static std::optional<Json> stored;
  return stored;
}

static Json& Keys() {
  if (!Stored()) {
    Json read;
    const bool exists = QFile::exists(KeyFile());
    // Valid JSON that isn't a map, such as [1], counts as unreadable too; a missing file just
    // means an empty map.
    if (exists && !(Json::Parse(ReadWholeFile(KeyFile()), &read) && read.IsMap())) {
      qWarning("the stored keys can't be read and are kept as keys.json.broken");
      // rename() doesn't replace an existing file, so an earlier broken copy has to go first.
      QFile::remove(KeyFile() + ".broken");
      QFile::rename(KeyFile(), KeyFile() + ".broken");
    }
    Stored() = read.IsMap() ? read : Json::MakeMap();
  }
  return *Stored();
}

static void Save() {
  if (!WriteFileSafely(KeyFile(), Keys().Write())) qWarning("the stored keys can't be written");
}

bool PersistedKeys::HasKey(const QString& key) {
  return Keys().Has(key);
}
int PersistedKeys::GetInt(const QString& key, int fallback) {
  return Keys()[key].ToInt(fallback);
}
double PersistedKeys::GetFloat(const QString& key, double fallback) {
  return Keys()[key].ToDouble(fallback);
}
QString PersistedKeys::GetString(const QString& key, const QString& fallback) {
  return Keys()[key].ToText(fallback);
}

void PersistedKeys::Set(const QString& key, const Json& value) {
  // Has() is asked as well, because a missing key reads as null and would equal a null value.
  if (Keys().Has(key) && Keys()[key] == value) return;
  Keys().Set(key, value);
  Save();
}

void PersistedKeys::DeleteKey(const QString& key) {
  if (Keys().Remove(key)) Save();
}

void PersistedKeys::Reload() {
  Stored().reset();
}
