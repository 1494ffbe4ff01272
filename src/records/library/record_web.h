#pragma once

#include <QObject>
#include <QPointer>

#include <deque>
#include <functional>

#include "engine/args.h"
#include "engine/singleton.h"
#include "engine/text/json.h"
#include "foundation/settings/pc_chess_book.h"

// The record web service, as the lists use it. A callback ends with its owner.
class RecordWeb : public QObject, public SingletonBase<RecordWeb> {
 public:
  enum ListType {
    Own = 1,
    Professional = 2,
    OfAPlayer = 4,
    Broadcast = 5,
    Commented = 6,
    RecentOfAName = 7,
    KeptByHand = 9
  };
  static constexpr int kPage = 70, kMostFavorites = 50;
  static constexpr int kFailed = -1, kTooManyFavorites = -10;
  static constexpr int kNoAnswer = -10001;  // the change may have been made; it can be asked for again

  using Reply = std::function<void(const Json& reply)>;  // null when none came that can be read
  using Result = std::function<void(int result)>;

  void Init();

  static Json ListForm(const QString& type);  // for a page of the signed-in player; callers add to it
  static void FetchList(const Json& form, QObject* owner, Reply done) {
    Post("KOBAFetchChessList", form, owner, std::move(done));
  }
  static void FetchSubPages(int type, QObject* owner, Reply done);
  static void SearchPlayers(const QString& words, QObject* owner, Reply done);
  static int ResultOf(const Json& reply) { return reply["result"].ToInt(kFailed); }

  static void AskForFavorites(const QString& lastCode = {});  // "OnNEXACGIGetFavoriteChessListRsp" answers
  // Adds the record to the favourites or takes it out, and notes that in the header.
  void SetFavorite(const PCChessBookPtr& book, bool favorite, QObject* owner, Result done);
  void Delete(qint64 id, QObject* owner, Result done);

 private:
  // The replies of these two don't say what they answer, so one change is under way at a time, until its
  // exchange has ended.
  struct Change {
    std::function<void()> send;
    Result done;
  };
  static void Post(const char* service, const Json& form, QObject* owner, Reply done);
  void Queue(Change change);
  void SendNext();
  void OnChangeReply(const Args& args);

  std::deque<Change> changes_;
};
