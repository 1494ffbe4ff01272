#pragma once

#include <QHash>
#include <QString>

#include <optional>

#include "engine/dispatcher.h"
#include "engine/singleton.h"

// The small requests about records and their players that travel as events of a context.

struct SearchPlayerChessReq {
  int type = 0;
  qint64 lastCode = 0;
  QString userName;
};

struct DeleteRecordChessReq {
  quint32 uin = 0, uid = 0;
  int accounttype = 0, clienttype = 0, gameid = 0, srctype = 0;
  QString chessid;
};

enum class RecordCommandEvent { FetchPCChessPlayerInfoRspCmd = 4 };
enum class ChessBookListCommandEvent { GetPCChessHeaderUrlRspCmd = 15 };

void FetchPCPlayerInfoRspCommand(Dispatcher& context, const QVariant& data);
void GetFavoriteChessReqCommand(const QString& lastCode);
void GetPCChessHeaderUrlRspCommand(Dispatcher& context, const QVariant& data);

// The addresses of players' heads; the first one told of a player stays.
class UidHeaderUrlDic : public SingletonBase<UidHeaderUrlDic> {
 public:
  void Add(qint64 uid, const QString& url) {
    if (!urls_.contains(uid)) urls_.insert(uid, url);
  }
  std::optional<QString> Find(qint64 uid) const {
    return urls_.contains(uid) ? std::optional(urls_[uid]) : std::nullopt;
  }

 private:
  QHash<qint64, QString> urls_;
};
