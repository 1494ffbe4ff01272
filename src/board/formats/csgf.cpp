// Game records. Problems are in csgf_problems.cpp.
#include "board/formats/csgf.h"
#include "engine/literals.h"

#include <QFileInfo>
#include <QRegularExpression>

#include "board/formats/sgf_header.h"
#include "board/formats/sgf_text.h"
#include "engine/clock.h"
#include "engine/storage/files.h"
#include "foundation/log.h"

namespace {

using enum StoneColor;

// Tells that the column comes first in the points of a game record. Without it the service's records have the
// line first.
const QString kColumnFirst = u"AP[vespra]"_s;
const QString kWriter = u"AP[GNU Go:3.8]"_s;

QString Letter(StoneColor color) {
  return color == SC_BLACK ? u"B"_s : u"W"_s;
}

QString ResultText(const Game& game) {
  StoneColor winner;
  int points;
  if (!game.GetResult(winner, points)) return {};
  if (!ChessUtil::IsStone(winner)) return u"draw"_s;
  return Letter(winner) + u'+' + (points == -1 ? u"R"_s : QString::number(std::abs(points) / 100.0, 'f', 1));
}

QString WithComment(const QString& comment) {
  return comment.isEmpty() ? QString() : CSGF::BuildCommentString(comment);
}

// An entry that only carries marks is no move.
QString WriteMove(const SetPiece& move, const QString& comment) {
  return move.IsStone() ? CSGF::BuildPutStoneString(move.side, move.x, move.y) + WithComment(comment)
                        : QString();
}

// Passes aren't kept as moves, but a reader must learn whose turn it is at the end. `next` is the colour that
// would move without one when the line has no stone.
QString WriteClosingPass(const SetPieceBranch& line, StoneColor next) {
  for (const SetPiecePtr& move : line)
    if (move->IsStone()) next = ChessUtil::GetOpponentStone(move->side);
  const bool passed = ChessUtil::IsStone(next) && line.currStone == ChessUtil::GetOpponentStone(next);
  return passed ? u';' + Letter(next) + u"[]"_s : QString();
}

QString WriteVariation(const SetPieceBranch& variation) {
  QString moves;
  for (const SetPiecePtr& move : variation)
    moves += WriteMove(*move, moves.isEmpty() ? variation.desc : QString());
  return u"\r\n("_s + moves + WriteClosingPass(variation, SC_NONE) + u')';
}

// Reads the moves of a game record: the main line runs through the first group of every fork, the
// alternatives follow it, those of the innermost fork first. Of a variation's own variations the first one
// counts as its continuation, the others are passed over.
class GameReader {
 public:
  GameReader(QStringView text, qsizetype start, bool columnFirst, SetPieceData& tree)
      : scanner_(text, start), columnFirst_(columnFirst), tree_(tree), line_(tree._mainBranch.get()) {}

  bool Read() {
    for (;;) {
      const SgfScanner::Token token = scanner_.Next();
      if (token != SgfScanner::Token::Property) EndNode();
      switch (token) {
        case SgfScanner::Token::Open:
          OnOpen();
          break;
        case SgfScanner::Token::Close:
          if (depth_ == 0) return whole_;
          --depth_;
          onMainLine_ = false;
          line_ = nullptr;
          round_ = 0;
          break;
        case SgfScanner::Token::Property:
          OnProperty();
          break;
        case SgfScanner::Token::Node:
          break;
        case SgfScanner::Token::End:
          return whole_;
      }
    }
  }

 private:
  // A node's comment may stand before its move.
  void EndNode() {
    const std::optional<QString> comment = std::exchange(comment_, {});
    if (comment && line_ && !line_->empty()) (onMainLine_ ? line_->back()->comment : line_->desc) = *comment;
  }

  void OnOpen() {
    if (onMainLine_) {
      // Nothing can take the place of the first move.
      forks_.push_back(line_->empty() ? 0 : line_->size() + 1);
    } else if (round_ == 0 && depth_ < forks_.size()) {
      forks_.resize(depth_ + 1);
      round_ = forks_[depth_];
    }
    ++depth_;
  }

