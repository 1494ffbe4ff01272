#pragma once

#include <QString>

enum class ADDRESSFAM { IPv4 = 0, IPv6 = 1 };

class IPManager {
 public:
  // The device's own address: the last one of the family that the system lists, whatever its interface. Empty
  // when there is none; null when the system has no IPv6 at all.
  static QString GetIP(ADDRESSFAM family);
};
