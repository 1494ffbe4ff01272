/*
 * Turns a folder of game files into an in-memory list of records and looks them up by id. The
 * sorted folder listing is the shared state: an id is a file's position in it plus a base, so
 * FileOf can index straight into it. The first call of All parses the files, giving each record
 * its title, players, moves and result, then fills in ranks across the whole set and sorts by
 * year. Listing and records are kept in statics, so files added later are seen only after a
 * restart.
 */
#include "service/records/pro_games.h"

#include <QDateTime>
#include <QDir>
#include <QHash>
#include <QRegularExpression>
#include <QStandardPaths>

#include <algorithm>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "game/messages/kobachess.pb.h"

namespace pro_games {
namespace {

// With three files the ids run from 1000001 to 1000003. A new file whose name sorts earlier shifts
// the ids of those behind it.
constexpr qint64 kFirstId = 1'000'001;  // ids follow the order of the files' names

const QFileInfoList& Files() {
  static const QFileInfoList files = [] {
    // An empty path has to be caught here, because QDir takes it as the working directory and
    // would list whatever lies there.
    const QString folder = QStandardPaths::locate(QStandardPaths::GenericDataLocation, u"goban"_s,
                                                  QStandardPaths::LocateDirectory);
    return folder.isEmpty() ? QFileInfoList()
                            : QDir(folder).entryInfoList({u"*.sgf"_s, u"*.mgt"_s}, QDir::Files, QDir::Name);
  }();
  return files;
}

// Compiled patterns are cached by the address of the text, not by its content, so the argument
// must be a string literal or something else that lives as long as the program.
QRegularExpressionMatch Search(const char* pattern, const QString& text) {
  static std::map<const char*, QRegularExpression> compiled;
  return compiled
      .try_emplace(pattern, QString::fromLatin1(pattern), QRegularExpression::CaseInsensitiveOption)
      .first->second.match(text);
}

// The files spell the names in Latin letters, some of them in several ways.
QString ChineseName(const QString& spelled) {
  static const QHash<QString, QString> names = {
      {u"Awaji Shuzo"_s, u"淡路修三"_s},
      {u"Cho Chikun"_s, u"赵治勋"_s},
      {u"Cho"_s, u"赵治勋"_s},
      {u"Fujisawa Hosai"_s, u"藤泽朋斋"_s},
      {u"Fujisawa Shuko"_s, u"藤泽秀行"_s},
      {u"Go Seigen"_s, u"吴清源"_s},
      {u"Handa Dogen"_s, u"半田道玄"_s},
      {u"Hashimoto Shoji"_s, u"桥本昌二"_s},
      {u"Hashimoto Utaro"_s, u"桥本宇太郎"_s},
      {u"Ishida Yoshio"_s, u"石田芳夫"_s},
      {u"Ishida"_s, u"石田芳夫"_s},
      {u"Ishida Meijin"_s, u"石田芳夫"_s},
      {u"Iwamoto Kaoru"_s, u"岩本薰"_s},
      {u"Iwata Masao"_s, u"岩田正男"_s},
      {u"Kataoka Satoshi"_s, u"片冈聪"_s},
      {u"Kato"_s, u"加藤"_s},
      {u"Kato Masao"_s, u"加藤正夫"_s},
      {u"Kata Masao"_s, u"加藤正夫"_s},
      {u"Kato Shin"_s, u"加藤信"_s},
      {u"Kitani Minoru"_s, u"木谷实"_s},
      {u"Kobayashi"_s, u"小林"_s},
      {u"Kobayashi Koichi"_s, u"小林光一"_s},
      {u"Kudo Norio"_s, u"工藤纪夫"_s},
      {u"Miyashita Shuyo"_s, u"宫下秀洋"_s},
      {u"Ohira Shuzo"_s, u"大平修三"_s},
      {u"Otake Hideo"_s, u"大竹英雄"_s},
      {u"Otake"_s, u"大竹英雄"_s},
      {u"Hideo Otake"_s, u"大竹英雄"_s},
      {u"Rin Kaiho"_s, u"林海峰"_s},
      {u"Rin"_s, u"林海峰"_s},
      {u"Ryu Shikun"_s, u"柳时熏"_s},
      {u"Sakata Eio"_s, u"坂田荣男"_s},
      {u"Sakata"_s, u"坂田荣男"_s},
      {u"Sekiyama Riichi"_s, u"关山利一"_s},
      {u"Shimamura Toshihiro"_s, u"岛村俊广"_s},
      {u"Shimamura"_s, u"岛村俊广"_s},
      {u"Sonoda Yuichi"_s, u"苑田勇一"_s},
      {u"Sonoda"_s, u"苑田勇一"_s},
      {u"Sugiuchi Masao"_s, u"杉内雅男"_s},
      {u"Suguichi Masao"_s, u"杉内雅男"_s},
      {u"Takagawa Kaku"_s, u"高川格"_s},
      {u"Takagawa Shukaku"_s, u"高川格"_s},
      {u"Takemiya Masaki"_s, u"武宫正树"_s},
      {u"Takemia"_s, u"武宫正树"_s},
      {u"Yamabe Toshiro"_s, u"山部俊郎"_s},
      {u"Yamabe"_s, u"山部俊郎"_s},
      {u"Yamashiro Hiroshi"_s, u"山城宏"_s},
  };
  // A spelling that is not in the table stays as it is. FillInRanks groups by the name returned
  // here, so two spellings of a player share their ranks only when both are listed.
  return names.value(spelled, spelled);
}

GameRecord::Side Professional(const QString& name, const QString& rank) {
  constexpr int kFirstDan = 100, kProfessional = 1;
  // Only a leading digit counts: "9 dan" gives 100 + 9 - 1 = 108. A title such as "Meijin"
  // captures nothing, which converts to 0 and leaves the grade for FillInRanks.
  const int dan = Search(R"(^\d)", rank).captured().toInt();
  return {.name = ChineseName(name),
          .englishName = name,
          .grade = dan ? kFirstDan + dan - 1 : 0,
          .occupation = kProfessional};
}

// A file is named after its tournament, and ends with the game's number in the match or, after an "l", in the
// league.
QString Title(const QString& file, const QString& year) {
  const std::map<QString, QString> tournaments = {{u"hon"_s, u"本因坊战"_s},
                                                  {u"m"_s, u"名人战"_s},
                                                  {u"t"_s, u"天元战"_s},
                                                  {u"nih"_s, u"日本棋院选手权战"_s}};
  // For "hon-12-3" of 1970 the first part picks the tournament and the last one the game: "1970年
  // 本因坊战 第3局". A last part "l5" is no number, so it adds only the league word. An unknown first
  // part puts the whole file name into the title.
  const auto tournament = tournaments.find(file.section(u'-', 0, 0).toLower());
  const QString game = file.section(u'-', -1);
  QStringList words;
  // YearOf reads the year back from the front of the title, so it has to stay the first word.
  if (!year.isEmpty()) words += year + u'年';
  words += tournament == tournaments.end() ? file : tournament->second;
  if (game.toInt() > 0) words += u"第%1局"_s.arg(game.toInt());
  if (game.startsWith(u'l')) words += u"循环赛"_s;
  return words.join(u' ');
}

void ReadResult(const QString& text, GameRecord& record) {
  record.winner = text.startsWith(u'B') ? 1 : text.startsWith(u'W') ? 2 : 0;
  // Points are kept in hundredths, as komi is: "B+3.5" gives 350. "W+R" has no number and gives 0
  // until the resignation below replaces it.
  record.points = qRound(Search(R"(^[BW]\+(\d+(\.\d+)?))", text).captured(1).toDouble() * 100);
  const bool resigned = Search(R"(\+R|resign)", text).hasMatch();
  if (resigned) record.points = GameRecord::ByResignation;
  // Resignation is tested first because its points value is a marker, not a score. A result with
  // neither a resignation nor a positive number counts as decided by an official.
  record.reason = resigned            ? KOBAChess::EER_OPP_RESIGN
                  : record.points > 0 ? KOBAChess::EER_CALCULATE_END
                                      : KOBAChess::EER_ADMIN_JUDGE;
}

// A file may go on with moves that belong elsewhere; the first one onto a stone shows where the game has
// ended.
void DropStrayMoves(GameRecord& record) {
  BoardData board;
  record.PositionAfter(0).Replay(&board);
  // The test plays the moves as it goes, so each one is judged on the board left by those before
  // it. Passes never reach the board, and a refusal other than an occupied point doesn't end the
  // game.
  const auto stray = std::ranges::find_if(record.moves, [&board](const GoMove& move) {
    int taken;
    board.SetCurrStone(move.color);
    return !move.IsPass() && board.PutStone(move.x, move.y, taken) == PutStoneResult::PUTSTONE_OCCUPIED;
  });
  record.moves.erase(stray, record.moves.end());
}

GameRecord Read(const QFileInfo& file, qint64 id) {
  SgfGame game = SgfGame::Read(QString::fromLatin1(ReadWholeFile(file.filePath())));
  GameRecord record;
  record.id = id;
  record.type = GameRecord::Tournament;
  record.onlyDayKnown = true;
  record.title = Title(file.completeBaseName(), Search(R"(\d{4})", game["DT"]).captured());
  record.black = Professional(game["PB"], game["BR"]);
  record.white = Professional(game["PW"], game["WR"]);
  // "1971-05-12,13" yields its first day. A bare "1971" is no full date and leaves the end time
  // unset, though the title still gets the year.
  if (const QDate day = QDate::fromString(game["DT"].left(10), Qt::ISODate); day.isValid())
    record.endTime = QDateTime(day, QTime(10, 0)).toSecsSinceEpoch();
  record.komi = game["KM"].isEmpty() ? 550 : qRound(game["KM"].toDouble() * 100);
  record.handicap = record.komi == 0 ? 1 : 0;
  record.setup = std::move(game.setup);
  record.moves = std::move(game.moves);
  DropStrayMoves(record);
  ReadResult(game["RE"], record);
  return record;
}

int YearOf(const GameRecord& game) {
  return game.title.section(u'年', 0, 0).toInt();
}

// Many records name a title or nothing in place of a rank. The player's game of the nearest year may know it;
// otherwise it stays 0, which screens and files leave out.
void FillInRanks(std::vector<GameRecord>& games) {
  // All known ranks are gathered before any gap is filled, so a filled-in rank never serves as the
  // source for another.
  std::map<QString, std::map<int, int>> ranks;  // by name and year
  for (const GameRecord& game : games)
    for (const GameRecord::Side* side : {&game.black, &game.white})
      if (side->grade != 0) ranks[side->name][YearOf(game)] = side->grade;
  for (GameRecord& game : games)
    for (GameRecord::Side* side : {&game.black, &game.white}) {
      // A name without any known rank must be skipped: indexing would create an empty map, and
      // there would be no nearest year to read.
      if (side->grade != 0 || !ranks.contains(side->name)) continue;
      const auto distance = [year = YearOf(game)](const auto& known) { return std::abs(known.first - year); };
      // With ranks known for 1965 and 1972, a game of 1970 takes the one of 1972. At equal
      // distance the earlier year wins, as the map is in order of years.
      side->grade = std::ranges::min_element(ranks[side->name], {}, distance)->second;
    }
}

}  // namespace

const std::vector<GameRecord>& All() {
  static const std::vector<GameRecord> games = [] {
    std::vector<GameRecord> read;
    for (const QFileInfo& file : Files()) read.push_back(Read(file, kFirstId + std::ssize(read)));
    FillInRanks(read);
    // Sorting comes after the ids are given, so a place in this list says nothing about an id.
    // Being stable, it keeps the files' order within a year.
    std::ranges::stable_sort(read, std::greater(), YearOf);
    return read;
  }();
  return games;
}

const GameRecord* Find(qint64 id) {
  // This check keeps the dereference below valid, since every listed file has exactly one record.
  // It also spares reading all the games for an id that is none of theirs.
  if (FileOf(id).isEmpty()) return nullptr;
  return &*std::ranges::find(All(), id, &GameRecord::id);
}

QString FileOf(qint64 id) {
  return id >= kFirstId && id - kFirstId < Files().size() ? Files()[id - kFirstId].filePath() : QString();
}

}  // namespace pro_games
