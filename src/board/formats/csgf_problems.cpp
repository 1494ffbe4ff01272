// Problem records: a position, and answers as groups within groups.
#include <QList>

#include "board/formats/csgf.h"
#include "board/formats/sgf_header.h"
#include "board/formats/sgf_text.h"
#include "engine/literals.h"

namespace {

using enum StoneColor;
using Token = SgfScanner::Token;

// Far above any real problem; every walk through a tree is recursive.
constexpr int kMaxDepth = 256;

// Only the first value counts.
bool ReadMove(SetPieceBranch& line, const SgfScanner& property, StoneColor color) {
  // The turn passes even if the point turns out to be unreadable.
  line.currStone = ChessUtil::GetOpponentStone(color);
  const auto point = PaserCoordinate(property.First());
  // A pass is tested before the point, so a value that would satisfy both is a pass. A value that
  // was cut off doesn't count as one.
  if (NamesPass(property.First()) && !property.Cut()) {
    line.push_back(std::make_shared<SetPiece>(SetPiece::Pass(color)));
  } else if (point) {
    line.push_back(std::make_shared<SetPiece>(point->x(), point->y(), color));
  } else {
    return false;
  }
  return true;
}

// The comments and marks of a node. They go to the line's last move when the node ends, since they may stand
// before the node's own move.
class NodeNotes {
 public:
  // In ";B[dd]C[one]C[two]" the move gets "one" and the line's description becomes "two". An empty
  // comment is skipped and doesn't count as the first.
  void Read(const SgfScanner& property) {
    marks_.append(PaserReferencePoints(property));
    if (!property.Is(u"C") || property.First().isEmpty()) return;
    // The writer closes every variation with its description, as a second comment of the last node. That must
    // not cost the move its own one, which may mark it as the right answer.
    (commented_ ? description_ : comment_) = property.Text();
    commented_ = true;
  }

  // May run more than once for a node, as every opening group calls it: texts replace only when
  // there is a new one, and marks are added. Notes that come before any move of the line are
  // dropped.
  void GiveTo(SetPieceBranch& line) {
    if (!line.empty()) {
      if (!comment_.isEmpty()) line.back()->comment = comment_;
      if (!description_.isEmpty()) line.desc = description_;
      line.back()->referencePoints.append(marks_);
    }
    comment_ = description_ = QString();
    marks_.clear();
  }

  // Called at ";" alone and not from GiveTo. A group can stand between a move's comment and the
  // description, as in ";B[dd]C[one](...)C[two]"; the second must still be taken for the
  // description.
  void BeginNode() { commented_ = false; }

 private:
  QString comment_, description_;
  ReferencePoints marks_;
  bool commented_ = false;
};

// Setup stones behind the root node become entries of the main line itself; in a variation AB and
// AW aren't read as stones.
bool ReadProperty(SetPieceBranch& line, NodeNotes& notes, const SgfScanner& property, bool main) {
  if (property.Is(u"B")) return ReadMove(line, property, SC_BLACK);
  if (property.Is(u"W")) return ReadMove(line, property, SC_WHITE);
  if (main && property.Is(u"AB")) return PaserSetPiece(property, SC_BLACK, line);
  if (main && property.Is(u"AW")) return PaserSetPiece(property, SC_WHITE, line);
  notes.Read(property);
  return true;
}

// Through the ")" that ends the line.
bool ReadLine(SetPieceBranch& line, SgfScanner& scanner, int depth) {
  NodeNotes notes;
  for (;;) {
    const Token token = scanner.Next();
    if (token == Token::Property) {
      if (!ReadProperty(line, notes, scanner, depth == 0)) return false;
      continue;
    }
    // Whatever isn't a property ends the node or interrupts it with a group, so its notes must
    // reach the last move before the line grows.
    notes.GiveTo(line);
    if (token == Token::Close || token == Token::End) return true;
    if (token == Token::Node) {
      notes.BeginNode();
      continue;
    }
    // Only an opening group is left here. The limit bounds the recursion, and reaching it gives up
    // the whole reading.
    if (depth == kMaxDepth) return false;
    auto variation = std::make_shared<SetPieceBranch>();
    const bool whole = ReadLine(*variation, scanner, depth + 1);
    // A group behind two moves is filed under round 3, the round of the move it stands in for. It
    // is attached before the failure is passed on, so that the part already read stays in the
    // tree.
    if (!variation->empty() || !variation->_branches.empty())
      line.AddBranch(line.size() + 1, variation, false);
    if (!whole) return false;
  }
}

// The root node. Its comment and marks go with the last setup stone. Gives where the node ends.
qsizetype ReadPosition(SgfScanner scanner, SetPieceData& tree, bool& whole) {
  // The scanner is a copy, and `end` stays behind the last property. The token that ends the node
  // is thus left for ReadLine, which needs it to see a group that opens at once. A move in the
  // root node already starts the main line.
  SetPieces& stones = *tree._initBranch;
  SetPiece notes;
  qsizetype end = scanner.At();
  for (; scanner.Next() == Token::Property; end = scanner.At()) {
    if (scanner.Is(u"AB")) whole &= PaserSetPiece(scanner, SC_BLACK, stones);
    if (scanner.Is(u"AW")) whole &= PaserSetPiece(scanner, SC_WHITE, stones);
    if (scanner.Is(u"B")) whole &= ReadMove(*tree._mainBranch, scanner, SC_BLACK);
    if (scanner.Is(u"W")) whole &= ReadMove(*tree._mainBranch, scanner, SC_WHITE);
    if (scanner.Is(u"C")) notes.comment = scanner.Text();
    notes.referencePoints.append(PaserReferencePoints(scanner));
  }
  if (!stones.empty()) {
    stones.back()->comment = notes.comment;
    stones.back()->referencePoints = notes.referencePoints;
  }
  return end;
}

// Calls BranchToString, which comes back here through MakeMainBranch; the text so follows the tree
// to its full depth.
QString WriteVariations(const SetPieceBranch& line, int round) {
  QString text;
  if (const SetPieceBranchArrayPtr variations = line._branches.find(round))
    for (const SetPieceBranchPtr& variation : *variations) text += CSGF::BranchToString(*variation);
  return text;
}

// The stones first, so that no mark or comment stands between the values of one colour.
QString WritePosition(const SetPieces& stones) {
  QString text, comment;
  ReferencePoints marks;
  StoneColor open = SC_NONE;
  for (const SetPiecePtr& stone : stones) {
    marks.append(stone->referencePoints);
    if (comment.isEmpty()) comment = stone->comment;
    if (!ChessUtil::IsStone(stone->side)) continue;
    // The name is written only when the colour changes: two black stones and a white one give
    // "AB[aa][bb]AW[cc]". Entries without a stone still hand over their marks and comment.
    if (stone->side != open) text += stone->side == SC_BLACK ? u"AB" : u"AW";
    open = stone->side;
    text += u'[' + MakerCoordinate(stone->x, stone->y) + u']';
  }
  return text + MakeRefPoints(marks) + (comment.isEmpty() ? QString() : MakeComment(comment));
}

}  // namespace

