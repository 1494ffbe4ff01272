/*
 * Looks through the addresses of every network interface and keeps the last one of the wanted
 * family, after a probe for IPv6 if that is asked for.
 */
#include "http/core/ip_manager.h"

#include <QNetworkInterface>
#include <QUdpSocket>

#include "foundation/log.h"

namespace {
// Port 0 lets the system choose a free one. An unavailable address still counts as IPv6, since the
// system then knows the family and merely lacks this loopback address.
bool HasIPv6() {
  QUdpSocket probe;
  return probe.bind(QHostAddress::LocalHostIPv6, 0) ||
         probe.error() == QAbstractSocket::SocketAddressNotAvailableError;
}
}  // namespace

QString IPManager::GetIP(ADDRESSFAM family) {
  const bool six = family == ADDRESSFAM::IPv6;
  if (six && !HasIPv6()) return {};
  QString result = "";
  for (const QNetworkInterface& device : QNetworkInterface::allInterfaces()) {
    for (const QNetworkAddressEntry& entry : device.addressEntries()) {
      if (entry.ip().protocol() != (six ? QAbstractSocket::IPv6Protocol : QAbstractSocket::IPv4Protocol))
        continue;
      result = entry.ip().toString();
    }
  }
  if (!six) Log::Info("GetIP: " + result);
  return result;
}
