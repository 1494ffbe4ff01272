/*
 * Builds the requests for chess records (searching, downloading, favourites, deletion) and reads
 * the deletion reply. Direct requests go out through Send or, for the plain download, through
 * Request with a callback; the relayed ones are returned as records. Toggling a favourite and
 * deleting exist in both ways and share a path helper, with a host put in front only for direct
 * requests. The last downloaded text is kept for DownloadRespone, and the session's sign goes into
 * the favourites and deletion paths.
 */
#include "foundation/config/game_url_config_manager.h"
#include "foundation/settings/app_data.h"
#include "http/cgi/cgi_addresses.h"
#include "http/cgi/cgi_parts.h"
#include "http/core/callbacks.h"

using namespace cgi;

namespace {

constexpr char kFavorites[] =
    "/cgi-bin/CommonMobileCGI/"
    "KOBA_FavoriteChess?uid={0}&opttype={1}&openid={2}&openkey={3}&lastCode={4}&sign={5}";
constexpr char kFavoritesFirstPage[] =
    "/cgi-bin/CommonMobileCGI/KOBA_FavoriteChess?uid={0}&opttype={1}&openid={2}&openkey={3}&sign={4}";
constexpr char kToggleFavorite[] =
    "/cgi-bin/CommonMobileCGI/"
    "KOBA_FavoriteChess?uid={0}&opttype={1}&openid={2}&openkey={3}&chessid={4}&sign={5}";
constexpr char kDelete[] =
    "/cgi-bin/CommonMobileCGI/"
    "KOBA_DeleteChess?uin={0}&uid={1}&accounttype={2}&clienttype={3}&gameid={4}&srctype={5}"
    "&chessid={6}&sign={7}";

QString& LastDownload() {
  static QString reply;
  return reply;
}

// The session's sign as a form value: a "+" of its Base64 would else arrive as a space.
QString EncodedSign() {
  QString sign;
  for (const char c : Session::Inst().sign.toUtf8()) {
    // The cast keeps isalnum defined for bytes above 127. Such bytes are escaped further down,
    // even if the locale takes them for letters. A sign of "a+b/c=" comes out as a%2bb%2fc%3d.
    const bool kept = isalnum(static_cast<quint8>(c)) || strchr("-_.!*()", c);
    if (c == ' ') {
      sign += '+';
    } else if (kept && static_cast<quint8>(c) < 128) {
      sign += QLatin1Char(c);
    } else {
      sign += QString::asprintf("%%%02x", static_cast<quint8>(c));
    }
  }
  return sign;
}

QString Records() {
  return Endpoints::Text(Endpoint::RecordsHost);
}
QString MainCgi() {
  return Endpoints::Text(Endpoint::CasualCgiHost);
}

QString TogglePath(qint64 uid, const QString& openid, const QString& openkey, const QString& chessid,
                   const QString& opttype) {
  // openkey and opttype are inserted as given; openid and chessid are escaped and the sign is
  // encoded.
  return Fill(kToggleFavorite, {N(uid), opttype, Typed(openid), openkey, Typed(chessid), EncodedSign()});
}

// The sign is inserted as given: WWWDeleteRecord passes it encoded, the other two callers pass the
// session's own text.
QString DeletePath(quint32 selfuin, quint32 uid, int accounttype, int clienttype, int gameid, int srctype,
                   qint64 chessid, const QString& sign) {
  return Fill(kDelete,
              {N(selfuin), N(uid), N(accounttype), N(clienttype), N(gameid), N(srctype), N(chessid), sign});
}

}  // namespace

// The three search methods send under the same id and log name, so the reply handler can't tell
// from the id which one asked. Here the grade limits and the uid are fixed at 0.
void CGIMaker::WWWSearchPlayerChessBookList(int type, qint64 lastCode, const QString& name) {
  Send(
      HttpRequest::Get, VantaToNEXA::CGIQueryPCChessManual, "WWWSearchPlayerChessBookList",
      Records() +
          Fill("/newqipu/requestQp?type={0}&lastCode={1}&GradeLow={2}&GradeHigh={3}&FindUserName={4}&uid={5}",
               {N(type), N(lastCode), "0", "0", ChessBookToBase64StringForUrl(name.toUtf8()), "0"}));
}

void CGIMaker::WWWSearchChessBookList(int type) {
  Send(HttpRequest::Get, VantaToNEXA::CGIQueryPCChessManual, "WWWSearchPlayerChessBookList",
       Records() + "/newqipu/requestqp/type/" + N(type));
}

void CGIMaker::WWWSearchChessBookList(int type, qint64 lastCode) {
  Send(HttpRequest::Get, VantaToNEXA::CGIQueryPCChessManual, "WWWSearchPlayerChessBookList",
       Records() + Fill("/newqipu/requestqp/type/{0}/lastCode/{1}", {N(type), N(lastCode)}));
}

