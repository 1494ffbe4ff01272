#pragma once

#include <QString>

// Addresses of the web pages that the main page opens. They carry the player's session: never log them, and
// open only what IsSafeAddress().
struct WebPages {
  static QString News();
  static QString Notice();
};
