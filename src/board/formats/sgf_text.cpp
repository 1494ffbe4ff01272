/*
 * Splits a record's text into tokens and converts property values to points, stones and marks and
 * back. SgfScanner::Next moves through the text once and hands out nodes, parentheses and
 * properties, passing over other characters. A property's name and values stay in the scanner as
 * views until the next property replaces them, so the text must outlive their use; the parsers
 * read them from the scanner as it stands.
 */
#include "board/formats/sgf_text.h"

#include "engine/literals.h"

namespace {

struct MarkTag {
  ReferencePointType type;
  QStringView name;
};
constexpr MarkTag kMarkTags[] = {
    {ReferencePointType::RPT_ALPHABET, u"LB"}, {ReferencePointType::RPT_TRIANGLE, u"TR"},
    {ReferencePointType::RPT_SQUARE, u"SQ"},   {ReferencePointType::RPT_CIRCLE, u"CR"},
    {ReferencePointType::RPT_X, u"MA"},
};

bool IsLetter(QChar unit) {
  return unit >= u'A' && unit <= u'Z';
}

}  // namespace

SgfScanner::Token SgfScanner::Next() {
  while (at_ < text_.size()) {
    switch (text_[at_++].unicode()) {
      case u';':
        return Token::Node;
      case u'(':
        return Token::Open;
      case u')':
        return Token::Close;
      case u'[':
        ReadValues();
        return Token::Property;
      case u'\0':  // the rest is what an old buffer held
        at_ = text_.size();
    }
  }
  return Token::End;
}

// From behind the first "[" to the end of the last value that follows directly or after blanks.
void SgfScanner::ReadValues() {
  // The name is found backwards from the bracket. In "AB[aa] [bb]C[x]" it is AB, the values are aa
  // and bb, and the C ends the list.
  qsizetype name = at_ - 1;
  while (name > 0 && IsLetter(text_[name - 1])) --name;
  name_ = text_.sliced(name, at_ - 1 - name);
  values_.clear();
  for (;;) {
    const qsizetype end = EndOfValue(text_, at_);
    cut_ = end < 0;
    // An unclosed value is kept up to the end of the text, with cut_ telling of it.
    values_.push_back(text_.sliced(at_, (cut_ ? text_.size() : end) - at_));
    at_ = cut_ ? text_.size() : end + 1;
    qsizetype next = at_;
    while (next < text_.size() && text_[next].isSpace()) ++next;
    if (next == text_.size() || text_[next] != u'[') return;
    at_ = next + 1;
  }
}

QString SgfScanner::Text() const {
  return Unescaped(First());
}

qsizetype EndOfValue(QStringView text, qsizetype from) {
  // A backslash takes the next character with it: in "a\]b]" the result is 4, not 2.
  for (qsizetype at = from; at < text.size(); at += text[at] == u'\\' ? 2 : 1)
    if (text[at] == u']') return at;
  return -1;
}

QString Unescaped(QStringView value) {
  return value.toString().replace(u"\\]"_s, u"]"_s).replace(u"\\\\"_s, u"\\"_s);
}

bool NamesPass(QStringView move) {
  return move.isEmpty() || move == u"tt";
}

std::optional<QPoint> PaserCoordinate(QStringView value) {
  // Characters after the second are ignored, so a label's "ff:Q" gives (5, 5). The letters aren't
  // checked against a board: "A" gives -32.
  if (value.size() < 2) return {};
  return QPoint(value[0].unicode() - u'a', value[1].unicode() - u'a');
}

QString MakerCoordinate(int x, int y) {
  const auto hasLetter = [](int line) { return line >= 0 && line < 26; };
  // A point without letters, such as a pass at (-1, -1), gives an empty text; (16, 2) gives "qc".
  if (!hasLetter(x) || !hasLetter(y)) return {};
  return QString(QChar(u'a' + x)) + QChar(u'a' + y);
}

bool PaserSetPiece(const SgfScanner& property, StoneColor color, SetPieces& stones) {
  bool whole = true;
  for (const QStringView value : property.Values()) {
    const auto point = PaserCoordinate(value);
    if (point) stones.push_back(std::make_shared<SetPiece>(point->x(), point->y(), color));
    // An unreadable value is left out and reported, but the stones after it are still added.
    whole &= point.has_value();
  }
  return whole;
}

ReferencePoints PaserReferencePoints(const SgfScanner& property) {
  ReferencePoints marks;
  const auto tag = std::find_if(std::begin(kMarkTags), std::end(kMarkTags),
                                [&](const MarkTag& t) { return property.Is(t.name); });
  if (tag == std::end(kMarkTags)) return marks;
  const bool label = tag->type == ReferencePointType::RPT_ALPHABET;
  for (const QStringView value : property.Values()) {
    const auto point = PaserCoordinate(value);
    // A label needs its colon and a character behind it; of a longer label the first character is
    // kept.
    if (!point || (label && (value.size() < 4 || value[2] != u':'))) continue;
    marks.push_back({point->x(), point->y(), tag->type, label ? value[3].unicode() : u'\0'});
  }
  return marks;
}

QString MakeRefPoints(const ReferencePoints& marks) {
  QString text;
  QStringView open;
  for (int i = 0; i < marks.size(); ++i) {
    const ReferencePoint& mark = marks[i];
    for (const MarkTag& tag : kMarkTags) {
      if (tag.type != mark.type) continue;
      // Neighbours of one type share a name: two circles become CR[ff][gf].
      if (tag.name != open) text += open = tag.name;
      text += u'[' + MakerCoordinate(mark.x, mark.y);
      // A character that is missing or would upset the brackets gives way to a letter for the
      // mark's place in the whole list, 0 being A.
      const bool writable = mark.character && mark.character != u']' && mark.character != u'\\';
      if (mark.type == ReferencePointType::RPT_ALPHABET)
        text += u':' + QString(writable ? QChar(mark.character) : QChar(u'A' + i));
      text += u']';
    }
  }
  return text;
}

QString MakeComment(const QString& comment) {
  // The closing bracket is dropped, not escaped; backslashes are doubled, which Unescaped undoes.
  return u"C["_s + QString(comment).remove(u']').replace(u'\\', u"\\\\"_s) + u']';
}
