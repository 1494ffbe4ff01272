/*
 * Moves values between records, JSON and other records by walking each record's property table.
 * Reading and writing JSON go by key or member name, copying between records by member name alone.
 * Input of the wrong shape ends in SdkFailure.
 */
#include "platform/account_sdk/sdk_record.h"

#include <cstring>

#include "engine/literals.h"

// Never returns. Only the first 40 bytes of the value are quoted, which keeps the message short.
void sdk::Refuse(const Json& value, const char* type) {
  throw SdkFailure(u"%1 is no %2"_s.arg(QString::fromUtf8(value.Write().left(40)), QLatin1String(type)));
}

const SdkRecord::Prop* SdkRecord::Find(const char* name) const {
  const Prop* found = nullptr;
  ForEach([&](const Prop& prop) {
    if (!found && std::strcmp(prop.name, name) == 0) found = &prop;
  });
  return found;
}

void SdkRecord::CopyFrom(const SdkRecord& other,
                         std::initializer_list<std::pair<const char*, const char*>> renamed) {
  other.ForEach([&](const Prop& theirs) {
    const char* name = theirs.name;
    // With the pair {"A", "B"} their A lands in our B. If a name is listed twice, the last pair
    // counts.
    for (const auto& [from, to] : renamed)
      if (std::strcmp(from, theirs.name) == 0) name = to;
    const Prop* ours = Find(name);
    // Members without a plain partner of that name are skipped silently.
    if (ours && ours->isPlain && theirs.isPlain) ours->set(*this, theirs.get(other, Form::Keys));
  });
}

void JsonSerializable::Fill(const Json& json) {
  if (json.IsNull()) throw SdkFailure(u"json cannot be null"_s);
  if (!json.IsMap()) throw SdkFailure(u"we take Dictionary<string,object> only"_s);
  // If a set throws, the members before it keep their new values.
  ForEach([&](const Prop& prop) {
    const QString key = QString::fromUtf8(prop.key);
    if (json.Has(key)) prop.set(*this, json[key]);
  });
}

void JsonSerializable::Fill(const QString& text) {
  Fill(Json::Parse(text.toUtf8()));
}

Json JsonSerializable::Dict(Form form) const {
  Json dict = Json::MakeMap();
  ForEach([&](const Prop& prop) {
    const Json value = prop.get(*this, form);
    // Null values are left out, so filling another record from this map leaves those members
    // untouched.
    if (!value.IsNull()) dict.Set(QString::fromUtf8(form == Form::Keys ? prop.key : prop.name), value);
  });
  return dict;
}

QString JsonSerializable::ToString() const {
  // Latin-1 is right only while Write(true) yields pure ASCII.
  return QString::fromLatin1(VantaJsonDict().Write(true));
}
QString JsonSerializable::ToJsonString() const {
  return QString::fromLatin1(JsonDict().Write(true));
}
