/*
 * Keeps the service's settings as text in one array shared by the whole process and indexed by the
 * Endpoint value. It starts from the compiled defaults; Load and Set overwrite entries, Text reads
 * them, and Reset restores the defaults.
 */
#include "foundation/endpoints.h"

#include "engine/storage/files.h"
#include "engine/text/json.h"

namespace {

struct Entry {
  const char* name;
  const char* value;
};
// Expanded from the same list as the enum, so row i belongs to Endpoint value i.
constexpr Entry kDefaults[] = {
#define X(name, value) {#name, value},
#include "foundation/endpoints.def"
#undef X
};
constexpr size_t kCount = static_cast<size_t>(Endpoint::Count);

std::array<QString, kCount>& Values() {
  static std::array<QString, kCount> values = [] {
    std::array<QString, kCount> defaults;
    for (size_t i = 0; i < kCount; ++i) defaults[i] = QString::fromLatin1(kDefaults[i].value);
    return defaults;
  }();
  return values;
}

}  // namespace

QString Endpoints::Text(Endpoint endpoint) {
  return Values()[static_cast<size_t>(endpoint)];
}
void Endpoints::Set(Endpoint endpoint, const QString& value) {
  Values()[static_cast<size_t>(endpoint)] = value;
}

void Endpoints::Reset() {
  for (size_t i = 0; i < kCount; ++i) Values()[i] = QString::fromLatin1(kDefaults[i].value);
}

bool Endpoints::Load(const QString& file) {
  Json table;
  if (!Json::Parse(ReadWholeFile(file), &table) || !table.IsMap()) return false;
  // Entries the file doesn't name keep their present value, which may come from an earlier Set or
  // Load.
  for (size_t i = 0; i < kCount; ++i)
    if (const QString name = kDefaults[i].name; table.Has(name)) Values()[i] = table[name].ToText();
  return true;
}
