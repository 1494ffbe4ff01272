#include "platform/account_sdk/tarn/tarn_records.h"

namespace TARN {

QString TARNRecord::Lines() const {
  QString lines;
  for (const Prop& prop : GetProps().own) {
    const Json value = prop.get(*this, Form::Log);
    QString text = value.ToText();
    for (const Json& item : value.Items()) text += item.ToText();
    if (prop.isSecret && !text.isEmpty()) text = QStringLiteral("***");
    lines += u' ' + QString::fromUtf8(prop.key) + u':' + text + QStringLiteral(",\n");
  }
  return lines;
}

QString TARNRecord::ToString() const {
  return QStringLiteral("{\n") + Lines() + u'}';
}

QString TARNBaseResult::ToString() const {
  if (!GetProps().base) return TARNRecord::ToString();
  const QString base = TARNBaseResult(*this).ToString();
  return QStringLiteral("{\n base:") + base + BaseEnd() + Lines() + u'}';
}

QString TARNAccountProfile::ToString() const {
  return QStringLiteral("{\n base:TARN.TARNAccountProfile,\n") + Lines() + u'}';
}

QString TARNFriendResult::ToString() const {
  QString text = QStringLiteral("{\n base:") + TARNBaseResult(*this).ToString() +
                 QStringLiteral(",\n friendInfoList:\n");
  for (const TARNPersonInfo& person : FriendInfoList)
    text += QStringLiteral("[\n") + person.ToString() + QStringLiteral("\n],\n");
  return text + u'}';
}

}  // namespace TARN
