#pragma once

#include <QPoint>

#include <optional>

#include "board/model/set_piece.h"

// What game records, problems and lessons have in common as text: nodes, groups, and properties with values
// in brackets. In a value a backslash stands before a "]" that doesn't end it, and before a backslash.

// Walks a text once, token by token, without copying it. What belongs to no token is passed over.
class SgfScanner {
 public:
  enum class Token { Node, Open, Close, Property, End };

  explicit SgfScanner(QStringView text, qsizetype at = 0) : text_(text), at_(at) {}
  Token Next();
  qsizetype At() const { return at_; }  // behind the last token

  // The last property; its values are views into the text.
  QStringView Name() const { return name_; }
  bool Is(QStringView name) const { return name_ == name; }
  const std::vector<QStringView>& Values() const { return values_; }
  QStringView First() const { return values_.front(); }
  QString Text() const;              // the first value without its escapes
  bool Cut() const { return cut_; }  // the text ended inside its last value

 private:
  void ReadValues();

  QStringView text_;
  qsizetype at_;
  QStringView name_;
  std::vector<QStringView> values_;
  bool cut_ = false;
};

qsizetype EndOfValue(QStringView text, qsizetype from);  // its "]"; -1 without one
QString Unescaped(QStringView value);
bool NamesPass(QStringView move);

// Two letters, the column first. They aren't held against any board: boards pass over what lies outside.
std::optional<QPoint> PaserCoordinate(QStringView value);
// Empty for a point that has no letters, which reads as a pass.
QString MakerCoordinate(int x, int y);

// Adds a stone for each value. False: one of them names no point.
bool PaserSetPiece(const SgfScanner& property, StoneColor color, SetPieces& stones);

// The properties LB, TR, SQ, CR and MA. Of a value that names no point nothing is kept; any other property
// gives nothing.
ReferencePoints PaserReferencePoints(const SgfScanner& property);
QString MakeRefPoints(const ReferencePoints& marks);
QString MakeComment(const QString& comment);
