// The web services of the record library: lists, search, one record's text, favourites and deletion.

#include <algorithm>
#include <set>

#include "engine/literals.h"
#include "service/analysis/commentary.h"
#include "service/records/pro_games.h"
#include "service/records/record_store.h"
#include "service/records/search_words.h"

namespace {

using Records = RecordStore::Records;

// The values of the request's `type`. SubPages sends some of them to the client as `fetchtype`.
enum RecordListType {
  kOwnGames = 1,
  kProfessionalGames = 2,
  kGamesOfAPlayer = 4,
  kBroadcastGames = 5,
  kCommentedGames = 6,
  kRecentGamesOfAName = 7,
  kGamesWithPrograms = 8,
  kKeptGames = 9,
};
enum FavouriteOperation { kListFavourites = 1, kAddFavourite = 2, kRemoveFavourite = 3 };
constexpr int kRecordRefused = -1, kTooManyFavourites = -10;
// Limits the found players too, not just the records.
constexpr int kLongestRecordPage = 70;

Json RecordResult(int result) {
  return Json::MakeMap({{"result", result}});
}

class Library {
 public:
  explicit Library(Service& service) : service_(service), records_(service) {}

  Json List(const WebRequest& request) const { return Listed(Select(request), Viewer(request)); }
  Json SubPages(const WebRequest& request) const;
  Json SearchPlayers(const WebRequest& request) const;
  void Fetch(const WebRequest& request, std::function<void(const WebReply&)> reply) const;
  Json Favourite(const WebRequest& request);
  Json Delete(const WebRequest& request);

 private:
  // The sign is what follows the first space of the header: of "X abc" it is "abc".
  qint64 Viewer(const WebRequest& request) const {  // nobody, unless his sign says who
    return service_.players().UidOfSign(
        QString::fromLatin1(request.headers.value("authorization")).section(u' ', 1));
  }
  static Records PageOf(const Records& all, const RecordStore::Page& page);
  // Favourites and deletion take the sign from a field of the request, not from the header.
  qint64 Signer(const WebRequest& request) const {
    return service_.players().UidOfSign(request.Field(u"sign"_s));
  }
  std::optional<GameRecord> Find(qint64 viewer, qint64 id) const;
  Records Select(const WebRequest& request) const;
  Records GamesOf(const QString& name, qint64 viewer, RecordStore::Page page) const;
  Json Listed(const Records& records, qint64 viewer) const;

