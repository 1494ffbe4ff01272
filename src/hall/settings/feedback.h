#pragma once

#include <QString>

// What a player writes to the makers. It goes out twice: to the customer service, and through the adapter,
// whose event `kResultEvent` tells how that went (int, 0: well).
struct Feedback {
  static constexpr int kMostBytes = 1024;
  static constexpr char kResultEvent[] = "OnNEXSendFeedBack";

  static bool SendFeedback(const QString& text);  // false, and nothing is sent, when it is too long

 private:
  static void SendApiroSupport(const QString& text);
};
