// The support chat: one conversation for each player, with all moderators. Its pictures and videos lie on the
// media server (30067), as files in the service's folder.
#include <QCryptographicHash>
#include <QDateTime>
#include <QFile>
#include <QUuid>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "service/service_desk/moderators.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/messages/uploadsvr.pb.h"

namespace gm = proto::gm;

namespace {

// Stores support messages and uploaded files in two tables and answers the requests about them. A
// conversation goes by its player's uid, and OnSession admits that player and the moderators.
// Whether sender equals session tells which side wrote a message, and the unread flag is meant for
// the other side. An upload gathers in memory, packet by packet, until TakePacket gets the last
// one, writes the file and records its name. SaySupport then accepts that name in a message, and
// GivePacket hands the file out again in packets.
constexpr int kMediaServer = 30067, kMediaPacket = 102'400, kMostMediaPackets = 1000, kFilesADay = 20;

bool Moderates(Service& service, qint64 uid) {
  const Player* player = service.players().Find(uid);
  return player && player->IsModerator();
}

// --- Messages. Each is unread until the other side has marked it. ---

gm::GmChatMessage SupportMessageOf(const Store::Row& row) {
  gm::GmChatMessage message;
  message.set_seq(row.Number("seq"));
  message.set_session_uid(row.Number("session"));
  message.set_sender_uid(row.Number("sender"));
  message.set_content(row.Text("content").toStdString());
  message.set_time(row.Number("time"));
  message.set_msg_type(row.Int("type"));
  return message;
}

// A request about one conversation, from its player or a moderator. The handler gives the result.
template <class Request, class Response, class Handler>
void OnSession(Service& service, int messageId, Handler handler) {
  service.On<Request, Response>(
      ConstCfg::GM_SVR, messageId,
      [&service, handler](const Call& call, const Request& request, Response& response) {
        const qint64 session = request.session_uid();
        // Checked before the handler runs, so handlers can rely on the session being an existing
        // player's and the caller being that player or a moderator. An unknown session is refused
        // to moderators too.
        const bool may =
            service.players().Find(session) && (session == call.uid || Moderates(service, call.uid));
        response.set_result(may ? handler(call.uid, session, request, response) : kNoPrivilege);
      });
}

void ListSessions(Service& service, qint64 caller, gm::GmChatLoginResponse& response) {
  const bool moderates = Moderates(service, caller);
  // waiting counts the unread messages of the side opposite the caller: with 3 unread from the
  // player and 2 from moderators, a moderator gets 3 and the player 2. The inner query keeps 100
  // conversations, those with something waiting first, then the newest. The outer one puts them in
  // order from oldest to newest. A player gets only his own.
  for (const Store::Row& row :
       service.store().Rows("SELECT * FROM (SELECT session, MAX(rowid) AS last, SUM(unread AND (sender = "
                            "session) = ?) AS waiting FROM support_messages "
                            "WHERE ? OR session = ? GROUP BY session ORDER BY waiting > 0 DESC, last DESC "
                            "LIMIT 100) ORDER BY last",
                            {moderates, moderates, caller}))
    row.Number("waiting") ? response.add_uids(row.Number("session"))
                          : response.add_recent(row.Number("session"));
}

int SaySupport(Service& service, qint64 sender, qint64 session, const gm::GmChatSendMessageRequest& request) {
  constexpr int kUnfit = 1;
  constexpr int kLongest = 4000;  // as the client shows it
  Store& store = service.store();
  const QString content = QString::fromStdString(request.content());
  if (content.isEmpty() || content.size() > kLongest) return kUnfit;
  const QString file = Json::Parse(content.toUtf8())["ServerPath"].ToText();
  // Any type but 0 must name a file in ServerPath that the conversation's player uploaded. This
  // holds for a moderator's message too. For type 0 the parsed value isn't used.
  if (request.msg_type() != 0 &&
      !store.One("SELECT name FROM support_files WHERE name = ? AND owner = ?", {file, session}))
    return kUnfit;
  // Moderators share one unread flag, so an answer from one of them marks the player's messages as
  // read for all.
  if (sender != session)
    store.Run("UPDATE support_messages SET unread = 0 WHERE session = ? AND sender = session",
              {session});  // answered
  // seq counts within one conversation, and the table's UNIQUE refuses a number used twice there.
  // As it repeats between conversations, the new message is fetched below by its rowid.
  const qint64 seq = store.Number("SELECT MAX(seq) FROM support_messages WHERE session = ?", {session}) + 1;
  const qint64 id =
      store.Insert("INSERT INTO support_messages VALUES (?, ?, ?, ?, ?, ?, 1)",
                   {session, seq, sender, content, QDateTime::currentSecsSinceEpoch(), request.msg_type()});
  gm::GmChatMessageNotify notify;
  *notify.mutable_message() =
      SupportMessageOf(*store.One("SELECT * FROM support_messages WHERE rowid = ?", {id}));
  // The other moderators get an answer as well, so that all of them see the conversation go on.
  for (const auto& [uid, player] : service.players().All())
    if (uid != sender && (uid == session || player.IsModerator()))
      service.Push(uid, ConstCfg::GM_SVR, gm::MTID_GM_CHAT_MESSAGE_NOTIFY, notify);
  return 0;
}

// Keeps the order of the rows. Both callers sort by falling seq, so the newest message comes
// first.
int ListSupportMessages(const std::vector<Store::Row>& rows, gm::GmChatGetMessageResponse& response) {
  for (const Store::Row& row : rows) *response.add_messages() = SupportMessageOf(row);
  return 0;
}

// --- Files ---

struct MediaUploads {
  // md5 is that of the whole file as the client states it, and tells whether a packet belongs to
  // this upload or begins another. The map is sorted by packet index, so walking it joins the file
  // in order, and a packet sent twice replaces the first.
  struct Upload {
    std::string md5;
    std::map<int, QByteArray> packets;
  };
  std::map<qint64, Upload> ofPlayer;  // one at a time
};

QString MediaPath(const Service& service, const QString& name) {
  return service.DataFolder() + u"/support/"_s + name;
}

std::string Md5Hex(const QByteArray& bytes) {
  return QCryptographicHash::hash(bytes, QCryptographicHash::Md5).toHex().toStdString();
}

// The file is joined when the packet numbered count arrives, so that one must be sent last, while
// the others may come in any order.
int TakePacket(Service& service, qint64 uid, const UploadSvr::UploadVideoRequest& request,
               UploadSvr::UploadVideoResponse& response) {
  using namespace UploadSvr;
  const VideoData& data = request.video_data();
  const int count = data.package_count(), index = data.package_index();
  const QByteArray packet = QByteArray::fromStdString(data.file_content());
  const QString ending = QString::fromStdString(data.file_ext()),
                md5 = QString::fromStdString(request.client_file_md5());
  if (!u"mp4 avi mov jpg png gif"_s.split(u' ').contains(ending)) return UEC_FILE_NAME_ERROR;
  // A count of zero or less fails here as well, as no index fits it. 1000 packets limit a file to
  // 102,400,000 bytes.
  if (count > kMostMediaPackets || index < 1 || index > count) return UEC_PACKAGE_INDEX_ERROR;
  // Every packet but the last must be full: 250,000 bytes come as 102,400, 102,400 and 45,200.
  const bool fits =
      index < count ? packet.size() == kMediaPacket : !packet.isEmpty() && packet.size() <= kMediaPacket;
  if (!fits || Md5Hex(packet) != data.md5()) return UEC_FAILED;

  Store& store = service.store();
  // A file this player has already uploaded is answered with its stored name at the first packet.
  // This stands before the daily limit, so repeating a file works even when the limit is reached.
  if (const auto kept =
          store.One("SELECT name FROM support_files WHERE owner = ? AND md5 = ? AND name LIKE ?",
                    {uid, md5, u"%."_s + ending})) {
    response.set_server_file_name(kept->Text("name").toStdString());
    return UEC_RETRANSMISSION;
  }
  const qint64 now = QDateTime::currentSecsSinceEpoch();
  // Counts finished files of the last 24 hours, not of the calendar day. It is asked for each
  // packet, so a refused upload takes up no memory.
  if (store.Number("SELECT COUNT(*) FROM support_files WHERE owner = ? AND time > ?", {uid, now - 86400}) >=
      kFilesADay)
    return UEC_UPLOAD_COUNT_OVERFLOW;

  auto& uploads = service.State<MediaUploads>().ofPlayer;
  // Another md5 drops the packets gathered so far, which keeps a player to one upload at a time.
  if (uploads[uid].md5 != request.client_file_md5()) uploads[uid] = {request.client_file_md5(), {}};
  uploads[uid].packets[index] = packet;
  if (index < count) return UEC_SUCCESS;
  QByteArray file;
  for (const auto& [number, bytes] : uploads[uid].packets) file += bytes;
  uploads.erase(uid);
  // A missing packet isn't looked for; it shows here, as the sum no longer matches. The packets
  // are already gone by then, so the client has to send all of them again.
  if (Md5Hex(file) != request.client_file_md5()) return UEC_FAILED;
  // The name is 32 random hex digits. Only the ending comes from the request, and it has passed
  // the list above.
  const QString name = QUuid::createUuid().toString(QUuid::Id128) + u'.' + ending;
  // Written before the row is added, so a failed write leaves no name in the table without a file.
  if (!WriteFileSafely(MediaPath(service, name), file)) return UEC_WRITE_FILE_ERROR;
  store.Run("INSERT INTO support_files VALUES (?, ?, ?, ?)", {name, uid, md5, now});
  response.set_server_file_name(name.toStdString());
  return UEC_SUCCESS;
}

// The name is looked up, never joined to a folder as it came.
int GivePacket(Service& service, qint64 uid, const UploadSvr::DownloadVideoRequest& request,
               UploadSvr::DownloadVideoResponse& response) {
  const auto kept = service.store().One("SELECT * FROM support_files WHERE name = ?",
                                        {QString::fromStdString(request.server_file_name())});
  // An unknown name and another player's file get the same answer, so it doesn't tell whether the
  // file exists.
  if (!kept || (kept->Number("owner") != uid && !Moderates(service, uid)))
    return UploadSvr::UEC_FILE_NAME_ERROR;
  QFile file(MediaPath(service, kept->Text("name")));
  // Rounds up: 250,000 bytes give 352,399 / 102,400, so 3 packets. A file gone from the folder has
  // size 0 and so no valid index.
  const int count = static_cast<int>((file.size() + kMediaPacket - 1) / kMediaPacket),
            index = request.package_index();
  if (index < 1 || index > count) return UploadSvr::UEC_PACKAGE_INDEX_ERROR;
  // The index counts from 1, so packet 3 starts at byte 204,800.
  if (!file.open(QIODevice::ReadOnly) || !file.seek(qint64{index - 1} * kMediaPacket))
    return UploadSvr::UEC_FAILED;
  UploadSvr::VideoData& data = *response.mutable_video_data();
  data.set_package_count(count);
  data.set_package_index(index);
  data.set_file_content(file.read(kMediaPacket).toStdString());
  return UploadSvr::UEC_SUCCESS;
}

}  // namespace

