#pragma once

#include "board/model/chess_data.h"
#include "board/rooms/game.h"

// Writes records as SGF text and reads them back. A game record has a header, setup stones, a main line and
// one level of variations; a problem has a position and a tree of answers of any depth. The readers know the
// shapes that the service and this client write and pass over everything else.
//
// Every reader resets the record and the header first. False: something couldn't be read; both then hold what
// could, and are fit for use.
class CSGF {
 public:
  enum ChessType : int { GAME_RECORD = 1, PROBLEM = 2 };

  QString m_sgf;  // the text last read by LoadSGF or SGF2ChessData

  // The main line with its variations; while a variation is shown, the moves up to its end.
  static QString ChessData2SGF(const ChessData& chessdata, const Game& gameinfo);
  // What services are sent: a character that UTF-8 can't carry is replaced.
  static QString ChessData2SGF_UTF8(const ChessData& chessdata, const Game& gameinfo) {
    return QString::fromUtf8(ChessData2SGF(chessdata, gameinfo).toUtf8());
  }
  static bool SaveSGF(const QString& filename, const ChessData& chessdata, const Game& gameinfo);
  bool LoadSGF(const QString& filename, ChessData& chessdata, Game& gameinfo, int chesstype);
  bool SGF2ChessData(const QString& sgfdata, ChessData& chessdata, Game& gameinfo);
  // The moves of a record under the header of the text last read, whose other properties are so kept.
  QString ChessToSGF(const ChessData& chessdata) const;
  static QString GetHeaderString(const QString& sgf, int& index);  // up to the first move, at `index`
  static QString MakeMainBranchEx(const SetPieceData& tree);

  static QString LadToString(const ChessData& chessdata, const Game& gameinfo);
  static QString MakeHeader(const ChessData& chessdata, const Game& gameinfo);  // with the position
  static QString MakeMainBranch(const SetPieceBranch& branch);                  // with its variations
  static QString BranchToString(const SetPieceBranch& branch);                  // the same, as a variation
  static QString MakeSetPiece(const SetPiece& setpiece);                        // with marks and comment
  static bool SGF2LDChessData(const QString& sgfdata, ChessData& chessdata, Game& gameinfo);
  // One line with its variations, from nSite (behind its "(") through its ")"; nSite is then behind that.
  static SetPieceBranchPtr MakeBranch(const QString& sgfdata, int& nSite);

  // The move of ";B[dd]" with nSite at its "B"; none when the letters name no point.
  static SetPiecePtr TransSetpiece(const QString& text, int nSite, StoneColor stc);
  // A stone for each value of the list "[aa][bb]" that takes `count` characters from nSite.
  static SetPieces TransMultSetpiece(const QString& text, int nSite, int count, StoneColor stc);

  // The header's properties, wherever in the text they stand; the board's go into the game's rule.
  static bool ParseGameInfoString(const QString& sgfdata, Game& gameinfo);
  // What lies between the first strFront from nStart on and the next strBehind; empty, or 0, without it.
  static QString GetValue(const QString& strData, const QString& strFront, const QString& strBehind,
                          int nStart);
  static int GetValueInteger(const QString& strData, const QString& strFront, const QString& strBehind,
                             int nStart);
  static float GetValueFloat(const QString& strData, const QString& strFront, const QString& strBehind,
                             int nStart);
  // "W+3.5", "B+R" (-0.01 points), "draw". False: the margin can't be read.
  static bool GetSGFResult(const QString& RE, int& winner, double& fPoint);

  static QString BuildGameInfoString(const Game& gameinfo, int nSize, int nKomi, int nHandicap,
                                     bool bChineseRule);
  static QString BuildCommentString(const QString& comment);
  static QString DealSpecialString(QString srcString);
  static QString BuildPutStoneString(StoneColor stoneColor, int x, int y);  // ";B[dd]"
  static QString BuildStoneString(StoneColor stoneColor, int x, int y);     // ";AB[dd]"
  static QString GradeString(int grade);
  static int StringGrade(const QString& strGrade);  // 0 when unknown
};
