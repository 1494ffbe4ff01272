#pragma once

#include <QObject>
#include <QString>

#include <vector>

#include "engine/singleton.h"
#include "platform/adapter/native_record.h"

// Records in the shape in which the native adapter reports them. The library doesn't use them: it asks the
// web service.

struct chessboolPlayerInfo {
  quint32 dwUin = 0;
  int iAccount = 0, iDan = 0, iCountry = 0, iNickLen = 0, iPlayerColor = 0;
  QString szNick;
};

struct Chessbook {
  quint64 ullChessID = 0;
  int iChessType = 0, iChessTime = 0, iChessRule = 0, iChessLine = 0, iPlayTotalTime = 0, iMathID = 0;
  int iPlayerNum = 0, iPlayResult = 0, iGameType = 0, iChessDescLen = 0, iChessSgfLen = 0;
  QString szChessDesc;
  std::vector<chessboolPlayerInfo> m_chessboolPlayerInfo;
};

struct chessbookTitle {  // a record's place in a list
  quint64 ullChessID = 0;
  int iChessTime = 0, iFavoriteTime = 0, iChessLabelLen = 0, iFavoriteFlag = 0;
  QString szChessLabel;
};

struct QueryChessSgf {
  quint64 ullChessID = 0;
  int iChessTxtSigLen = 0, iChessSgfLen = 0;
  QString szChessTxtSig, szChessSgf;
};

namespace NEXAMessage {
using namespace native_layout;
inline constexpr NativeType MsgQueryChessSgf{
    "MsgQueryChessSgf",
    {U64("ullChessID"), I32("iChessTxtSigLen"), Bytes("szChessTxtSig", 40, "iChessTxtSigLen"),
     I32("iChessSgfLen"), Bytes("szChessSgf", 4096, "iChessSgfLen")}};
}  // namespace NEXAMessage

struct StViewQueryChess {  // a page
  int iStartIndex = 0, iStepNum = 0;
};
struct T2UMsgQueryPlayerChessRsp {
  int iResultID = 0;
  qint16 nDescLen = 0;
  QString szDesc;
};
using MarqueeData = StViewQueryChess;
using StViewQueryRankList = StViewQueryChess;

// A record and its title stand at the same place of their lists. Each Add… reads as many elements as its
// count says, and no more than it is given.
class ChessBookList {
 public:
  using Elements = std::vector<NativeRecord>;

  int total = 0, startidx = 0, stepidx = 0;
  int iChessInfoNum = 0, iChessTitleNum = 0, iChessSgfNum = 0;
  std::vector<Chessbook> m_bookList;
  std::vector<chessbookTitle> m_bochessTitle;
  std::vector<QueryChessSgf> m_QueryChessSgfList;

  void AddChessIDInfo(const Elements& ids, bool clear);
  void AddFavoriteChessbook(const Elements& favorites, bool clear);
  void AddQueryChessTitle(const Elements& headers, bool clear);
  void AddQueryChessSgf(const Elements& attachments, bool clear);
  void AddChessbook(const Chessbook& book);  // in place of one with its id

  int FindChessbook(quint64 id) const;  // -1 when there is none
  bool DelChessbookID(quint64 id);
  void SetFavoriteFlag(quint64 id);  // turns it over
  int GetbookListCount() const { return static_cast<int>(m_bookList.size()); }
  int GetchessTitleListCount() const { return static_cast<int>(m_bochessTitle.size()); }
  void Reset();
};

// The signed-in player's three lists.
class ChessBookManage : public QObject, public SingletonBase<ChessBookManage> {
 public:
  static constexpr int STEPNUM = 10;  // records in a page

  void Init();

  ChessBookList& GetChessBook() { return m_ChessBook; }
  ChessBookList& GetFaverateList() { return m_FaverateList; }
  ChessBookList& GetFaverateDate() { return m_Faverate; }

 private:
  ChessBookList m_ChessBook, m_FaverateList, m_Faverate;
};
