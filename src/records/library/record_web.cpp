/*
 * Talks to the record web service in two ways. Lists and searches are posted with a callback of
 * their own and may overlap. Favourites and deletions are answered by shared events that don't
 * name their request, so they wait in changes_, whose front is the one under way. Each answer
 * removes the front, sends the next change and then calls the callback of the one answered. Init
 * must run before the first change, or no answer would ever move the queue.
 */
#include "records/library/record_web.h"

#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/callbacks.h"
#include "http/core/http_request.h"
#include "state/player_login_data_mgr.h"

void RecordWeb::Init() {
  for (const QString& event : {u"OnNEXACGICollectOrCancelFavoriteChessRsp"_s, u"OnNEXACGIRecordChess"_s})
    Msgs::Inst().Reg(event, this, &RecordWeb::OnChangeReply);
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {
    // Without this, resize would add an empty change that was never sent, and later ones would
    // wait behind it.
    if (changes_.empty()) return;
    // The front has to stay: without it, its answer would be taken for that of the next player's
    // first change. Its callback is emptied, so nothing is noted for the wrong player.
    changes_.resize(1);  // whose answer is still to come
    changes_.front().done = [](int) {};
  });
}

// --- Lists ---

void RecordWeb::Post(const char* service, const Json& form, QObject* owner, Reply done) {
  const QString url =
      GameUrlConfigManager::Inst().CGI_QPRootUrl + u"/cgi-bin/CommonMobileCGI/"_s + QLatin1String(service);
  HttpRequest::Inst().Request(
      HttpRequest::PostUrlencoded, url, form, owner,
      [done = std::move(done)](const QString& text) { done(Json::Parse(text.toUtf8())); });
}

Json RecordWeb::ListForm(const QString& type) {
  return Json::MakeMap({{"type", type}, {"fetchnum", kPage}, {"srcuid", Session::Inst().uid}});
}

void RecordWeb::FetchSubPages(int type, QObject* owner, Reply done) {
  Post("KOBAFetchChessCfg", Json::MakeMap({{"type", type}, {"srcuid", Session::Inst().uid}}), owner,
       std::move(done));
}

void RecordWeb::SearchPlayers(const QString& words, QObject* owner, Reply done) {
  Post("KOBASearchChess", Json::MakeMap({{"srcuid", Session::Inst().uid}, {"searchkey", words}}), owner,
       std::move(done));
}

void RecordWeb::AskForFavorites(const QString& lastCode) {
  const Session& session = Session::Inst();
  CGIMaker::WWWGetFavoriteChessList(session.uid, session.info.OpenId, session.info.OpenKey, lastCode, 1);
}

// --- Changes ---

void RecordWeb::SetFavorite(const PCChessBookPtr& book, bool favorite, QObject* owner, Result done) {
  // Runs when the change's turn comes, so the session is read then and not when it was queued.
  const auto send = [id = book->id, favorite] {
    const Session& session = Session::Inst();
    CGIMaker::WWWCollectOrClearFavoriteChess(session.uid, session.info.OpenId, session.info.OpenKey,
                                             QString::number(id), favorite ? u"2"_s : u"3"_s);
  };
  // Only the caller's callback is tied to the owner. The header and the recent list are updated on
  // success even if the owner is gone, and before the caller hears of it.
  Queue({send, [book, favorite, done = TiedTo(owner, std::move(done))](int result) {
           if (result == 0) {
             book->isFavorate = favorite;
             XmlSetting::Inst().InitZuijin(QString::number(Session::Inst().uid));
             XmlSetting::Inst().SetFavorite(book->id, favorite);
           }
           done(result);
         }});
}

void RecordWeb::Delete(qint64 id, QObject* owner, Result done) {
  constexpr int kGameId = 369, kSourceType = 101;
  const auto send = [id] {
    const Session& session = Session::Inst();
    CGIMaker::WWWDeleteRecord(PlayerLoginDataMgr::Inst().GetLoginDataUin(), session.uid,
                              session.info.AccountType, session.info.ClientType, kGameId, kSourceType, id);
  };
  Queue({send, [this, id, done = TiedTo(owner, std::move(done))](int result) {
           const Session& session = Session::Inst();
           // A deleted record is also taken off the favourites. This post has its own callback, so
           // it needs no place in the queue; its outcome is ignored, and it belongs to this object
           // because the caller's owner may be gone.
           if (result == 0)
             Post("KOBAFavoriteChess",
                  Json::MakeMap({{"uid", session.uid},
                                 {"chessid", id},
                                 {"opttype", 3},
                                 {"openid", session.info.OpenId},
                                 {"openkey", session.info.OpenKey}}),
                  this, [](const Json&) {});
           done(result);
         }});
}

void RecordWeb::Queue(Change change) {
  changes_.push_back(std::move(change));
  // A size of 1 means that nothing was under way; otherwise OnChangeReply sends this change later.
  if (changes_.size() == 1) SendNext();
}

void RecordWeb::SendNext() {
  if (!changes_.empty()) changes_.front().send();
}

void RecordWeb::OnChangeReply(const Args& args) {
  if (changes_.empty()) return;
  const Result done = std::move(changes_.front().done);
  changes_.pop_front();
  // Must come before done: if done queued a change into the empty queue, Queue would send it, and
  // a SendNext after that would send it again.
  SendNext();
  const Json reply = Json::Parse(Arg<QString>(args, 0).toUtf8());
  // A reply that is no map gives -10001; a map without a result gives -1.
  done(reply.IsMap() ? ResultOf(reply) : kNoAnswer);
}