  void OnProperty() {
    if (scanner_.Is(u"B")) return OnMove(SC_BLACK);
    if (scanner_.Is(u"W")) return OnMove(SC_WHITE);
    if (scanner_.Is(u"AB")) return AddStone(*tree_._initBranch, SC_BLACK);
    if (scanner_.Is(u"AW")) return AddStone(*tree_._initBranch, SC_WHITE);
    if (scanner_.Is(u"C")) comment_ = scanner_.Text();
    if (onMainLine_ || !line_ || line_->empty()) return;
    if (scanner_.Is(u"TR")) AddMark(ReferencePointType::RPT_TRIANGLE);
    if (scanner_.Is(u"LB")) AddMark(ReferencePointType::RPT_ALPHABET);
  }

  void OnMove(StoneColor color) {
    int index;
    if (!line_ && round_ > 0) line_ = tree_.CreateBranch(round_, index, BRANCH_COMMENT);
    if (!line_) return;
    const bool pass = NamesPass(scanner_.First()) && !scanner_.Cut();
    if (!pass) AddStone(*line_, color);
    line_->currStone = ChessUtil::GetOpponentStone(color);
  }

  std::optional<QPoint> Point() {
    const std::optional<QPoint> point = PaserCoordinate(scanner_.First());
    if (!point) whole_ = false;
    return point && !columnFirst_ ? point->transposed() : point;
  }
  void AddStone(SetPieces& list, StoneColor color) {
    if (const auto point = Point()) list.push_back(std::make_shared<SetPiece>(point->x(), point->y(), color));
  }
  void AddMark(ReferencePointType type) {
    if (const auto point = Point()) line_->back()->referencePoints.push_back({point->x(), point->y(), type});
  }

  SgfScanner scanner_;
  const bool columnFirst_;
  SetPieceData& tree_;
  bool whole_ = true;
  bool onMainLine_ = true;
  std::optional<QString> comment_;  // of the node being read
  SetPieceBranch* line_;            // being read
  int round_ = 0;                   // of the variation being read
  size_t depth_ = 0;                // open groups
  std::vector<int> forks_;          // by depth: the round that the groups opened there begin with
};

}  // namespace

// Brackets and parentheses would end a value or a line, and a lone backslash would hide the end.
QString CSGF::DealSpecialString(QString srcString) {
  return srcString.remove(u'[').remove(u']').remove(u'(').remove(u')').replace(u'\\', u"\\\\"_s);
}

QString CSGF::BuildCommentString(const QString& comment) {
  return u"C["_s + DealSpecialString(comment) + u']';
}

QString CSGF::BuildGameInfoString(const Game& gameinfo, int nSize, int nKomi, int nHandicap,
                                  bool bChineseRule) {
  const GameRule& rule = gameinfo.rule();
  const auto name = [](const GameUserInfoPtr& player) {
    return DealSpecialString(QString::fromStdString(player->nickname()));
  };
  const std::pair<QStringView, QString> properties[] = {
      {u"GM", u"1"_s},
      {u"FF", u"4"_s},
      {u"SZ", QString::number(nSize)},
      {u"GN", u"GNU Go 3.8"_s},
      {u"DT", Clock::Inst().Now().toString(u"yyyy-MM-dd"_s)},
      {u"PB", name(gameinfo.GetBlackPlayer())},
      {u"PW", name(gameinfo.GetWhitePlayer())},
      {u"BR", GradeString(gameinfo.GetBlackPlayer()->grade())},
      {u"WR", GradeString(gameinfo.GetWhitePlayer()->grade())},
      {u"KM", QString::number(nKomi)},
      {u"HA", QString::number(nHandicap)},
      {u"RU", bChineseRule ? u"Chinese"_s : u"Japanese"_s},
      {u"AP", u"GNU Go:3.8"_s},
      {u"RE", ResultText(gameinfo)},
      {u"TM", QString::number(rule.totalTime())},
      {u"TC", QString::number(rule.countdownCount())},
      {u"TT", QString::number(rule.countdownTime())},
  };
  QString text(u';');
  for (const auto& [key, value] : properties) text.append(key).append(u'[').append(value).append(u']');
  return text;
}

QString CSGF::BuildPutStoneString(StoneColor stoneColor, int x, int y) {
  return u';' + Letter(stoneColor) + u'[' + MakerCoordinate(x, y) + u']';
}

QString CSGF::BuildStoneString(StoneColor stoneColor, int x, int y) {
  return u";A"_s + Letter(stoneColor) + u'[' + MakerCoordinate(x, y) + u']';
}

