#include "platform/ping.h"

#include <QElapsedTimer>
#include <QHostInfo>

#include <arpa/inet.h>
#include <netinet/ip_icmp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

static QHostAddress Resolve(const QString& host) {
  if (QHostAddress address; address.setAddress(host)) return address;
  for (const QHostAddress& address : QHostInfo::fromName(host).addresses())
    if (address.protocol() == QAbstractSocket::IPv4Protocol) return address;
  return {};
}

std::optional<PingReply> Ping(const QString& host, int timeoutMs) {
  const QHostAddress address = Resolve(host);
  if (address.protocol() != QAbstractSocket::IPv4Protocol) return std::nullopt;
  const int echo = socket(AF_INET, SOCK_DGRAM, IPPROTO_ICMP);
  if (echo < 0) return std::nullopt;

  sockaddr_in to{};
  to.sin_family = AF_INET;
  to.sin_addr.s_addr = htonl(address.toIPv4Address());
  icmphdr request{};  // the system fills id and checksum
  request.type = ICMP_ECHO;
  QElapsedTimer clock;
  clock.start();
  bool answered = sendto(echo, &request, sizeof request, 0, reinterpret_cast<sockaddr*>(&to), sizeof to) > 0;
  if (answered) {
    pollfd waiting{echo, POLLIN, 0};
    icmphdr reply{};
    answered = poll(&waiting, 1, timeoutMs) == 1 && recv(echo, &reply, sizeof reply, 0) > 0 &&
               reply.type == ICMP_ECHOREPLY;
  }
  close(echo);
  if (!answered) return std::nullopt;
  return PingReply{address.toString(), static_cast<int>(clock.elapsed())};
}
