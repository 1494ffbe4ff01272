#pragma once

#include <QString>

// Addresses of the web pages that the main page opens. They carry the player's session: never log them, and
// open only what IsSafe().
struct WebPages {
  static QString News();
  static QString Notice();
  static bool IsSafe(const QString& url);  // encrypted, or on this machine
};
