#pragma once

#include <QObject>

#include "board/rooms/local_room.h"
#include "engine/singleton.h"
#include "ui/shell/awaited_page.h"

// The two players of a game.
struct PCChessBookPlayerInfo {
  QString blackName, blackAvatar, whiteName, whiteAvatar;
  qint64 blackUid = 0, whiteUid = 0;
  int blackGrade = 0, whiteGrade = 0;
  int clienttype = 1;
};

// The one way from a record's header to its screen.
class PCChessBookManager : public QObject, public SingletonBase<PCChessBookManager> {
 public:
  void OpenNewChessBook(const PCChessBookPtr& book, bool isJingjie);  // downloads it
  void OpenChessBook(const PCChessBookPtr& book, bool isJingjie);  // only when its room isn't there any more

  // An explained game and the plain record of the same id have a room and a screen each.
  static QString BookId(qint64 id, bool isJingjie);
  // The room of a downloaded text; none when the text is no whole record.
  static std::shared_ptr<ChessbookRoom> MakeRoom(const PCChessBookPtr& book, bool isJingjie,
                                                 const QString& sgf);
  static PCChessBookPlayerInfo GetPCChessBookPlayerInfoFromGameInfo(const Game& game);

 private:
  struct Opening {
    PCChessBookPtr book;
    bool isJingjie;
    quint32 asker;
    int attempts = 8;     // besides the first
    bool isLate = false;  // the load ring is gone, and the player was promised that it opens by itself
    AwaitedPage page;
  };
  void Download(const std::shared_ptr<Opening>& opening);
  static void Open(const Opening& opening, const QString& text);

  std::shared_ptr<Opening> awaited_;                      // behind the load ring: what he pressed last
  std::map<QString, std::shared_ptr<Opening>> promised_;  // by BookId
};
