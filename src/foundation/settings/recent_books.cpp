/*
 * Turns the header of a game record into one line of text and back. Both directions walk the same
 * table of member pointers, and std::visit picks the conversion by the type of each member.
 * Writing always succeeds, while reading gives up at the first field that doesn't convert.
 */
#include "foundation/settings/recent_books.h"

#include <QStringList>

#include <iterator>
#include <variant>

#include "engine/literals.h"

namespace {

using Book = PCChessBook;
using BookField =
    std::variant<int Book::*, qint64 Book::*, QString Book::*, bool Book::*, PCChessBookType Book::*>;

// The order of this table is the stored format. A new field belongs at the end, since anywhere
// else it would shift the fields of entries already stored.
const BookField kBookFields[] = {
    &Book::id,           &Book::black_uid, &Book::blackGrade, &Book::blackNickname, &Book::blackUsername,
    &Book::blackCountry, &Book::white_uid, &Book::whiteGrade, &Book::whiteNickname, &Book::whiteUsername,
    &Book::whiteCountry, &Book::winner,    &Book::points,     &Book::gameType,      &Book::rounds,
    &Book::rulefirstsel, &Book::date,      &Book::desc,       &Book::isFavorate,    &Book::commenttype,
    &Book::reason,
};
// Counts the fields up to and including desc.
constexpr int kRequiredFields = 18;

const std::pair<PCChessBookType, const char*> kTypeNames[] = {
    {PCChessBookType::SJJ, "SJJ"},   {PCChessBookType::YYS, "YYS"}, {PCChessBookType::ZB, "ZB"},
    {PCChessBookType::JJ, "JJ"},     {PCChessBookType::DS, "DS"},   {PCChessBookType::BS, "BS"},
    {PCChessBookType::JiPu, "JiPu"},
};

QString FieldText(int number) {
  return QString::number(number);
}
QString FieldText(qint64 number) {
  return QString::number(number);
}
QString FieldText(bool flag) {
  return flag ? u"True"_s : u"False"_s;
}
// A value without a name is written as its number, so 3 becomes "3" and is read back through the
// number branch below.
QString FieldText(PCChessBookType type) {
  for (const auto& [known, name] : kTypeNames)
    if (known == type) return QString::fromLatin1(name);
  return QString::number(static_cast<int>(type));
}
// The separators would break the entry apart; their full-width forms look the same to a reader.
QString FieldText(QString text) {
  // This goes one way: reading leaves the full-width forms in place. The bar separates fields, the
  // semicolon the entries of a list.
  return text.replace('|', QChar(0xFF5C)).replace(';', QChar(0xFF1B));
}

bool FieldFromText(const QString& text, int* number) {
  bool read = false;
  *number = text.toInt(&read);
  return read;
}
bool FieldFromText(const QString& text, qint64* number) {
  bool read = false;
  *number = text.toLongLong(&read);
  return read;
}
// Upper and lower case are alike, but a text other than the two words, such as "1" or an empty
// one, fails.
bool FieldFromText(const QString& text, bool* flag) {
  *flag = text.compare(u"True", Qt::CaseInsensitive) == 0;
  return *flag || text.compare(u"False", Qt::CaseInsensitive) == 0;
}
// Names are tried before numbers and must match in case: "ZB" and "4" both give ZB.
bool FieldFromText(const QString& text, PCChessBookType* type) {
  for (const auto& [known, name] : kTypeNames)
    if (text == QLatin1String(name)) return *type = known, true;
  int number = 0;
  const bool read = FieldFromText(text, &number);
  *type = static_cast<PCChessBookType>(number);
  return read;
}
bool FieldFromText(const QString& text, QString* target) {
  return *target = text, true;
}

}  // namespace

QString WriteRecentBook(const PCChessBook& book) {
  QStringList texts;
  for (const BookField& field : kBookFields)
    texts += std::visit([&](auto member) { return FieldText(book.*member); }, field);
  return texts.join('|');
}

// An entry of 18 fields leaves the last three at their defaults, and fields beyond the 21st are
// ignored. One unreadable field, such as an empty text for a number, discards the whole entry.
PCChessBookPtr ReadRecentBook(const QString& entry) {
  const QStringList texts = entry.split('|');
  if (texts.size() < kRequiredFields) return nullptr;
  auto book = std::make_shared<PCChessBook>();
  const int count = std::min<int>(texts.size(), std::size(kBookFields));
  for (int i = 0; i < count; ++i)
    if (!std::visit([&](auto member) { return FieldFromText(texts[i], &((*book).*member)); }, kBookFields[i]))
      return nullptr;
  return book;
}
