/*
 * Turns a tap on a head into a full-size picture in the head viewer. A built-in avatar is read
 * from the resources and shown at once. An uploaded one takes two requests in a row: GetUrl asks
 * the server where the picture is, DownloadPicture fetches and decodes it, and ShowHead opens the
 * viewer. The tapped head travels by value through the callbacks instead of being kept in the
 * object, so several taps can be under way together.
 */
#include "players/avatars/avatar_downloader.h"

#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/log.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/web_request.h"
#include "http/pictures/image_loader.h"
#include "ui/ui_manager.h"

void AvatarDownloader::OnAvatarClick(const TappedHead& head) {
  // A negative id stands for an uploaded picture; 0 and up name a file, so 15 loads
  // DefaultAvatar/avatar_15.
  if (head.avatarid < 0) return GetUrl(head);
  const QString path = u"DefaultAvatar/avatar_%1"_s.arg(head.avatarid);
  ShowHead(head, QImage(Resources::File(path, ResourceType::Picture)));
}

void AvatarDownloader::GetUrl(const TappedHead& head) {
  const QString host = GameUrlConfigManager::GetInstance().NewAvatarUrl;
  const QString url = host + u"/index/getAvatarImage/uid/%1"_s.arg(head.uid);
  // The answer may come after this object is gone, hence the guard. The host is captured too, so
  // that a relative path is joined to the server that gave it.
  WebRequest::Get(url)->Send([guard = QPointer(this), host, head](const WebRequestPtr& done) {
    if (!guard) return;
    if (!done->Error().isEmpty()) return Log::Error("Error loading avatar: " + done->Error(), MT::Avatar);
    Log::Info(u"Data sent successfully!"_s, MT::Avatar);
    Log::Info(u"Response: "_s + done->Text(), MT::Avatar);
    const Json reply = CGIMaker::ReadObject(done->Data());
    if (reply.IsNull()) return Log::Error(u"Failed to parse JSON response"_s, MT::Avatar);
    const QString path = CGIMaker::GetJsonString(reply, "info");
    Log::Info(u"Data: %1 Info: %2 Status: %3"_s.arg(reply["data"].ToText(), path, reply["status"].ToText()),
              MT::Avatar);
    // An empty path falls back to the address template: uid 1 with md5 33 puts "1/33" in place of
    // {0}. The template is copied first because replace() changes its string.
    const QString key = u"%1/%2"_s.arg(head.uid).arg(head.md5);
    guard->DownloadPicture(path.isEmpty()
                               ? QString(ShowTypeManager::GetInstance().PCCustomHeaderUrl).replace("{0}", key)
                               : host + path,
                           head);
  });
}

void AvatarDownloader::DownloadPicture(const QString& imageUrl, const TappedHead& head) {
  WebRequest::Get(imageUrl)->Send([guard = QPointer(this), head](const WebRequestPtr& done) {
    if (!guard) return;
    if (!done->Error().isEmpty()) return Log::Error("Image download failed: " + done->Error(), MT::Avatar);
    Log::Info(u"打开"_s + done->Url(), MT::Avatar);
    const QImage picture = ImageLoader::DecodePicture(done->Data());
    if (!picture.isNull()) return guard->ShowHead(head, picture);
    UIManager::Inst().HideLoadRing();
    Log::Error(u"Image download failed: no picture"_s, MT::Avatar);
  });
}

void AvatarDownloader::ShowHead(const TappedHead& head, const QImage& picture) {
  UIManager::Inst().HideLoadRing();
  // The viewer reads these by position, so their order must match what it expects.
  UIManager::Inst().ShowUI(UIType::UIHeadShow,
                           MakeArgs(head.isSelf, head.isGM, picture, head.uid, head.avatarid));
}
