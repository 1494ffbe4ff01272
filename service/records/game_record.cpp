/*
 * Turns a game record into the forms others need: a header for lists, JSON for the store, and a
 * full SGF text with remarks and alternatives; and reads stored JSON and SGF text back. One walk
 * over the header fields serves writing and reading, so both use the same names. The stones travel
 * through JSON as bare SGF nodes, written by the same helpers as the full text and read by
 * SgfGame::Read. Remarks and alternatives go only into the full text, so a record that comes back
 * from JSON has none.
 */
#include "service/records/game_record.h"

#include <QDateTime>
#include <QRect>

#include <algorithm>

#include "board/formats/csgf.h"
#include "board/formats/sgf_text.h"
#include "engine/literals.h"
#include "service/core/china_time.h"
#include "service/core/players.h"
#include "service/records/search_words.h"

namespace {

QString SgfColor(StoneColor color) {
  return color == StoneColor::SC_BLACK ? u"B"_s : u"W"_s;
}

// Backslashes and brackets would need escaping inside a value, so their full-width forms take
// their place. This is one-way: reading doesn't turn them back.
QString SgfValue(QString text) {
  return u'[' + text.replace(u'\\', u"＼"_s).replace(u'[', u"［"_s).replace(u']', u"］"_s) + u']';
}

// A pass is written as an empty value, as SGF has it.
QString SgfPoint(const GoMove& move) {
  return SgfValue(move.IsPass() ? QString() : MakerCoordinate(move.x, move.y));
}

// With the prefix A the moves become stones that are set up, AB or AW, each in a node of its own.
QString SgfNodes(const std::vector<GoMove>& moves, const QString& prefix = {}) {
  QString text;
  for (const GoMove& move : moves) text += u';' + prefix + SgfColor(move.color) + SgfPoint(move);
  return text;
}

// The two special values of points are tested before its sign. Otherwise points are hundredths:
// 350 for black gives B+3.5, and anything not above zero counts as a resignation.
QString SgfResult(const GameRecord& record) {
  if (record.winner == 0) return u"draw"_s;
  const QString margin = record.points == GameRecord::ByTime            ? u"T"_s
                         : record.points == GameRecord::ByDisconnection ? u"F"_s
                         : record.points > 0 ? QString::number(record.points / 100.0)
                                             : u"R"_s;
  return SgfColor(static_cast<StoneColor>(record.winner)) + u'+' + margin;
}

// The main line runs through the first group of each fork; the alternatives follow, the last one first.
QString SgfMoves(const GameRecord& record) {
  // A fork opens a group before the main move and leaves it open; the text kept in alternatives
  // begins with the bracket that closes it. With forks at stones 2 and 3 this gives 1(2(3)(other
  // 3))(other 2). Prepending is what makes the inner group close first.
  QString text, alternatives;
  int number = 0;
  for (const GoMove& move : record.moves) {
    // Only stones are numbered, from 1. A pass neither raises the number nor gets a remark.
    const auto found = move.IsPass() ? record.remarks.end() : record.remarks.find(++number);
    const GameRecord::Remark remark = found == record.remarks.end() ? GameRecord::Remark() : found->second;
    if (!remark.instead.empty()) {
      text += u'(';
      alternatives.prepend(u")\n("_s + SgfNodes({remark.instead.front()}) + u'C' +
                           SgfValue(remark.insteadText) +
                           SgfNodes({remark.instead.begin() + 1, remark.instead.end()}) + u')');
    }
    text += SgfNodes({move});
    if (!remark.text.isEmpty()) text += u'C' + SgfValue(remark.text);
    // Breaks the line after every tenth stone. A pass leaves the number as it is and may add
    // another break, which means nothing between nodes.
    if (number % 10 == 0) text += u'\n';
  }
  return text + alternatives;
}

// Calls visit(key, field) for the values that lists show and the store keeps under the same names.
template <class Record, class Visit>
void HeaderFields(Record& record, Visit visit) {
  // Record may be const or not: Header reads the fields through these references and FromJson
  // assigns to them. A field added here is therefore both written and read back.
  visit(u"chessid"_s, record.id);
  visit(u"gametype"_s, record.type);
  visit(u"title"_s, record.title);
  visit(u"boardsize"_s, record.size);
  visit(u"handicap"_s, record.handicap);
  visit(u"komi"_s, record.komi);
  visit(u"winner"_s, record.winner);
  visit(u"point"_s, record.points);
  visit(u"reason"_s, record.reason);
  visit(u"recorderuid"_s, record.recorder);
  for (const auto& [color, side] :
       {std::pair(u"black"_s, &record.black), std::pair(u"white"_s, &record.white)}) {
    visit(color + u"uid"_s, side->uid);
    visit(color + u"nick"_s, side->name);
    visit(color + u"enname"_s, side->englishName);
    visit(color + u"dan"_s, side->grade);
    visit(color + u"country"_s, side->country);
    visit(color + u"gender"_s, side->gender);
    visit(color + u"occ"_s, side->occupation);
  }
}

}  // namespace

