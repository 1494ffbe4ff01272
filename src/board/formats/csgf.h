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

  static QString LadToString(const ChessData& chessdata, const Game& gameinfo);
  static bool SGF2LDChessData(const QString& sgfdata, ChessData& chessdata, Game& gameinfo);
  // One line with its variations, from nSite (behind its "(") through its ")"; nSite is then behind that.
  static SetPieceBranchPtr MakeBranch(const QString& sgfdata, int& nSite);

  static QString BuildPutStoneString(StoneColor stoneColor, int x, int y);  // ";B[dd]"
  static QString BuildStoneString(StoneColor stoneColor, int x, int y);     // ";AB[dd]"
  static QString GradeString(int grade);
  static int StringGrade(const QString& strGrade);  // 0 when unknown
};
