#pragma once

#include <QString>

#include <functional>

// The client's own text tags: <b>, <i>, <size=n>, <color=#RRGGBB[AA] or name> and <sprite=NAME>. Nothing else
// in a text is a tag: it is escaped, so that a player's "<img src=…>" shows as typed and fetches nothing.
struct StyledText {
  QString markup;              // for Text.StyledText, or Text.RichText when needsRichText
  bool needsRichText = false;  // <size=n> was used; RichText is several times slower
};

struct StyleOptions {
  // The picture of a <sprite=NAME>, as "qrc:/…"; any other address, or none, leaves the tag out.
  std::function<QString(const QString& name)> sprite;
  int spriteSize = 24;
};

StyledText ToStyledText(const QString& text, const StyleOptions& options = {});
QString EscapeText(const QString& text);  // shows exactly as typed: blanks and line breaks too
QString WithoutTags(const QString& text);
QString KeepPlain(QString text);  // for a name inside a text with tags: nothing in it counts as one