QString CSGF::ChessData2SGF(const ChessData& chessdata, const Game& gameinfo) {
  const SetPieceData& tree = chessdata.setPieceData();
  if (!tree.GetCurrBranch()) return {};
  const BoardData& board = chessdata.boardData();
  QString text =
      u'(' + BuildGameInfoString(gameinfo, board.Size(), board.komi(), board.handicap(), board.chineseRule());
  for (const SetPiecePtr& stone : *tree._initBranch)
    if (ChessUtil::IsStone(stone->side)) text += BuildStoneString(stone->side, stone->x, stone->y);

  SetPieceBranch line;
  tree.CopyMergedToBranch(line, 0);
  const auto variationsAt = [&](int round) {
    const bool main = tree.GetBranchRound() == 0 && round > 1 && round <= line.size();
    return main ? tree._branches.find(round) : nullptr;
  };
  for (int round = 1; round <= line.size(); ++round) {
    const SetPieceBranchArrayPtr variations = variationsAt(round);
    if (variations && !variations->empty()) text += u"\r\n(";
    text += WriteMove(*line[round - 1], line[round - 1]->comment);
  }
  text += WriteClosingPass(line, board.handicap() < 2 ? SC_BLACK : SC_WHITE) + u')';
  for (int round = line.size(); round > 1; --round) {
    const SetPieceBranchArrayPtr variations = variationsAt(round);
    if (!variations || variations->empty()) continue;
    for (const SetPieceBranchPtr& variation : *variations) text += WriteVariation(*variation);
    text += u')';
  }
  return text;
}

QString CSGF::GetHeaderString(const QString& sgf, int& index) {
  // In a handicap game the first move is White's; a record may have none.
  static const QRegularExpression kEnd(uR"([\s(]*;[BW]\[|\)\s*$)"_s);
  index = static_cast<int>(sgf.indexOf(kEnd, 1));
  return sgf.left(index);
}

QString CSGF::MakeMainBranchEx(const SetPieceData& tree) {
  const SetPieceBranch& line = *tree._mainBranch;
  QString moves, variations;
  for (int round = 1; round <= line.size(); ++round) {
    const SetPieceBranchArrayPtr others = round > 1 ? tree._branches.find(round) : nullptr;
    if (others && !others->empty()) {
      moves += u'(';
      QString fork;
      for (const SetPieceBranchPtr& variation : *others) fork += BranchToString(*variation);
      variations.prepend(fork + u')');  // the innermost fork closes first
    }
    moves += MakeSetPiece(*line[round - 1]);
  }
  return moves + u')' + variations;
}

QString CSGF::ChessToSGF(const ChessData& chessdata) const {
  int index;
  return GetHeaderString(m_sgf, index) + MakeMainBranchEx(chessdata.setPieceData());
}

bool CSGF::SaveSGF(const QString& filename, const ChessData& chessdata, const Game& gameinfo) {
  // The file names its order of letters, so that LoadSGF gives back the same points.
  return WriteFileSafely(filename,
                         ChessData2SGF(chessdata, gameinfo).replace(kWriter, kColumnFirst).toUtf8());
}

bool CSGF::LoadSGF(const QString& filename, ChessData& chessdata, Game& gameinfo, int chesstype) {
  Log::Info(u"LoadSGF: "_s + filename);
  const bool sane = QFileInfo(filename).size() <= qint64{4} * kMaxRecordLength;
  m_sgf = sane ? QString::fromUtf8(ReadWholeFile(filename)) : QString();
  return chesstype == PROBLEM ? SGF2LDChessData(m_sgf, chessdata, gameinfo)
                              : SGF2ChessData(m_sgf, chessdata, gameinfo);
}

bool CSGF::SGF2ChessData(const QString& sgfdata, ChessData& chessdata, Game& gameinfo) {
  m_sgf = sgfdata;
  bool whole = BeginRecord(sgfdata, chessdata, gameinfo);
  // What stands in the root node besides the header isn't part of a game record.
  const qsizetype start = sgfdata.indexOf(u';', 2);
  if (start >= 0 && sgfdata.size() <= kMaxRecordLength)
    whole &= GameReader(sgfdata, start, sgfdata.contains(kColumnFirst), chessdata.setPieceData()).Read();
  chessdata.postFromProto(0);
  return whole;
}
