// The pictures that players upload as their heads.
#include "service/players/heads.h"

#include <QBuffer>
#include <QImageReader>

#include "engine/literals.h"
#include "service/service_desk/punishments.h"

namespace {

// With this value HeadPath gives an address; with another number it gives an empty path.
constexpr int kUploaded = -1;  // as a player's `avatar`

QString HeadPath(Service& service, const Player& player) {
  return player.avatar == kUploaded
             ? u"/avatar/%1/%2.jpg"_s.arg(player.uid).arg(HeadVersion(service, player.uid))
             : QString();
}

// Drawn anew, so that what other players are sent is a small picture and nothing else; empty if it is none.
QByteArray AsHead(QByteArray upload) {
  constexpr int kLargest = 2048, kSide = 500;
  QBuffer source(&upload), head;
  QImageReader reader(&source, "png");
  // The size is asked before the pixels are decoded, so an oversized picture is dropped without
  // being unpacked. 2048 by 1000 passes, 2049 by 10 doesn't.
  if (!reader.size().isValid() || std::max(reader.size().width(), reader.size().height()) > kLargest)
    return {};
  // The aspect ratio is kept, so 1000 by 400 becomes 500 by 200, and smaller pictures are
  // enlarged. A picture that fails to decode gives a null image, which saves nothing, so head
  // stays empty and Upload refuses it.
  reader.read().scaled(kSide, kSide, Qt::KeepAspectRatio, Qt::SmoothTransformation).save(&head, "png");
  return head.data();
}

Json Upload(Service& service, const WebRequest& request) {
  const auto answer = [](const char* refusal) { return Json::MakeMap({{"erro", refusal}}); };
  const QByteArray sign = QByteArray::fromPercentEncoding(request.Field(u"session"_s).toLatin1());
  Player* player = service.players().Find(service.players().UidOfSign(QString::fromLatin1(sign)));
  if (!player) return answer("登录已过期，请重新登录");
  if (PunishmentOf(service, player->uid, Forbidden::NewHead)) return answer("您已被禁止修改头像");
  const QByteArray head = AsHead(request.files.value(u"UpFile"_s));
  if (head.isEmpty()) return answer("图片不可用，请换一个吧");
  // The version is read before the row is replaced, so an upload over version 3 stores 4. The
  // primary key leaves one row per player. It is written before the avatar is switched, since
  // /avatar/ takes the picture from it.
  service.store().Run("INSERT OR REPLACE INTO heads VALUES (?, ?, ?)",
                      {player->uid, HeadVersion(service, player->uid) + 1, head});
  player->avatar = kUploaded;
  service.players().Save(*player);
  return answer("");
}

}  // namespace

int HeadVersion(Service& service, qint64 uid) {
  return static_cast<int>(service.store().Number("SELECT version FROM heads WHERE uid = ?", {uid}));
}

QString HeadAddress(Service& service, const Player& player) {
  const QString path = HeadPath(service, player);
  return path.isEmpty() ? path : u"http://127.0.0.1:%1"_s.arg(service.WebPort()) + path;
}

void AddHeads(Service& service) {
  service.store().Define("heads (uid INTEGER PRIMARY KEY, version INTEGER, picture BLOB)");
  service.Web(u"/avatar/upload"_s, [&](const WebRequest& request) { return Upload(service, request); });
  service.Web(u"/avatar/"_s, [&](const WebRequest& request) {  // uid/version.jpg
    // For /avatar/7/3.jpg section 2 is the 7. The version isn't looked at: it makes the address
    // new, and the reply is the current picture.
    const Player* player = service.players().Find(request.path.section(u'/', 2, 2).toLongLong());
    const auto row = player && player->avatar == kUploaded
                         ? service.store().One("SELECT picture FROM heads WHERE uid = ?", {player->uid})
                         : std::nullopt;
    return row ? WebReply(row->Bytes("picture"), "image/png") : WebReply::Status(404);
  });
  service.Web(u"/index/getAvatarImage/uid/"_s, [&](const WebRequest& request) {
    const Player* player = service.players().Find(request.path.section(u'/', -1).toLongLong());
    // An unknown player gets the same answer as one with a built-in head: status 1 and an empty
    // path.
    return Json::MakeMap(
        {{"data", 0}, {"info", player ? HeadPath(service, *player) : QString()}, {"status", 1}});
  });
}