  Service& service_;
  RecordStore records_;
};

// --- Lists ---

Records Library::PageOf(const Records& all, const RecordStore::Page& page) {
  Records found;
  // A page starts behind the record with the id `after`, or at the front if that is 0. The flag is
  // raised after the record has been looked at, so it isn't repeated: of 9, 7, 5, 3 with `after` 7
  // and a count of 2, the page is 5, 3. An id that isn't in the list gives an empty page.
  bool reached = page.after == 0;
  for (const GameRecord& record : all) {
    if (reached && std::ssize(found) < page.count && (!page.takes || page.takes(record)))
      found.push_back(record);
    reached |= record.id == page.after;
  }
  return found;
}

// An account may have a professional's name. Its games come first, as the newer ones.
Records Library::GamesOf(const QString& name, qint64 viewer, RecordStore::Page page) const {
  if (name.isEmpty()) return {};
  Records found;
  // If the last page ended with a professional game, the account's games have all been listed and
  // are skipped. Otherwise they go on from `after`, and the collection then starts at its front,
  // where an id from the account's games would find nothing.
  if (!pro_games::Find(page.after)) {
    const Player* player = service_.players().FindByName(name);
    if (player && records_.Shows(player->uid, viewer)) found = records_.PlayedBy(player->uid, page);
    page.after = 0;
  }
  // The collection fills up what the account's games left of the page: 65 of 70 leave room for 5,
  // and a full page for none.
  page.count -= static_cast<int>(found.size());
  // Equal length turns the search for words into one for the whole name, so a longer name that
  // contains it isn't taken.
  const auto isNamed = [&name](const GameRecord::Side& side) {
    return side.name.size() == name.size() && HasSearchWords(side.name, name);
  };
  // Replaces the filter that came with the page, so the request's search words don't narrow down
  // the collection here.
  page.takes = [&](const GameRecord& game) { return isNamed(game.black) || isNamed(game.white); };
  std::ranges::move(PageOf(pro_games::All(), page), std::back_inserter(found));
  return found;
}

Records Library::Select(const WebRequest& request) const {
  const qint64 viewer = Viewer(request);
  const int asked = request.Field(u"fetchnum"_s).toInt();
  // The two fields are joined, so either of them alone gives the search words.
  const QString words = request.Field(u"searchkey"_s) + request.Field(u"recordkey"_s);
  // A `fetchnum` of 200 gives 70 records, but one that is missing or 0 sets no limit. The filter
  // holds references to this method's variables, so the page must not outlive the call.
  const RecordStore::Page page{
      request.Field(u"lastCode"_s).toLongLong(),
      asked > 0 ? std::min(asked, kLongestRecordPage) : std::numeric_limits<int>::max(),
      [&](const GameRecord& record) { return record.Mentions(words) && records_.IsVisible(record, viewer); }};
  // The owner's uid, if his games may be shown to this viewer; otherwise the list is empty,
  // without an error.
  const auto ownedBy = [&](const QString& field) {
    const qint64 owner = request.Field(field).toLongLong();
    return owner != 0 && records_.Shows(owner, viewer) ? std::optional(owner) : std::nullopt;
  };
  switch (request.Field(u"type"_s).toInt()) {
    case kOwnGames:
      if (const auto owner = ownedBy(u"dstuid"_s)) return records_.PlayedBy(*owner, page);
      return {};
    case kGamesOfAPlayer:
    case kRecentGamesOfAName:
      return GamesOf(request.Field(u"username"_s), viewer, page);
    case kProfessionalGames:
    case kBroadcastGames:
      return PageOf(pro_games::All(), page);
    case kCommentedGames:
      Commentary(service_).Prepare();
      return PageOf(Commentary::Games(), page);
    case kGamesWithPrograms:
      return records_.WithPrograms(page);
    case kKeptGames:
      // An owner who is missing or hides his games leads to a search among everybody's kept games,
      // and that needs words. The page's filter still leaves out what the viewer may not see.
      if (const auto owner = ownedBy(u"recorderuid"_s)) return records_.KeptBy(*owner, page);
      return words.isEmpty() ? Records() : records_.KeptByAnybody(page);
    default:
      return {};
  }
}

Json Library::Listed(const Records& records, qint64 viewer) const {
  // Fetched once for the whole list; a record's `favorite` is then how often its id occurs there.
  const std::vector<qint64> favourites = records_.Favourites(viewer);
  Json list = Json::MakeList();
  for (const GameRecord& record : records)
    list.Append(record.Header().Set(u"favorite"_s, std::ranges::count(favourites, record.id)));
  return RecordResult(0).Set(u"chesslist"_s, list);
}

// The collection is divided by tournaments and by the players who have most games in it.
Json Library::SubPages(const WebRequest& request) const {
  constexpr int kCollection = 1, kByName = 1, kByWords = 2, kGamesForAPage = 40;
  Json pages = Json::MakeList();
  const auto add = [&pages](int list, int keyType, const QString& key, const QString& title) {
    pages.Append(Json::MakeMap({{"fetchtype", QString::number(list)},
                                {"keytype", QString::number(keyType)},
                                {"key", key},
                                {"title", title}}));
  };
  // Other types have a single page, the games with programs, with no words to search for.
  if (request.Field(u"type"_s).toInt() != kCollection) {
    add(kGamesWithPrograms, kByWords, {}, u"陪练的对局"_s);
    return RecordResult(0).Set(u"cfglist"_s, pages);
  }
  std::set<QString> tournaments;
  std::map<QString, int> games;
  for (const GameRecord& game : pro_games::All()) {
    // In a title with a year the tournament is the second word: of "2001年 A B" it is A. The set
    // keeps one of each.
    if (game.title.contains(u'年')) tournaments.insert(game.title.section(u' ', 1, 1));
    ++games[game.black.name], ++games[game.white.name];
  }
  for (const QString& tournament : tournaments) add(kProfessionalGames, kByWords, tournament, tournament);
  // These keys come back as `username` and must match a whole name, while those of the tournaments
  // come back as search words.
  for (const auto& [name, count] : games)
    if (count >= kGamesForAPage) add(kRecentGamesOfAName, kByName, name, name);
  return RecordResult(0).Set(u"cfglist"_s, pages);
}

Json Library::SearchPlayers(const WebRequest& request) const {
  const QString words = request.Field(u"searchkey"_s);
  Json list = Json::MakeList();
  for (const auto& [uid, player] : service_.players().All()) {
    const bool named = HasSearchWords(player.name, words) || HasSearchWords(player.englishName, words);
    // Without words nobody is found, rather than everybody. An account without a time of
    // registration is left out.
    if (named && !words.isEmpty() && player.registerTime != 0 && list.Size() < kLongestRecordPage)
      list.Append(
          Json::MakeMap({{"uid", uid}, {"username", player.name}, {"englishname", player.englishName}}));
  }
  return RecordResult(0).Set(u"playerlist"_s, list);
}

// --- One record ---

std::optional<GameRecord> Library::Find(qint64 viewer, qint64 id) const {
  // The commented games come first, and for them it doesn't matter who is looking; FindFor gets
  // the viewer.
  if (const GameRecord* commented = Commentary::Find(id)) return *commented;
  return records_.FindFor(viewer, id);
}

void Library::Fetch(const WebRequest& request, std::function<void(const WebReply&)> reply) const {
  // Holds its own copy of `reply`, since the commentary may call it after Fetch has returned.
  const auto send = [reply](const GameRecord& record) {
    reply(RecordResult(0).Set(u"chess"_s, record.Sgf()));
  };
  const auto record = Find(Viewer(request), request.Field(u"chessid"_s).toLongLong());
  if (!record) return reply(RecordResult(kRecordRefused));
  // A commented game goes through Commentary, which passes the record on to `send`; the others are
  // answered at once.
  record->commented ? Commentary(service_).Write(*record, send) : send(*record);
}

Json Library::Favourite(const WebRequest& request) {
  const qint64 uid = Signer(request), id = request.Field(u"chessid"_s).toLongLong();
  // Without a valid sign the operation is 0, which falls through to the refusal below.
  const int operation = uid ? request.Field(u"opttype"_s).toInt() : 0;
  if (operation == kListFavourites) {
    Records favourites;
    // A favourite that can't be found any more is left out of the answer but stays stored.
    for (const qint64 favourite : records_.Favourites(uid))
      if (const auto record = Find(uid, favourite)) favourites.push_back(*record);
    return Listed(favourites, uid);
  }
  // A record that this user can't find isn't added, and ends in the refusal of the next line.
  if (operation == kAddFavourite && Find(uid, id))
    return RecordResult(records_.AddFavourite(uid, id) ? 0 : kTooManyFavourites);
  if (operation != kRemoveFavourite) return RecordResult(kRecordRefused);
  // The record isn't looked up first, so that a favourite whose record is gone can be removed as
  // well.
  records_.RemoveFavourite(uid, id);
  return RecordResult(0);
}

// One that is gone already was deleted by a request whose answer got lost.
Json Library::Delete(const WebRequest& request) {
  const QString id = request.Field(u"chessid"_s);
  const qint64 uid = Signer(request);
  // Remove is tried first, and the record is looked up only if that fails. One that still exists
  // then wasn't this user's to delete, and is refused.
  return uid && (records_.Remove(id.toLongLong(), uid) || !records_.Find(id.toLongLong()))
             ? RecordResult(0).Set(u"chessid"_s, id)
             : RecordResult(kRecordRefused);
}

}  // namespace

void AddLibrary(Service& service) {
  RecordStore(service).DefineTables();
  const QString services = u"/cgi-bin/CommonMobileCGI/"_s, records = u"/brisaapp"_s + services;
  // A Library is built for each request. `operation` is generic because some of the methods are
  // const and some aren't.
  const auto serve = [&service](const QString& path, auto operation) {
    service.Web(path, [&service, operation](const WebRequest& request) {
      return (Library(service).*operation)(request);
    });
  };
  serve(records + u"KOBAFetchChessList"_s, &Library::List);
  serve(records + u"KOBAFetchChessCfg"_s, &Library::SubPages);
  serve(records + u"KOBASearchChess"_s, &Library::SearchPlayers);
  serve(records + u"KOBAFavoriteChess"_s, &Library::Favourite);
  // The same operation answers under both prefixes.
  serve(services + u"KOBA_FavoriteChess"_s, &Library::Favourite);
  serve(services + u"KOBA_DeleteChess"_s, &Library::Delete);
  // Has to be able to answer later, as the text of a commented game comes through a callback.
  service.WebLater(records + u"KOBAFetchChess"_s, [&service](const WebRequest& request, const auto& reply) {
    Library(service).Fetch(request, reply);
  });
}
