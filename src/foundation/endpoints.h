#pragma once

#include <QString>

#include <array>

// The one table of hosts, ports, keys and ids of the service (endpoints.def). The defaults point to the local
// service; the configuration file replaces them by name: {"GatewayHost": "10.0.0.2", "GatewayPort": 3001}.
enum class Endpoint {
#define X(name, value) name,
#include "foundation/endpoints.def"
#undef X
  Count
};

class Endpoints {
 public:
  static QString Text(Endpoint endpoint);
  static int Number(Endpoint endpoint) { return Text(endpoint).toInt(); }

  static bool Load(const QString& file);  // false, and nothing changed, when it can't be read
  static void Set(Endpoint endpoint, const QString& value);
  static void Reset();
};