bool CSGF::SGF2LDChessData(const QString& sgfdata, ChessData& chessdata, Game& gameinfo) {
  bool whole = BeginRecord(sgfdata, chessdata, gameinfo);
  const qsizetype root = sgfdata.indexOf(u';');
  // Without a root node, or with a text that is too long, no moves are read, but the record is
  // still finished below.
  if (root >= 0 && sgfdata.size() <= kMaxRecordLength) {
    SetPieceData& tree = chessdata.setPieceData();
    SgfScanner answers(sgfdata, ReadPosition(SgfScanner(sgfdata, root + 1), tree, whole));
    whole &= ReadLine(*tree._mainBranch, answers, 0);
  }
  chessdata.postFromProto(1);
  return whole;
}

SetPieceBranchPtr CSGF::MakeBranch(const QString& sgfdata, int& nSite) {
  auto line = std::make_shared<SetPieceBranch>();
  // The clamp keeps a position outside the text from being used: -1 starts at 0.
  SgfScanner scanner(sgfdata, std::clamp<qsizetype>(nSite, 0, sgfdata.size()));
  // Depth 1 has the line read as a variation. The result isn't passed on: after a failure the
  // caller gets the moves read so far, and nSite is where reading stopped.
  ReadLine(*line, scanner, 1);
  nSite = static_cast<int>(scanner.At());
  return line;
}

SetPiecePtr CSGF::TransSetpiece(const QString& text, int nSite, StoneColor stc) {
  // Skips the colour letter and the bracket: in ";B[dd]" with nSite 1 the letters are taken from
  // 3.
  const auto point = PaserCoordinate(QStringView(text).mid(nSite + 2, 2));
  return point ? std::make_shared<SetPiece>(point->x(), point->y(), stc) : nullptr;
}

SetPieces CSGF::TransMultSetpiece(const QString& text, int nSite, int count, StoneColor stc) {
  SetPieces stones;
  // "[aa][bb]" splits into an empty piece, "aa]" and "bb]". A piece without its "]" was cut off by
  // `count` and is left out.
  for (const QStringView value : QStringView(text).mid(nSite, count).split(u'['))
    if (const auto point = PaserCoordinate(value.left(value.indexOf(u']'))); point && value.contains(u']'))
      stones.push_back(std::make_shared<SetPiece>(point->x(), point->y(), stc));
  return stones;
}

QString CSGF::MakeSetPiece(const SetPiece& setpiece) {
  if (!ChessUtil::IsStone(setpiece.side)) return {};
  return BuildPutStoneString(setpiece.side, setpiece.x, setpiece.y) +
         MakeRefPoints(setpiece.referencePoints) +
         (setpiece.comment.isEmpty() ? QString() : MakeComment(setpiece.comment));
}

QString CSGF::MakeMainBranch(const SetPieceBranch& branch) {
  QString text = WriteVariations(branch, 1);
  // Variations of round 1 come before the first move, those of round i + 2 behind the move at
  // index i. The line goes on after their groups, which is how ReadLine takes it.
  for (int i = 0; i < branch.size(); ++i) text += MakeSetPiece(*branch[i]) + WriteVariations(branch, i + 2);
  return text;
}

QString CSGF::BranchToString(const SetPieceBranch& branch) {
  // The description must come last, where NodeNotes expects it as the second comment.
  return u"\r\n("_s + MakeMainBranch(branch) + MakeComment(branch.desc) + u')';
}

QString CSGF::MakeHeader(const ChessData& chessdata, const Game& gameinfo) {
  // The parenthesis opened here is closed by LadToString.
  return u"(;CA[gb2312]SZ[%1]SE[%2]"_s.arg(chessdata.boardData().Size())
             .arg(gameinfo.Stone == SC_WHITE ? QChar(u'W') : QChar(u'B')) +
         WritePosition(*chessdata.setPieceData()._initBranch);
}

QString CSGF::LadToString(const ChessData& chessdata, const Game& gameinfo) {
  return MakeHeader(chessdata, gameinfo) + MakeMainBranch(*chessdata.setPieceData()._mainBranch) + u")\r\n"_s;
}
