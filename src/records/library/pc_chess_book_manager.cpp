/*
 * Takes a record from its header to its screen. A room that still exists is shown again; otherwise
 * the text is downloaded, checked, made into a room, saved as a file and shown. While a download
 * runs, its Opening is either awaited_, behind the load ring, or in promised_, once the ring has
 * run out on a record with a commentary. A reply counts only if its Opening is still in one of the
 * two, so replacing or erasing it is how an opening is cancelled.
 */
#include "records/library/pc_chess_book_manager.h"

#include "board/formats/csgf.h"
#include "board/formats/sgf_header.h"
#include "board/formats/sgf_text.h"
#include "board/rooms/room_manage.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/file_manager.h"
#include "http/cgi/cgi_maker.h"
#include "ui/tips/failure.h"
#include "ui/ui_manager.h"

namespace {

// The reader makes the best of any text, and calls a record with an unusual result incomplete: it can't tell.
bool IsWholeSgf(const QString& text) {
  using Token = SgfScanner::Token;
  SgfScanner scanner(text);
  if (text.size() > kMaxRecordLength || scanner.Next() != Token::Open || scanner.Next() != Token::Node)
    return false;
  bool hasProperties = false;
  // Starts at 1 because the first bracket is already read, and ends when that one closes; what
  // follows isn't looked at. "(;B[aa]" runs into the end and fails, while "(;)" closes but has no
  // property and fails too.
  for (int depth = 1; depth > 0;) {
    const Token token = scanner.Next();
    if (token == Token::End) return false;
    depth += (token == Token::Open) - (token == Token::Close);
    hasProperties |= token == Token::Property;
  }
  return hasProperties;
}

void ShowBookRoom(const std::shared_ptr<ChessbookRoom>& room, const QString& bookId) {
  UIManager::Inst().ShowUI(UIType::UIGamingChessbook, MakeArgs(room), {}, bookId);
}

}  // namespace

// Id 123 gives "123", or "123_Jingjie" for the explained game. Rooms, screens and promised_ all
// use this key.
QString PCChessBookManager::BookId(qint64 id, bool isJingjie) {
  return QString::number(id) + (isJingjie ? u"_Jingjie"_s : QString());
}

void PCChessBookManager::OpenChessBook(const PCChessBookPtr& book, bool isJingjie) {
  const QString bookId = BookId(book->id, isJingjie);
  if (!RoomManage::Inst().HasBookRoom(bookId)) return OpenNewChessBook(book, isJingjie);
  ShowBookRoom(RoomManage::Inst().GetChessbookRoom(bookId), bookId);
}

void PCChessBookManager::OpenNewChessBook(const PCChessBookPtr& book, bool isJingjie) {
  // InitZuijin gets the current uid before the recent list is written, as in
  // RecordWeb::SetFavorite; keep this order.
  XmlSetting::Inst().InitZuijin(QString::number(Session::Inst().uid));
  XmlSetting::Inst().SaveChessBookList(book);
  // Drops an older promise for the same record, whose late reply would otherwise open it a second
  // time.
  promised_.erase(BookId(book->id, isJingjie));
  awaited_ = std::make_shared<Opening>(Opening{book, isJingjie, Session::Inst().uid});
  // After that the player does something else. A plain record that comes all the same isn't opened over it;
  // a commentary may be written only now, which takes the service a while.
  const bool isPlain = !book->HasJieShuo() && !isJingjie;
  UIManager::Inst().ShowLoadRing(isPlain ? 15 : 5, [this, isPlain, opening = awaited_] {
    // The player has since opened another record, or the reply has come.
    if (awaited_ != opening) return;
    awaited_.reset();
    if (isPlain) return TellFailure();
    opening->isLate = true;
    // Moving the opening here lets Download accept its reply although it is no longer awaited_. A
    // plain record has returned above, so its late reply is ignored.
    promised_[BookId(opening->book->id, opening->isJingjie)] = opening;
    UIManager::Inst().ShowFloatOnTip(u"AI 还在分析这盘棋，完成后会自动打开"_s);
  });
  Download(awaited_);
}