void CGIMaker::WWWDownPlayerChessBook(const QString& ItemID, QObject* owner,
                                      std::function<void(const QString&)> done) {
  const QString url = GameUrlConfigManager::GetInstance().CGI_QPRootUrl +
                      Fill("/cgi-bin/CommonMobileCGI/KOBAFetchChess?uid={0}&chessid={1}&keepnewline=1",
                           {N(AppData::Inst().PCUid()), Typed(ItemID)});
  Log::RLog(MT::QiPu, "WWWDownPlayerChessBook url: " + url);
  // The owner is tied to done and not to the request, so the reply is stored and logged without
  // regard to the owner.
  HttpRequest::Inst().Request(HttpRequest::Get, url, {}, nullptr,
                              [done = TiedTo(owner, std::move(done))](const QString& reply) {
                                // Stored before done runs, so that DownloadRespone already gives
                                // this reply inside done.
                                LastDownload() = reply;
                                Log::Info("WWWDownPlayerChessBook ret: " + reply);
                                if (done) done(reply);
                              });
}

// The text is empty until a download has been answered. The result refers to the shared string,
// which the next reply replaces, so copy it to keep it.
const QString& CGIMaker::DownloadRespone() {
  return LastDownload();
}

// ItemID is put directly behind the configured address, which must therefore end where the id
// belongs.
void CGIMaker::WWWDownPlayerChessBookRichComment(const QString& ItemID) {
  Send(HttpRequest::Get, VantaToNEXA::CGIDownloadPCChessRichCommentManual,
       "WWWDownPlayerChessBookRichComment",
       GameUrlConfigManager::GetInstance().ChessBookRichCommentUrl + ItemID);
}

void CGIMaker::WWWGetFavoriteChessList(qint64 uid, const QString& openid, const QString& openkey,
                                       const QString& lastCode, int opttype) {
  // An empty lastCode or a single space asks for the first page, whose form has no lastCode at
  // all. With "88" the longer form is used and carries lastCode=88.
  const bool firstPage = lastCode.isEmpty() || lastCode == " ";
  const QString path =
      firstPage
          ? Fill(kFavoritesFirstPage, {N(uid), N(opttype), Typed(openid), openkey, EncodedSign()})
          : Fill(kFavorites, {N(uid), N(opttype), Typed(openid), openkey, Typed(lastCode), EncodedSign()});
  const QString url = GameUrlConfigManager::GetInstance().BrisaCGI_RootUrl + path;
  Log::Info("收藏Url=" + url);
  Send(HttpRequest::Get, VantaToNEXA::CGIQueryPCChessFavorite, "WWWGetFavoriteChessList", url, {}, MT::QiPu);
}

void CGIMaker::WWWCollectOrClearFavoriteChess(qint64 uid, const QString& openid, const QString& openkey,
                                              const QString& chessid, const QString& opttype) {
  Send(HttpRequest::Post, VantaToNEXA::CGIAddFavoritaChess, "WWWCollectOrClearFavoriteChess",
       MainCgi() + TogglePath(uid, openid, openkey, chessid, opttype), {}, MT::QiPu);
}

NativeRecord CGIMaker::CollectOrClearFavoriteChess(qint64 uid, const QString& openid, const QString& openkey,
                                                   const QString& chessid, const QString& opttype) {
  const QString path = TogglePath(uid, openid, openkey, chessid, opttype);
  Log::Info("CollectOrClearFavoriteChess host: " + path);
  return Relay(VantaToNEXA::CGICollectOrCancelFavoriteChessListReq, path, Encoding::Utf8);
}

void CGIMaker::WWWDeleteRecord(quint32 selfuin, quint32 uid, int accounttype, int clienttype, int gameid,
                               int srctype, qint64 chessid) {
  Send(
      HttpRequest::Post, VantaToNEXA::CGIDeleteRecordChess, "WWWDeleteRecord",
      MainCgi() + DeletePath(selfuin, uid, accounttype, clienttype, gameid, srctype, chessid, EncodedSign()));
}

NativeRecord CGIMaker::DeleteRecordChess(quint32 selfuin, quint32 uid, int accounttype, int clienttype,
                                         int gameid, int srctype, qint64 chessid) {
  return Relay(
      VantaToNEXA::CGIDeleteRecorChess,
      DeletePath(selfuin, uid, accounttype, clienttype, gameid, srctype, chessid, Session::Inst().sign),
      Encoding::Utf8);
}

// Sends the same path as DeleteRecordChess, but behind DebugURL(). Reply id and log name are those
// of WWWDeleteRecord, so the handler can't tell the two apart by id.
void CGIMaker::WWWGetDeleteRecordChess(quint32 selfuin, quint32 uid, int accounttype, int clienttype,
                                       int gameid, int srctype, qint64 chessid) {
  Send(HttpRequest::Post, VantaToNEXA::CGIDeleteRecordChess, "WWWDeleteRecord",
       DebugURL() +
           DeletePath(selfuin, uid, accounttype, clienttype, gameid, srctype, chessid, Session::Inst().sign));
}

void CGIMaker::GetDeleteRecordChess(const ReplyText& text, DeleteRecordChessRsp& record) {
  const Reply reply("GetDeleteRecordChess", text);
  record.result = -1;  // what can't be read must not pass for success
  if (!reply.Strict("result", &record.result)) return;
  Log::Info("GetDeleteRecordChess.result " + N(record.result));
  // Another result is passed on as it came and chessid isn't read, so chessid belongs to this
  // reply only when result is 0.
  if (record.result != 0) return;
  reply("chessid", &record.chessid);
  Log::Info("GetDeleteRecordChess: " + record.chessid);
  // Success needs an id too: result 0 with an empty chessid is turned into -1.
  if (record.chessid.isEmpty()) record.result = -1;
}
