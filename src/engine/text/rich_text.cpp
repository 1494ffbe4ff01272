/*
 * Turns text with a small set of tags into markup that Qt's text items can show, or strips the
 * tags. Split() cuts the text into pieces, and both ToStyledText() and WithoutTags() work from
 * these, so they agree on what a tag is. ToStyledText() escapes the text pieces and keeps a stack
 * of open tags, from which it writes properly nested markup even when the input closes tags out of
 * order or not at all.
 */
#include "engine/text/rich_text.h"

#include <QRegularExpression>

#include <vector>

#include "engine/literals.h"

namespace {

// With 16 open, a closing tag writes at most 16 closings and 15 openings, so the markup can't grow
// with the square of the text.
constexpr size_t kMostOpenTags = 16;  // each may have to be closed and opened again at every closing tag

enum class Kind { Text, Open, Close, Sprite };

struct Piece {
  Kind kind;
  QString name, value;  // of a tag: its name in lower case and its value; of text: the text in `value`
};

// "#RRGGBBAA" becomes Qt's "#AARRGGBB"; names pass when they are just letters.
QString ColorOf(QString value) {
  static const QRegularExpression kHex("^#([0-9a-fA-F]{3}|[0-9a-fA-F]{6}|[0-9a-fA-F]{8})$"),
      kName("^[a-zA-Z]{3,20}$");
  value.remove('"');
  // The last two digits are the alpha and move to the front: "#11223344" gives "#44112233". Three
  // or six digits pass unchanged.
  if (kHex.match(value).hasMatch()) return value.size() == 9 ? "#" + value.right(2) + value.mid(1, 6) : value;
  return kName.match(value).hasMatch() ? value.toLower() : QString();
}

std::vector<Piece> Split(const QString& text) {
  // Group 1 is a tag without a value, 2 and 3 are the name and value of one with a value, and 4 is
  // the name in a closing tag. What doesn't match stays in the text pieces.
  static const QRegularExpression kTag("<(?:(b|i)|(size|color|sprite)=([^<>]{1,64})|/(b|i|size|color))>",
                                       QRegularExpression::CaseInsensitiveOption);
  std::vector<Piece> pieces;
  qsizetype at = 0;
  for (auto found = kTag.globalMatch(text); found.hasNext();) {
    const auto tag = found.next();
    if (tag.capturedStart() > at) pieces.push_back({Kind::Text, {}, text.mid(at, tag.capturedStart() - at)});
    at = tag.capturedEnd();
    const QString valued = tag.captured(2).toLower();
    if (!tag.captured(4).isEmpty())
      pieces.push_back({Kind::Close, tag.captured(4).toLower(), {}});
    else if (valued == u"sprite")
      pieces.push_back({Kind::Sprite, valued, tag.captured(3).remove('"')});
    else
      pieces.push_back({Kind::Open, tag.captured(1).toLower() + valued, tag.captured(3)});
  }
  if (at < text.size()) pieces.push_back({Kind::Text, {}, text.mid(at)});
  return pieces;
}

QString Opening(const Piece& tag) {
  if (tag.name == u"size") {
    // The bounds are applied to the double, since casting one beyond int's range is undefined:
    // 1e81 gives 200. A value that is no number reads as 0 and gives 1.
    const int size = static_cast<int>(qBound(1.0, tag.value.toDouble(), 200.0));
    return u"<span style=\"font-size:%1px\">"_s.arg(size);
  }
  if (tag.name == u"color") {
    const QString color = ColorOf(tag.value);
    // A refused colour still opens a bare font tag, so that the closing tag written for it has a
    // partner.
    return color.isEmpty() ? u"<font>"_s : u"<font color=\"%1\">"_s.arg(color);
  }
  return "<" + tag.name + ">";
}

QString Closing(const QString& name) {
  if (name == u"size") return u"</span>"_s;
  if (name == u"color") return u"</font>"_s;
  return "</" + name + ">";
}

}  // namespace

QString EscapeText(const QString& text) {
  QString out;
  out.reserve(text.size() + text.size() / 8);
  bool blankBefore = true;  // leading blanks count too
  for (const QChar unit : text) {
    const bool blank = unit == u' ';
    // Markup folds runs of blanks into one, so each blank after the first becomes a non-breaking
    // one: "a  b" gives "a &nbsp;b".
    if (blank)
      out += blankBefore ? u"&nbsp;"_s : u" "_s;
    else if (unit == u'\n')
      out += u"<br/>"_s;
    else if (unit == u'<')
      out += u"&lt;"_s;
    else if (unit == u'>')
      out += u"&gt;"_s;
    else if (unit == u'&')
      out += u"&amp;"_s;
    else if (unit == u'"')
      out += u"&quot;"_s;
    else if (unit != u'\r')
      out += unit;
    blankBefore = blank || unit == u'\n';
  }
  return out;
}

StyledText ToStyledText(const QString& text, const StyleOptions& options) {
  StyledText styled;
  std::vector<Piece> open;
  for (const Piece& piece : Split(text)) {
    if (piece.kind == Kind::Text) {
      // Each piece is escaped by itself, so a blank directly after a tag counts as leading and
      // becomes non-breaking.
      styled.markup += EscapeText(piece.value);
    } else if (piece.kind == Kind::Sprite) {
      const QString picture = options.sprite ? options.sprite(piece.value) : QString();
      if (picture.startsWith(u"qrc:/"))
        styled.markup +=
            u"<img src=\"%1\" width=\"%2\" height=\"%2\" align=\"middle\"/>"_s.arg(EscapeText(picture))
                .arg(options.spriteSize);
    } else if (piece.kind == Kind::Open) {
      if (open.size() == kMostOpenTags) continue;
      styled.needsRichText |= piece.name == u"size";
      styled.markup += Opening(piece);
      open.push_back(piece);
    } else {
      // Tags may be closed out of order: those opened inside are closed and opened again around it.
      size_t place = open.size();
      while (place > 0 && open[place - 1].name != piece.name) --place;
      // Nothing of that name is open, so the closing tag is dropped: "</b>a" gives "a".
      if (place == 0) continue;
      // `place` is one past the tag's index. For "<b>a<i>b</b>" the stack is b, i and place is 1:
      // i and b are closed, b is erased, and i is opened again from index 0.
      for (size_t i = open.size(); i >= place; --i) styled.markup += Closing(open[i - 1].name);
      open.erase(open.begin() + place - 1);
      for (size_t i = place - 1; i < open.size(); ++i) styled.markup += Opening(open[i]);
    }
  }
  while (!open.empty()) {
    styled.markup += Closing(open.back().name);
    open.pop_back();
  }
  return styled;
}

QString KeepPlain(QString text) {
  // The joiner parts "<" from the tag's name, so Split() no longer finds a tag and the "<" is
  // later escaped like other text.
  return text.replace(u'<', u"<\u2060"_s);  // a word joiner, which takes no room
}

QString WithoutTags(const QString& text) {
  QString plain;
  for (const Piece& piece : Split(text))
    if (piece.kind == Kind::Text) plain += piece.value;
  return plain;
}
