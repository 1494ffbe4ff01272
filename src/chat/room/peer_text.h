#pragma once

#include <QString>

#include <algorithm>
#include <string>

// What another player or a server wrote, as it is taken in. The send rules keep lines far below these
// lengths; a text from a client that ignores them is cut, so that laying it out never holds up a frame.
inline QString PeerText(const std::string& utf8, qsizetype longest = 600) {
  constexpr qsizetype kMostBytesOfAUnit = 4;
  QString text =
      QString::fromUtf8(utf8.data(), std::min<qsizetype>(utf8.size(), (longest + 1) * kMostBytesOfAUnit));
  if (text.size() <= longest) return text;
  text.truncate(text[longest - 1].isHighSurrogate() ? longest - 1 : longest);
  return text + u'…';
}

inline QString PeerName(const std::string& utf8) {
  return PeerText(utf8, 32);
}
