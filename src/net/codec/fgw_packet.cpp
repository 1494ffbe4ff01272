#include "net/codec/fgw_packet.h"

#include <QDebug>
#include <QtEndian>

QByteArray FgwPacket::Pack() const {
  const auto size = static_cast<qsizetype>(head.ByteSizeLong());
  if (size > 0xFFFF) {
    qCritical("proto.FGWHead is too long. len:%lld", static_cast<long long>(size));
    return {};
  }
  QByteArray payload(2 + size, Qt::Uninitialized);
  payload.reserve(2 + size + body.size());
  qToBigEndian<quint16>(static_cast<quint16>(size), payload.data());
  head.SerializeWithCachedSizesToArray(reinterpret_cast<quint8*>(payload.data() + 2));
  payload.append(body);
  return payload;
}

std::optional<FgwPacket> FgwPacket::Unpack(const QByteArray& payload) {
  const int size = payload.size() < 2 ? 0 : qFromBigEndian<quint16>(payload.constData());
  if (payload.size() < 2 + size) {
    qCritical("msg_len(%lld) < sizeof(ushort) + fgw_head_size(%d)", static_cast<long long>(payload.size()),
              size);
    return {};
  }
  FgwPacket packet;
  if (!packet.head.ParsePartialFromArray(payload.constData() + 2, size)) {
    qCritical("parse proto.FGWHead error. len(%d)", size);
    return {};
  }
  packet.body = payload.mid(2 + size);
  return packet;
}
