/*
 * Turns the account records into log text: lines come from a record's property table, with secrets
 * masked, and a derived result nests its common fields in front of its own.
 */
#include "platform/account_sdk/tarn/tarn_records.h"

#include "engine/literals.h"

namespace TARN {

QString TARNRecord::Lines() const {
  QString lines;
  for (const Prop& prop : GetProps().own) {
    const Json value = prop.get(*this, Form::Log);
    QString text = value.ToText();
    for (const Json& item : value.Items()) text += item.ToText();
    // Masking comes after the items are joined on, and an empty secret stays empty: "abc" prints
    // as ***, an unset token as nothing.
    if (prop.isSecret && !text.isEmpty()) text = u"***"_s;
    lines += u' ' + QString::fromUtf8(prop.key) + u':' + text + u",\n"_s;
  }
  return lines;
}

QString TARNRecord::ToString() const {
  return u"{\n"_s + Lines() + u'}';
}

QString TARNBaseResult::ToString() const {
  if (!GetProps().base) return TARNRecord::ToString();
  // The copy is sliced, so its virtual calls see TARNBaseResult; BaseEnd below is still the
  // derived one.
  const QString base = TARNBaseResult(*this).ToString();
  return u"{\n base:"_s + base + BaseEnd() + Lines() + u'}';
}

QString TARNAccountProfile::ToString() const {
  return u"{\n base:TARN.TARNAccountProfile,\n"_s + Lines() + u'}';
}

QString TARNFriendResult::ToString() const {
  QString text = u"{\n base:"_s + TARNBaseResult(*this).ToString() + u",\n friendInfoList:\n"_s;
  for (const TARNPersonInfo& person : FriendInfoList) text += u"[\n"_s + person.ToString() + u"\n],\n"_s;
  return text + u'}';
}

}  // namespace TARN
