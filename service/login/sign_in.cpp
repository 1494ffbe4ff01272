// The way in: version check, sign-in of platform accounts and guests, and the client's configuration.
// Told by /control/halt?time=SECONDS&message=TEXT to announce a halt of the servers (no time: none any more),
// and by /control/version?type=1&url=…&text=… to offer a new version (2: one that must be taken).
#include <QCryptographicHash>
#include <QDateTime>
#include <QFile>

#include "engine/literals.h"
#include "engine/text/xml.h"
#include "service/core/sign_in_key.h"
#include "service/handlers.h"

namespace {

// One instance is kept in the service's state: the control orders write it, and the replies for
// configuration and version read it. A haltTime of 0 means that no halt is announced.
struct Announcements {
  qint64 haltTime = 0;
  QString haltMessage;
  int updateType = 0;
  QString packageUrl, updateText;
};

// Encodes the UTF-8 bytes, so Chinese text travels as plain ASCII; an empty text stays empty.
QString Base64(const QString& text) {
  return QString::fromLatin1(text.toUtf8().toBase64());
}

// A resource that can't be opened gives an empty array, not an error.
QByteArray Resource(const char* name) {
  QFile file(u":/service/"_s + QLatin1String(name));
  return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

// Puts a file into a reply when the client's copy differs.
void AddFile(Json* reply, const char* field, const char* md5Field, const QByteArray& file,
             const Json& request) {
  // The hash is taken over the raw bytes, before Base64. If the client sent the same hash, the
  // content field goes out empty and the hash alone tells it to keep its copy; a client that sends
  // none gets the whole file.
  const QString md5 = QString::fromLatin1(QCryptographicHash::hash(file, QCryptographicHash::Md5).toHex());
  const bool isKnown = request[md5Field].ToText() == md5;
  reply->Set(md5Field, md5).Set(field, isKnown ? QString() : QString::fromLatin1(file.toBase64()));
}

// Without a halt the file goes out byte for byte, so its hash stays the same and clients keep
// their copy. An announced halt adds a Logout element, which changes the hash and so makes AddFile
// send the file again; calling the halt off does the same in reverse. A file that doesn't parse is
// returned as it is.
QByteArray CommonInfo(const Announcements& announcements) {
  const QByteArray file = Resource("CommonInfo_wai.xml");
  XmlDocument document;
  if (announcements.haltTime == 0 || !XmlDocument::Parse(file, &document)) return file;
  XmlElement halt = document.Root().Append(u"Logout"_s);
  halt.SetAttribute("Time", QString::number(announcements.haltTime));
  halt.SetAttribute("Message", announcements.haltMessage);
  return document.Write();
}

// The platforms vouch for their accounts, and here this device is the platform: an open id that comes with a
// token under our key is taken, and a new one is a new player, still to be registered.
Json SignIn(Service& service, const Json& request) {
  constexpr int kRefused = 1001;
  constexpr size_t kMostPlayers = 10000;
  const auto openId = service.signInKey().Decrypt(request["a1"].ToText());
  const auto token = service.signInKey().Decrypt(request["a2"].ToText());
  // Both values must decrypt and be non-empty; the same code answers a newcomer when the store is
  // full.
  if (!openId || openId->isEmpty() || !token || token->isEmpty())
    return Json::MakeMap({{"result", kRefused}});
  Player* player = service.players().FindByOpenId(*openId);
  if (!player) {
    // The limit holds for newcomers only: with 10000 players stored, a known open id still signs
    // in.
    if (service.players().All().size() >= kMostPlayers) return Json::MakeMap({{"result", kRefused}});
    Player added;
    added.openId = *openId;
    added.money = 10000;
    added.diamonds = 600;
    // The pointer must go to the stored player that Add returns, not to the local `added`, which
    // was given no uid and ends with this block.
    player = &service.players().Add(added);
  }
  return Json::MakeMap({{"result", 0},
                        {"resultstr", ""},
                        {"uin", player->uid},
                        {"uid", player->uid},
                        {"gameuin", player->uid},
                        {"name", player->name},
                        {"englishname", player->englishName},
                        {"gender", player->gender},
                        {"country", player->country},
                        {"faceid", player->avatar},
                        {"registertime", player->registerTime},
                        {"sign", service.players().NewSign(player->uid)},
                        {"openid", *openId}});
}

// The hash that the client sends is compared with the file as it stands now, halt included, so an
// announcement reaches a client with its next request for the configuration.
Json Configuration(const Announcements& announcements, const Json& request) {
  Json reply = Json::MakeMap({{"op_code", 0}, {"server_time", QDateTime::currentSecsSinceEpoch()}});
  AddFile(&reply, "common_info", "common_info_md5", CommonInfo(announcements), request);
  return reply.Set("main_page_button_info_md5", "").Set("main_page_button_info", "");
}

void AddDocuments(Service& service) {
  const struct {
    const char *path, *title, *text;
  } pages[] = {
      {"/cp/a20170209notice/", "用户协议", "使用本服务时请文明对弈，尊重对手，不发布违法或骚扰他人的内容。"},
      {"/rules/privacy.html", "隐私政策",
       "本地服务只在这台电脑上保存账号名、昵称、对局和聊天记录，删除它的数据文件夹即可清除。"},
      {"/rules/children-privacy.html", "儿童隐私政策", "未满 14 周岁的用户请在监护人陪同下使用。"},
      {"/rules/third-party-sharing.html", "与第三方共享信息清单", "本地服务不与任何第三方共享信息。"},
      {"/client.html", "下载客户端", "请从源代码构建最新版本的客户端。"},
  };
  // Each handler copies its page because the array is gone when this function returns; the copied
  // pointers stay valid, as they point to string literals.
  for (const auto& page : pages)
    service.Web(page.path, [page](const WebRequest&) { return WebReply::Page(page.title, page.text); });
}

// Each order replaces all the values of its kind, so a field left out is reset rather than kept. A
// halt order without a time converts to 0, which withdraws the halt, and a version order without a
// type sets updateType back to 0.
void AddControls(Service& service) {
  service.Control("halt", [&service](const WebRequest& request) {
    auto& announcements = service.State<Announcements>();
    announcements.haltTime = request.Field("time").toLongLong();
    announcements.haltMessage = request.Field("message");
    return WebReply::Status(200);
  });
  service.Control("version", [&service](const WebRequest& request) {
    auto& announcements = service.State<Announcements>();
    announcements.updateType = request.Field("type").toInt();
    announcements.packageUrl = request.Field("url");
    announcements.updateText = request.Field("text");
    return WebReply::Status(200);
  });
}

}  // namespace

void AddSignIn(Service& service) {
  // One handler serves both platform paths and the guests at "/", so all of them need an open id
  // and a token that decrypt. It is copied into the handler for "/", since this local is gone by
  // the time requests come in.
  const auto signIn = [&service](const WebRequest& request) { return SignIn(service, request.ToJson()); };
  service.Web("/cgi-bin/CommonMobileCGI/KOBAPlayerLoginBySennet", signIn);
  service.Web("/cgi-bin/CommonMobileCGI/KOBAPlayerLoginByOpenParlo", signIn);
  service.Web("/",
              [signIn](const WebRequest& request) {  // guests; and all that has no handler ends here, too
                if (request.path == u"/") return WebReply(signIn(request));
                qInfo("%s: nobody answers", qPrintable(request.path));
                return WebReply::Status(404);
              });
  // The state is looked up at each request, so a version offered while the service runs shows in
  // the next reply. The address and the text are sent in Base64, while the channel is returned as
  // the client named it.
  service.Web("/cgi/FetchVersionUpdate", [&service](const WebRequest& request) {
    const auto& offered = service.State<Announcements>();
    return Json::MakeMap({{"result", 0},
                          {"update_type", offered.updateType},
                          {"in_review", 0},
                          {"channel_id", request.ToJson()["channel_id"]},
                          {"target_version", ""},
                          {"install_url", Base64(offered.packageUrl)},
                          {"update_content", Base64(offered.updateText)}});
  });
  service.Web("/gray/FetchCfg", [&service](const WebRequest& request) {
    return Configuration(service.State<Announcements>(), request.ToJson());
  });
  service.Web("/gray/FetchNewPayCfg", [](const WebRequest&) {  // the client's own copy of the shop will do
    return Json::MakeMap({{"op_code", 0}, {"pay_info", ""}});
  });
  service.Web("/gray/FetchGameLdvsCfg", [](const WebRequest&) {
    return Json::MakeMap({{"op_code", 0}, {"is_display", "True"}});
  });
  AddDocuments(service);
  AddControls(service);
}
