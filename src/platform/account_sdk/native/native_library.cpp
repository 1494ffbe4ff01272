#include "platform/account_sdk/native/native_library.h"

#include "engine/literals.h"

void NativeLibrary::LogStart(const Operation& operation, std::initializer_list<QString> values) const {
  if (!operation.line) return;
  const QString format = QString::fromUtf8(operation.line);
  QString line;
  for (qsizetype i = 0; i < format.size(); ++i) {
    const int number = format[i] == u'%' && i + 1 < format.size() ? format[i + 1].digitValue() : -1;
    if (number < 1 || number > static_cast<int>(values.size())) {
      line += format[i];
    } else {
      line += values.begin()[number - 1];
      ++i;
    }
  }
  log_(line);
}

NativeLibrary::AnyFunction NativeLibrary::Find(const char* entry, std::type_index type) const {
  const auto found = entries_.find(entry);
  if (found == entries_.end())
    throw SdkFailure(
        u"library %1 has no entry %2"_s.arg(QString::fromStdString(name_), QLatin1String(entry)));
  if (found->second.type != type)
    throw SdkFailure(u"entry %1 takes other arguments"_s.arg(QLatin1String(entry)));
  return found->second.function;
}
