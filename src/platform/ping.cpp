/*
 * Sends one echo request over an ICMP datagram socket and blocks until a reply or the time limit.
 * Ping resolves the host to IPv4, opens the socket, sends and polls; ReceiveEcho then reads the
 * reply's header and time to live, and Ping adds the address and the time taken. An unusable
 * address, a refused socket, a failed send or a timeout all end in nullopt.
 */
#include "platform/ping.h"

#include <QElapsedTimer>
#include <QHostInfo>

#include <arpa/inet.h>
#include <netinet/ip_icmp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>
#include <cstring>

// An IPv6 literal comes back as it is and a failed lookup as a null address; Ping's protocol check
// turns both away.
static QHostAddress Resolve(const QString& host) {
  if (QHostAddress address; address.setAddress(host)) return address;
  for (const QHostAddress& address : QHostInfo::fromName(host).addresses())
    if (address.protocol() == QAbstractSocket::IPv4Protocol) return address;
  return {};
}

static std::optional<PingReply> ReceiveEcho(int echo) {
  icmphdr header{};
  iovec into{&header, sizeof header};
  alignas(cmsghdr) char control[CMSG_SPACE(sizeof(int))]{};
  msghdr message{};
  message.msg_iov = &into;
  message.msg_iovlen = 1;
  message.msg_control = control;
  message.msg_controllen = sizeof control;
  const ssize_t size = recvmsg(echo, &message, 0);
  if (size < ssize_t(sizeof header) || header.type != ICMP_ECHOREPLY) return std::nullopt;
  PingReply reply;
  reply.dataBytes = static_cast<int>(size - sizeof header);
  // The time to live isn't part of the ICMP header: IP_RECVTTL, set in Ping, makes the system
  // deliver it as this control item.
  if (const cmsghdr* item = CMSG_FIRSTHDR(&message); item && item->cmsg_type == IP_TTL)
    std::memcpy(&reply.timeToLive, CMSG_DATA(item), sizeof reply.timeToLive);
  return reply;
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
  const int on = 1, mayFragment = IP_PMTUDISC_DONT;
  setsockopt(echo, IPPROTO_IP, IP_RECVTTL, &on, sizeof on);
  setsockopt(echo, IPPROTO_IP, IP_MTU_DISCOVER, &mayFragment, sizeof mayFragment);
  // Started after the lookup, so roundTripMs leaves out the time spent on names.
  QElapsedTimer clock;
  clock.start();
  pollfd waiting{echo, POLLIN, 0};
  std::optional<PingReply> reply;
  if (sendto(echo, &request, sizeof request, 0, reinterpret_cast<sockaddr*>(&to), sizeof to) > 0 &&
      poll(&waiting, 1, timeoutMs) == 1)
    reply = ReceiveEcho(echo);
  close(echo);
  if (!reply) return std::nullopt;
  reply->address = address.toString();
  reply->roundTripMs = static_cast<int>(clock.elapsed());
  return reply;
}
