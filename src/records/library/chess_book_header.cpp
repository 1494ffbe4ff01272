/*
 * Turns a record's JSON header into a PCChessBook and words it for display. GetChessBookByDic
 * copies most fields through two tables of keys and members, then adjusts the date and the names,
 * which depend on fields read before. The other functions work on a finished header: they add the
 * figures of an explained game, choose a title, tell the result from one player's side, or append
 * the header to a list without duplicates.
 */
#include "records/library/chess_book_header.h"

#include <QDateTime>
#include <QLocale>

#include <algorithm>

#include "analysis/messages/kairo.pb.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "game/game_end_dto.h"

namespace {

using Book = PCChessBook;

// Holds only the fields that are copied as they come. The ids, the game type and the favourite
// mark need a wider type or a conversion, so GetChessBookByDic reads them one by one.
constexpr std::pair<const char*, int Book::*> kHeaderNumbers[] = {
    {"blackdan", &Book::blackGrade},
    {"blackcountry", &Book::blackCountry},
    {"blackocc", &Book::blackocc},
    {"blackgender", &Book::blackgender},
    {"whitedan", &Book::whiteGrade},
    {"whitecountry", &Book::whiteCountry},
    {"whiteocc", &Book::whiteocc},
    {"whitegender", &Book::whitegender},
    {"movenum", &Book::rounds},
    {"firstcolor", &Book::rulefirstsel},
    {"komi", &Book::rulekomi},
    {"rule", &Book::rule},
    {"handicap", &Book::handicap},
    {"winner", &Book::winner},
    {"point", &Book::points},
    {"clienttype", &Book::clienttype},
    {"commenttype", &Book::commenttype},
    {"reason", &Book::reason},
};
constexpr std::pair<const char*, QString Book::*> kHeaderTexts[] = {
    {"blacknick", &Book::blackNickname},
    {"blackenname", &Book::blackUsername},
    {"whitenick", &Book::whiteNickname},
    {"whiteenname", &Book::whiteUsername},
    {"endtime", &Book::date},
    {"title", &Book::desc},
};

QString DayAndHalf(QString time) {
  if (!time.contains(u':')) return time;  // of old games only the day is known
  // The text is put into ISO form first: "2019/03/05 14:20:00" becomes "2019-03-05T14:20:00" and
  // is shown as "2019-03-05 下午".
  const QDateTime end = QDateTime::fromString(time.replace(u'/', u'-').replace(u' ', u'T'), Qt::ISODate);
  return QLocale(QLocale::Chinese).toString(end, u"yyyy-MM-dd AP");
}

// Country 0, which a missing field also gives, and 86 keep the nickname.
bool GoesByLatinName(int country) {
  return country != 0 && country != 86;
}

}  // namespace

PCChessBookPtr GetChessBookByDic(const Json& record, bool needTransferDateTimeToAMPM) {
  auto book = std::make_shared<Book>();
  for (const auto& [key, field] : kHeaderNumbers) (*book).*field = record[key].ToInt();
  for (const auto& [key, field] : kHeaderTexts) (*book).*field = record[key].ToText();
  book->id = record["chessid"].ToLong();
  book->black_uid = record["blackuid"].ToLong();
  book->white_uid = record["whiteuid"].ToLong();
  book->gameType = static_cast<PCChessBookType>(record["gametype"].ToInt());
  book->isFavorate = record["favorite"].ToInt() != 0;
  // Has to follow the loop over the texts, which puts the raw end time into date.
  if (needTransferDateTimeToAMPM) book->date = DayAndHalf(book->date);
  if (GoesByLatinName(book->blackCountry)) book->blackNickname = book->blackUsername;
  if (GoesByLatinName(book->whiteCountry)) book->whiteNickname = book->whiteUsername;
  return book;
}

void SetJingJieData(PCChessBook& book, const proto::kairo::EssenceItem& item) {
  book.isJingjie = true;
  book.peoplenum = item.pageview();
  book.sharenum = item.share();
  book.zannum = item.zantimes();
  book.isZan = item.opt_status();
  book.essentimes = item.essentimes();
}

QString GetTitleByType(PCChessBookType type) {
  using enum PCChessBookType;
  // These are keys into the language table, so the title itself comes from LanguageManager.
  const char* key = type == SJJ   ? "Gaming_Start_Duan"
                    : type == YYS ? "Gaming_Start_Friend"
                    : type == DS  ? "QiPu_GameType_2"
                    : type == BS  ? "QiPu_GameType_1"
                                  : "";
  return LanguageManager::Inst().GetText(key);
}

QString ChessBookTitle(const PCChessBook& book) {
  return book.desc.isEmpty() ? GetTitleByType(book.gameType) : book.desc;
}

QString GetReason(const PCChessBook& book, bool asWhite) {
  if (IsVoidGame(book.winner, book.reason)) return u"无效对局"_s;
  // An index into the table below; the two must be changed together.
  constexpr int kAgreedDraw = 4;
  constexpr const char* kByReason[] = {
      "原因未知", "协商点目",       "超时",     "中盘",     "协商和棋", "系统出现错误，导致和局",
      "强制数子", "掉线",           "无效对局", "网管判罚", "无效对局", "强制数子",
      "智能裁判", "吃子式自动判棋", "超时",     "超时"};
  // The points are consulted only when the reason lies outside the table's 0 to 15: reason 20 with
  // points -2 gives "超时".
  const bool known = book.reason >= 0 && book.reason < std::ssize(kByReason);
  const QString how = QString::fromUtf8(known               ? kByReason[book.reason]
                                        : book.points == -1 ? "中盘"
                                        : book.points == -2 ? "超时"
                                        : book.points == -3 ? "掉线"
                                                            : "");
  // Reason 4 already reads "协商和棋", so it gets no second "和"; an even game with reason 1 becomes
  // "协商点目和".
  if (book.winner == 0 && book.reason != kAgreedDraw) return how + u'和';
  // With winner 2 and reason 3, White reads "中盘胜" and Black "中盘负". A winner other than 0, 1 or 2
  // leaves the bare reason.
  if (book.winner == 1 || book.winner == 2) return how + ((book.winner == 2) == asWhite ? u'胜' : u'负');
  return how;
}

bool AppendNewBook(ChessBooks& books, PCChessBookPtr book) {
  // The entry already listed stays as it is and the new one is dropped. Neither the list nor the
  // argument may hold a null pointer.
  if (std::ranges::any_of(books, [&](const PCChessBookPtr& listed) { return listed->id == book->id; }))
    return false;
  books.push_back(std::move(book));
  return true;
}
