/*
 * Copies game records reported by the native adapter into plain structs and keeps them in lists.
 * The caller sets a list's count fields first, then hands the elements to an Add method, which
 * reads no more of them than the count says. Headers with a known id replace the old ones, while
 * titles and game texts are simply appended. Deleting relies on headers and titles sharing their
 * places, so the order of both lists matters. At logout the three lists are reset.
 */
#include "records/legacy/chess_book_manage.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/session.h"

namespace {

// A count below 0 gives none and one too large gives them all, because a span must not be asked
// for more than it has: count 5 with 3 elements reads 3. The span only points into the elements,
// so they must outlive the loop.
std::span<const NativeRecord> CountedElements(const ChessBookList::Elements& elements, int count) {
  return std::span(elements).first(std::clamp<qsizetype>(count, 0, std::ssize(elements)));
}

int LoggedField(const NativeRecord& element, const char* field) {
  const auto value = static_cast<int>(element.Int(field));
  Log::Info(u"ChessBookManage::%1=%2"_s.arg(QLatin1String(field)).arg(value));
  return value;
}

// Doesn't go through LoggedField, which would cut the 64-bit id down to an int.
quint64 ChessIdOf(const NativeRecord& element) {
  return static_cast<quint64>(element.Int("ullChessID"));
}

// The length of the name counts its closing zero.
chessboolPlayerInfo ReadNativePlayer(const NativeRecord& player) {
  // The bytes of "abc" and the zero give a name of 3 bytes; an empty field stays empty instead of
  // getting a length of -1.
  const QByteArray nick = player.Bytes("szNick"), name = nick.left(std::max<qsizetype>(nick.size() - 1, 0));
  const QByteArray filtered = UIHelper::FliterInvalidString(name);
  return {static_cast<quint32>(player.Int("dwUin")),
          LoggedField(player, "iAccount"),
          LoggedField(player, "iDan"),
          LoggedField(player, "iCountry"),
          static_cast<int>(name.size()),
          LoggedField(player, "iPlayerColor"),
          QString::fromUtf8(filtered.constData())};
}

}  // namespace

void ChessBookList::AddChessIDInfo(const Elements& ids, bool clear) {
  if (clear) m_bochessTitle.clear();
  for (const NativeRecord& id : CountedElements(ids, iChessInfoNum))
    m_bochessTitle.push_back(
        {ChessIdOf(id), LoggedField(id, "iChessTime"), 0, 0, LoggedField(id, "iFavoriteFlag"), {}});
}

void ChessBookList::AddFavoriteChessbook(const Elements& favorites, bool clear) {
  if (clear) m_bochessTitle.clear();
  for (const NativeRecord& favorite : CountedElements(favorites, iChessInfoNum))
    m_bochessTitle.push_back({ChessIdOf(favorite), LoggedField(favorite, "iChessTime"),
                              LoggedField(favorite, "iFavoriteTime"), LoggedField(favorite, "iChessLabelLen"),
                              0, favorite.Text("szChessLabel")});
}

void ChessBookList::AddQueryChessTitle(const Elements& headers, bool clear) {
  constexpr std::pair<const char*, int Chessbook::*> kNumbers[] = {
      {"iChessType", &Chessbook::iChessType},         {"iChessTime", &Chessbook::iChessTime},
      {"iChessRule", &Chessbook::iChessRule},         {"iChessLine", &Chessbook::iChessLine},
      {"iPlayTotalTime", &Chessbook::iPlayTotalTime}, {"iMathID", &Chessbook::iMathID},
      {"iPlayerNum", &Chessbook::iPlayerNum},         {"iPlayResult", &Chessbook::iPlayResult},
      {"iGameType", &Chessbook::iGameType},           {"iChessDescLen", &Chessbook::iChessDescLen},
      {"iChessSgfLen", &Chessbook::iChessSgfLen}};
  if (clear) m_bookList.clear();
  for (const NativeRecord& header : CountedElements(headers, iChessTitleNum)) {
    Chessbook book;
    book.ullChessID = ChessIdOf(header);
    // A further number needs only a row in the table above, as each key is paired with the member
    // that takes its value.
    for (const auto& [name, field] : kNumbers) book.*field = LoggedField(header, name);
    for (const NativeRecord& player : header.Parts("astPlayer"))
      book.m_chessboolPlayerInfo.push_back(ReadNativePlayer(player));
    AddChessbook(book);
  }
}

void ChessBookList::AddQueryChessSgf(const Elements& attachments, bool clear) {
  const int count = iChessSgfNum;  // Reset() forgets it
  // Empties the headers and titles too, not just the texts, and sets iChessSgfNum to 0, so that
  // count must be set again before the next call.
  if (clear) Reset();
  for (const NativeRecord& sgf : CountedElements(attachments, count))
    m_QueryChessSgfList.push_back({ChessIdOf(sgf), LoggedField(sgf, "iChessTxtSigLen"),
                                   LoggedField(sgf, "iChessSgfLen"), sgf.Text("szChessTxtSig"),
                                   sgf.Text("szChessSgf")});
}

void ChessBookList::AddChessbook(const Chessbook& book) {
  const int place = FindChessbook(book.ullChessID);
  (place < 0 ? m_bookList.emplace_back() : m_bookList[place]) = book;
}

int ChessBookList::FindChessbook(quint64 id) const {
  const auto found = std::ranges::find(m_bookList, id, &Chessbook::ullChessID);
  return found == m_bookList.end() ? -1 : static_cast<int>(found - m_bookList.begin());
}

bool ChessBookList::DelChessbookID(quint64 id) {
  const int place = FindChessbook(id);
  if (place < 0) return false;
  m_bookList.erase(m_bookList.begin() + place);
  // The title is found by place, not by id. The title list may be the shorter one: with 3 headers
  // and 2 titles, deleting the header at place 2 leaves the titles alone.
  if (place < GetchessTitleListCount()) m_bochessTitle.erase(m_bochessTitle.begin() + place);
  return true;
}

void ChessBookList::SetFavoriteFlag(quint64 id) {
  // Goes on after a match, so titles that share the id all turn over: 1 becomes 0, anything else
  // becomes 1.
  for (int i = 0; i < std::min(GetbookListCount(), GetchessTitleListCount()); ++i)
    if (chessbookTitle& title = m_bochessTitle[i]; title.ullChessID == id)
      title.iFavoriteFlag = title.iFavoriteFlag != 1;
}

void ChessBookList::Reset() {
  const int headers = iChessTitleNum;
  *this = {};
  iChessTitleNum = headers;
}

void ChessBookManage::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {
    // Goes over pointers, so that the lists themselves are reset and not copies of them.
    for (ChessBookList* list : {&m_ChessBook, &m_FaverateList, &m_Faverate}) list->Reset();
  });
}