void AddSupportChat(Service& service) {
  using namespace proto::gm;
  Store& store = service.store();
  store.Define(
      "support_messages (session INTEGER, seq INTEGER, sender INTEGER, content TEXT, time INTEGER, type "
      "INTEGER, unread INTEGER, UNIQUE (session, seq))");
  store.Define("support_files (name TEXT PRIMARY KEY, owner INTEGER, md5 TEXT, time INTEGER)");

  service.On<GmChatLoginRequest, GmChatLoginResponse>(
      ConstCfg::GM_SVR, MTID_GM_CHAT_LOGIN,
      [&](const Call& call, const auto&, auto& response) { ListSessions(service, call.uid, response); });
  OnSession<GmChatSendMessageRequest, GmChatSendMessageResponse>(
      service, MTID_GM_CHAT_SEND_MESSAGE, [&](qint64 caller, qint64 session, const auto& request, auto&) {
        return SaySupport(service, caller, session, request);
      });
  // caller != session is true for a moderator and picks the player's messages; for the player it
  // picks the moderators'. Fetching leaves them unread until they are marked or a moderator
  // answers.
  OnSession<GmChatGetUnreadMessageRequest, GmChatGetMessageResponse>(
      service, MTID_GM_GET_UNREAD_MESSAGE, [&](qint64 caller, qint64 session, const auto&, auto& response) {
        return ListSupportMessages(store.Rows("SELECT * FROM support_messages WHERE session = ? AND unread "
                                              "AND (sender = session) = ? ORDER BY seq DESC LIMIT 200",
                                              {session, caller != session}),
                                   response);
      });
  OnSession<GmChatGetHistoryRequest, GmChatGetMessageResponse>(
      service, MTID_GM_CHAT_GET_HISTORY, [&](qint64, qint64 session, const auto& request, auto& response) {
        // SQLite takes a negative LIMIT as no limit, so the lower end of the clamp matters as much
        // as the upper.
        return ListSupportMessages(
            store.Rows("SELECT * FROM support_messages WHERE session = ? ORDER BY seq DESC LIMIT ? OFFSET ?",
                       {session, std::clamp(request.count(), 0, 100), request.start()}),
            response);
      });
  OnSession<GmChatReadRequest, GmChatReadResponse>(
      service, MTID_GM_CHAT_READ, [&](qint64 caller, qint64 session, const auto& request, auto&) {
        // Marks everything up to seq, but only what the other side wrote, so nobody marks his own
        // messages as read.
        store.Run(
            "UPDATE support_messages SET unread = 0 WHERE session = ? AND seq <= ? AND (sender = session) = "
            "?",
            {session, qint64(request.seq()), caller != session});
        return 0;
      });

  using namespace UploadSvr;
  service.On<UploadVideoRequest, UploadVideoResponse>(
      kMediaServer, MTID_UPLOAD_VIDEO, [&](const Call& call, const auto& request, auto& response) {
        // Filled in before TakePacket runs, so that a refusal also says which packet it is about.
        response.set_session_id(call.uid);
        response.set_package_count(request.video_data().package_count());
        response.set_package_index(request.video_data().package_index());
        response.set_client_file_name(request.client_file_name());
        response.set_client_file_md5(request.client_file_md5());
        response.set_result(TakePacket(service, call.uid, request, response));
      });
  service.On<DownloadVideoRequest, DownloadVideoResponse>(
      kMediaServer, MTID_DOWNLOAD_VIDEO, [&](const Call& call, const auto& request, auto& response) {
        response.set_server_file_name(request.server_file_name());
        response.set_result(GivePacket(service, call.uid, request, response));
      });
  // Unfinished uploads lie in memory, up to about 100 MB for one player, and would stay there if
  // he never came back. Whether he is online is asked when the time is up, not at the sign-off.
  QObject::connect(&service, &Service::SignedOff, &service, [&service](qint64 uid) {
    service.After(120, [&service, uid] {  // after a cut link he goes on where he was
      if (!service.IsOnline(uid)) service.State<MediaUploads>().ofPlayer.erase(uid);
    });
  });
}
