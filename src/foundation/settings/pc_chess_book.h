#pragma once

#include <QMetaType>
#include <QString>

#include <memory>

enum class PCChessBookType { None = 0, SJJ = 1, YYS = 2, ZB = 4, JJ = 5, DS = 6, BS = 7, JiPu = 8 };
enum class CHESSBOOK_VISIBLE_T { ALL = 0, NONE = 1, ONLYFRIEND = 2 };

// The header of one stored game record, as every list of records shows it. Lists and the opened record's room
// share it by reference.
struct PCChessBook {
  qint64 id = 0;
  qint64 black_uid = 0;
  int blackGrade = 0;
  QString blackNickname, blackUsername;
  int blackCountry = 0;
  qint64 white_uid = 0;
  int whiteGrade = 0;
  QString whiteNickname, whiteUsername;
  int whiteCountry = 0;
  int resulttype = 0, resultvalue = 0;
  PCChessBookType gameType = PCChessBookType::None;  // values without a name occur
  int rounds = 0;
  int rulefirstsel = 0, rulekomi = 0, rulepiecesgiven = 0, playdetail = 0, ruletime = 0;
  QString date, desc;
  bool bBlackPaid = false, bWhitePaid = false;
  CHESSBOOK_VISIBLE_T blackVisible = CHESSBOOK_VISIBLE_T::ALL, whiteVisible = CHESSBOOK_VISIBLE_T::ALL;
  int rule = 0;  // 1: Chinese rules
  int handicap = 0;
  int winner = 0;  // 0 none, 1 black, 2 white
  int points = 0;  // margin; -1 resignation, -2 time-out, -3 disconnection
  int blackocc = 0, whiteocc = 0, blackgender = 0, whitegender = 0;
  int blackavatar = -2, whiteavatar = -2;  // -2: unknown
  QString blackavatarMd5, whiteavatarMd5;
  bool isFavorate = false;
  int clienttype = 0;
  int commenttype = 0;  // 1: carries commentary
  int isKairoOk = 0;
  int fuPanType = -1;  // kind of AI-review list it came from, -1 none
  bool isJingjie = false;
  int peoplenum = 0, zannum = 0, sharenum = 0, essentimes = 0, isZan = 0;
  int reason = 0;

  bool HasJieShuo() const { return commenttype == 1; }
  bool ShowKairoFuPan() const { return fuPanType >= 0; }
};
using PCChessBookPtr = std::shared_ptr<PCChessBook>;

Q_DECLARE_METATYPE(PCChessBookPtr)
