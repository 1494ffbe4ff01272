#pragma once

#include <QHostAddress>
#include <QUrl>

// Whether an address may carry a player's sign or token: it is encrypted, or stays on this machine.
inline bool IsSafeAddress(const QString& url) {
  const QUrl address(url);
  const QString host = address.host();
  return address.scheme() == u"https" ||
         (address.scheme() == u"http" && (host == u"localhost" || QHostAddress(host).isLoopback()));
}