// Without an English name the ordinary one is used, so lists needn't check for an empty one.
GameRecord::Side GameRecord::Side::Of(const Player& player) {
  return {player.uid,       player.name,    player.englishName.isEmpty() ? player.name : player.englishName,
          player.grade,     player.country, player.gender,
          player.occupation};
}

// Passes don't count, in line with the numbers that remarks are kept under.
int GameRecord::Stones() const {
  return static_cast<int>(moves.size() - std::ranges::count_if(moves, &GoMove::IsPass));
}

// Under Chinese rules komi is stored at half its size: 375 / 50 gives 7.5, where otherwise 650 /
// 100 gives 6.5.
GoPosition GameRecord::PositionAfter(int stones) const {
  GoPosition position{size, komi / (chineseRule ? 50.0 : 100.0), setup,
                      handicap > 1 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK};
  for (const GoMove& move : moves) {
    // Stops at the first stone beyond those asked for, so passes before it are still included, and
    // the side to move is the one that really played next. If the game has no more stones, all
    // moves are taken and the turn goes to the opponent of the last.
    if (!move.IsPass() && stones-- == 0) {
      position.next = move.color;
      break;
    }
    position.moves.push_back(move);
    position.next = ChessUtil::GetOpponentStone(move.color);
  }
  return position;
}

// Each word must occur in the title or a name, but different words may be found in different ones.
// Without any words every record matches.
bool GameRecord::Mentions(const QString& words) const {
  const auto isMentioned = [this](const QString& word) {
    return std::ranges::any_of(
        std::array{&title, &black.name, &white.name, &black.englishName, &white.englishName},
        [&](const QString* text) { return HasSearchWords(*text, word); });
  };
  return std::ranges::all_of(words.simplified().split(u' ', Qt::SkipEmptyParts), isMentioned);
}

Json GameRecord::Header() const {
  Json header = Json::MakeMap();
  HeaderFields(*this, [&](const QString& key, const auto& value) { header.Set(key, value); });
  header.Set(u"rule"_s, chineseRule ? 1 : 2);
  header.Set(u"movenum"_s, Stones());
  // The colour of the first stone actually played; the handicap decides only if there is none.
  header.Set(u"firstcolor"_s, static_cast<int>(PositionAfter(0).next));
  header.Set(u"commenttype"_s, commented ? 1 : 0);
  const QString form = onlyDayKnown ? u"yyyy-MM-dd"_s : u"yyyy-MM-dd HH:mm:ss"_s;
  header.Set(u"endtime"_s, endTime ? ChinaTime(endTime, form) : QString());
  return header;
}