void PCChessBookManager::Download(const std::shared_ptr<Opening>& opening) {
  constexpr double kPause = 5;
  const auto done = [this, opening](const QString& text) {
    const auto promised = promised_.find(BookId(opening->book->id, opening->isJingjie));
    // The key alone isn't enough: a newer opening of the same record has the same BookId but is
    // another object.
    const bool isPromised = promised != promised_.end() && promised->second == opening;
    if (awaited_ != opening && !isPromised) return;
    // The exchange ends after half a minute of silence, while the service goes on writing; or the link is
    // lost.
    if (text.isNull() && isPromised && opening->attempts-- > 0)
      return FrameLoop::Inst().After(this, kPause, [this, opening] { Download(opening); });
    if (isPromised) {
      promised_.erase(promised);
    } else {
      // The ring is hidden only here: when a promised record arrives, a ring on the screen belongs
      // to a later opening.
      awaited_.reset();
      UIManager::Inst().HideLoadRing();
    }
    // If someone else has signed in meanwhile, the reply is dropped without a word, but the state
    // above is already cleared.
    if (Session::Inst().uid == opening->asker) Open(*opening, text);
  };
  CGIMaker::WWWDownPlayerChessBook(QString::number(opening->book->id), this, done);
}

void PCChessBookManager::Open(const Opening& opening, const QString& text) {
  const auto& [book, isJingjie, asker, attempts, isLate, page] = opening;
  const Json reply = Json::Parse(text.toUtf8());
  // A result other than 0 leaves the text empty. MakeRoom turns that down, so a refusal ends in
  // the same tip as a broken record.
  const QString sgf = reply["result"].ToInt() == 0 ? reply["chess"].ToText() : QString();
  const auto room = MakeRoom(book, isJingjie, sgf);
  if (!room) return UIManager::Inst().ShowCommonTipSmall(u"棋谱读取失败"_s);
  FileManager::CreateModelFile(FileManager::GetChessPath(), u"%1.sgf"_s.arg(book->id), sgf.toUtf8());
  // Room and file are made by now, so only the screen is held back while a game is being played.
  if (isLate && AwaitedPage::IsPlaying())
    return UIManager::Inst().ShowFloatOnTip(u"棋谱已经分析好，对局结束后就可以打开"_s);
  if (!page.MayOpen()) return;
  ShowBookRoom(room, BookId(book->id, isJingjie));
}

std::shared_ptr<ChessbookRoom> PCChessBookManager::MakeRoom(const PCChessBookPtr& book, bool isJingjie,
                                                            const QString& sgf) {
  if (!IsWholeSgf(sgf)) return nullptr;
  ChessData record;
  const auto game = std::make_shared<Game>();
  CSGF().SGF2ChessData(sgf, record, *game);

  // The list of recent records keeps neither rule nor handicap, and holds explained games as plain ones.
  const auto header = std::make_shared<PCChessBook>(*book);
  header->isJingjie = isJingjie;
  header->handicap = game->rule().handicap();
  // Must read the game's rule before the next line overwrites it. Header rule 0 with a Chinese
  // text becomes 1 and plays as CHINA; header rule 2 stays 2 and plays as JAPAN, whatever the text
  // says.
  if (header->rule == 0 && game->rule().chineseRule()) header->rule = 1;
  game->rule().setChessRule(header->rule == 1 ? ChessRule::CHINA : ChessRule::JAPAN);
  const auto room = RoomManage::Inst().GetBookRoom(BookId(book->id, isJingjie), game, &record, header);
  room->ChessBookOriginData = sgf;
  return room;
}

PCChessBookPlayerInfo PCChessBookManager::GetPCChessBookPlayerInfoFromGameInfo(const Game& game) {
  // Both players must be set, as the pointers are followed unchecked. The clienttype of the result
  // keeps its default of 1.
  const proto::game::GameUserInfo &black = *game.GetBlackPlayer(), &white = *game.GetWhitePlayer();
  return {QString::fromStdString(black.nickname()),
          QString::number(black.avatar()),
          QString::fromStdString(white.nickname()),
          QString::number(white.avatar()),
          black.uid(),
          white.uid(),
          black.grade(),
          white.grade()};
}