// The client lays the handicap stones by itself and passes over those of the first node, where every other
// program needs them. It takes the column first only from a text with this AP.
QString GameRecord::Sgf() const {
  // Properties with an empty value are left out below. That is how an unknown date disappears, and
  // the rank of a player who has neither uid nor grade.
  const std::pair<const char*, QString> properties[] = {
      {"SZ", QString::number(size)},
      {"GN", title},
      {"DT", endTime ? ChinaTime(endTime, u"yyyy-MM-dd"_s) : QString()},
      {"PB", black.name},
      {"PW", white.name},
      {"BR", black.uid || black.grade ? CSGF::GradeString(black.grade) : QString()},
      {"WR", white.uid || white.grade ? CSGF::GradeString(white.grade) : QString()},
      {"KM", QString::number(komi / 100.0)},
      {"HA", QString::number(handicap)},
      {"RU", chineseRule ? u"Chinese"_s : u"Japanese"_s},
      {"RE", SgfResult(*this)},
  };
  QString text = u"(;GM[1]FF[4]CA[UTF-8]AP[vespra]"_s;
  for (const auto& [key, value] : properties)
    if (!value.isEmpty()) text += QLatin1String(key) + SgfValue(QString(value).replace(u';', u'；'));
  // Handicap stones go into the first node as one AB with many values. Any other setup gets a node
  // for each stone, with its own colour.
  if (handicap > 1 && !setup.empty()) {
    text += u"AB";
    for (const GoMove& stone : setup) text += SgfPoint(stone);
  } else {
    text += SgfNodes(setup, u"A"_s);
  }
  return text + u'\n' + SgfMoves(*this) + u')';
}

// The stones are bare nodes without the enclosing brackets, which is enough for Read, as it looks
// only at properties and at the first closing bracket.
Json GameRecord::ToJson() const {
  return Header()
      .Set(u"end"_s, endTime)
      .Set(u"program"_s, withProgram)
      .Set(u"stones"_s, QString(SgfNodes(setup, u"A"_s) + SgfNodes(moves)));
}

GameRecord GameRecord::FromJson(const Json& json) {
  GameRecord record;
  // The type of each field picks the conversion: text stays text, and everything else is read as
  // an integer of that type.
  HeaderFields(record, [&]<class T>(const QString& key, T& value) {
    if constexpr (std::is_same_v<T, QString>)
      value = json[key].ToText();
    else
      value = json[key].template ToInteger<T>();
  });
  // Undoes the coding of Header, where 1 is Chinese and 2 is not.
  record.chineseRule = json["rule"].ToInt() == 1;
  record.endTime = json["end"].ToLong();
  record.withProgram = json["program"].ToBool();
  SgfGame game = SgfGame::Read(json["stones"].ToText());
  record.setup = std::move(game.setup);
  record.moves = std::move(game.moves);
  return record;
}

// The main line ends with the first group that closes.
SgfGame SgfGame::Read(const QString& text) {
  using Token = SgfScanner::Token;
  // A value that can't be read becomes (-1, -1), which lies outside the board and so ends as a
  // pass, like any point beyond BS_MAX. The pass keeps its colour, so the order of turns isn't
  // lost.
  const auto stone = [](QStringView value, bool black) {
    const StoneColor color = black ? StoneColor::SC_BLACK : StoneColor::SC_WHITE;
    const QPoint at = PaserCoordinate(value).value_or(QPoint(-1, -1));
    return QRect(0, 0, BS_MAX, BS_MAX).contains(at) ? GoMove{at.x(), at.y(), color} : GoMove::Pass(color);
  };
  SgfGame game;
  SgfScanner scanner(text);
  for (Token token; (token = scanner.Next()) != Token::End && token != Token::Close;) {
    if (token != Token::Property) continue;
    if (scanner.Is(u"B") || scanner.Is(u"W")) {
      game.moves.push_back(stone(scanner.First(), scanner.Is(u"B")));
    } else if (scanner.Is(u"AB") || scanner.Is(u"AW")) {
      for (const QStringView value : scanner.Values()) game.setup.push_back(stone(value, scanner.Is(u"AB")));
    } else {
      // The first value of a property stays. Later nodes may repeat a name, such as a comment,
      // without replacing what the first one said.
      game.properties.try_emplace(scanner.Name().toString(), scanner.First().trimmed().toString());
    }
  }
  return game;
}

// Gives an empty text for a property that is missing, so it can't be told from one that is there
// but empty.
QString SgfGame::operator[](const char* property) const {
  const auto found = properties.find(QString::fromLatin1(property));
  return found == properties.end() ? QString() : found->second;
}
