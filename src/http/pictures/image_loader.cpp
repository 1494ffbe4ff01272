/*
 * Shows player heads and other pictures on controls, taken from resources, memory, the cache
 * folder or the network. SetHead turns a head number into a sprite, a set of moving frames or an
 * address. For an address SetAsyncImage picks the source, and ReadKept or Fetch later hands the
 * decoded picture to the callback that Shown or KeptAndShown has made. A new request gives its
 * control a new number through NewOrder, and a result that comes back with an older number is
 * dropped. Kept files are found by CacheKey alone.
 */
#include "http/pictures/image_loader.h"

#include <QBuffer>
#include <QFileInfo>
#include <QImageReader>

#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/log.h"
#include "game/messages/game_players.pb.h"
#include "http/pictures/gif_decoder.h"
#include "state/user.h"

namespace {

constexpr char kDefaultHead[] = "Avatar/mrtx";
constexpr int kBuiltInHeads = 49, kLastStillHead = 14;
constexpr int kJpegQuality = 75;
constexpr int kHeadSize = 256;  // drawn heads are rasterised for the largest place they are shown in
// A head above kLastStillHead moves only if it is listed here: 21 passes the test in SetHead, gets
// no frames and is shown as a still sprite.
constexpr int kDynamicHeads[] = {15, 16, 17, 18, 19, 20, 27, 28, 36, 38};

QImage ReadResource(const QString& path) {
  QImageReader reader(Resources::File(path, ResourceType::Picture));
  // A drawn picture is scaled before it is rasterised and so stays sharp: one of 64 by 32 is read
  // as 256 by 128.
  if (reader.format().startsWith("svg"))
    reader.setScaledSize(reader.size().scaled(kHeadSize, kHeadSize, Qt::KeepAspectRatio));
  return reader.read();
}

QByteArray Jpeg(const QImage& picture) {
  QByteArray bytes;
  QBuffer buffer(&bytes);
  buffer.open(QIODevice::WriteOnly);
  picture.save(&buffer, "JPG", kJpegQuality);
  return bytes;
}

// Heads come from other players and stay in memory, so none is kept larger than it can be shown.
QImage AsHead(const QImage& picture) {
  constexpr int kMost = 2 * kHeadSize;
  if (picture.width() <= kMost && picture.height() <= kMost) return picture;
  // The size is worked out beforehand, so the aspect ratio is ignored here. 2000 by 1000 becomes
  // 512 by 256; 2000 by 1 would become 512 by 0, which expandedTo lifts to 512 by 1.
  return picture.scaled(picture.size().scaled(kMost, kMost, Qt::KeepAspectRatio).expandedTo({1, 1}),
                        Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

}  // namespace

QString ImageLoader::Path() {
  return DataFolder() + "/PictureCache/";
}

QString ImageLoader::CacheKey(const QString& url) {
  quint32 hash = 2166136261u;  // FNV-1a: files outlive the process, and Qt's own hash changes with every run
  // Without the cast a signed char above 127 would be extended with ones and change the upper bits
  // of the hash.
  for (const char c : url.toUtf8()) hash = (hash ^ static_cast<quint8>(c)) * 16777619u;
  // The hash is printed as a signed number, so a file name may begin with a minus. Any change to
  // this text makes the files already kept unfindable.
  return QString::number(static_cast<qint32>(hash));
}

void ImageLoader::SetPlayerHead(const User& player, PictureTarget headImg, IDynamicHead* pHead) {
  SetHead(player.avatarid, QString::number(player.uid) + '/' + QString::number(player.avatar_md5), headImg,
          pHead);
}

void ImageLoader::SetPlayerHead(const proto::game::GameUserInfo& player, PictureTarget headImg,
                                IDynamicHead* pHead) {
  if (!player.has_avatar()) return;
  const QString uid = player.has_uid() ? QString::number(player.uid()) : QString();
  SetHead(player.avatar(), uid + '/' + QString::fromStdString(player.avatar_md5()), headImg, pHead);
}

// A number from 0 up is a built-in head and -1 takes the picture at `avatarUrl`; no number, or one
// below -1, leaves the control as it is.
void ImageLoader::SetPlayerHead(std::optional<int> avatar, const QString& avatarUrl, PictureTarget headImg) {
  if (!avatar) return;
  if (*avatar >= 0) {
    LoadDefaultAvatar(*avatar, headImg);
  } else if (*avatar == -1) {
    SetAsyncImage(avatarUrl, headImg);
  }
}

void ImageLoader::SetHead(int avatar, const QString& key, PictureTarget headImg, IDynamicHead* pHead) {
  if (avatar == -1) {
    // The setting is copied because replace works in place. For uid 7 and avatar_md5 42 the key
    // "7/42" is put where {0} stands.
    QString url = ShowTypeManager::GetInstance().PCCustomHeaderUrl;
    return SetAsyncImage(url.replace("{0}", key), headImg);
  }
  if (avatar < 0) return;
  if (pHead && avatar > kLastStillHead) {
    const std::vector<QImage>& frames = DynamicFrames(avatar);
    if (!frames.empty()) {
      // The frames go to `pHead`, not to `headImg`, so the order is renewed by hand; otherwise a
      // download still under way could put its picture over the moving head.
      NewOrder(headImg);
      return pHead->SetDynamicHead(frames);
    }
  }
  LoadDefaultAvatar(avatar, headImg);
}

void ImageLoader::LoadDefaultAvatar(int avatarID, PictureTarget image) {
  NewOrder(image);
  // Numbers outside 1 to 49, such as 0 or 50, show the default head.
  const bool builtIn = avatarID >= 1 && avatarID <= kBuiltInHeads;
  image.SetSprite(builtIn ? "DefaultAvatar/avatar_" + QString::number(avatarID) : QString(kDefaultHead));
}

void ImageLoader::LoadDefaultTexture(PictureTarget image) {
  NewOrder(image);
  image.SetPicture(Placeholder());
}

// From now on the control takes no result of an earlier request.
quint64 ImageLoader::NewOrder(const PictureTarget& image) {
  QObject* control = image.Control();
  if (!control) return 0;
  // The test keeps a control from being connected again with each request. Removing the entry on
  // destruction stops the table from growing with dead controls.
  if (!orders_.contains(control))
    connect(control, &QObject::destroyed, this, [this, control] { orders_.remove(control); });
  // One counter serves all controls, so a new control at the address of a destroyed one can't
  // match a number handed out before.
  return orders_[control] = ++order_;
}

void ImageLoader::SetAsyncImage(const QString& url, PictureTarget image, bool forceDownload) {
  if (url.isEmpty()) return LoadDefaultTexture(image);
  const QString key = CacheKey(url);
  // Memory is asked first, even for a forced download, which passes over the kept file only.
  if (vnuiHeadCacheDict.contains(key)) {
    NewOrder(image);
    return image.SetPicture(vnuiHeadCacheDict[key]);
  }
  const bool isKept = QFileInfo::exists(Path() + key) && !forceDownload;
  isKept ? LoadLocalImage(url, image) : DownloadImage(url, image);
}

// Pictures for this kind of target are neither looked up in memory nor put there, and they aren't
// reduced to head size. An empty address leaves the control unchanged.
void ImageLoader::SetAsyncImage(const QString& url, RawImageTarget image) {
  Log::Info("SetAsyncImage url: " + url);
  if (url.isEmpty()) return;
  const bool isKept = QFileInfo::exists(Path() + CacheKey(url));
  Log::Info("SetAsyncImage RawImage url: " + url + (isKept ? "File Exists" : "File don't Exists"));
  isKept ? LoadLocalImage(url, image) : DownloadImage(url, image);
}

void ImageLoader::DownloadImage(const QString& url, PictureTarget image) {
  Fetch(url, KeptAndShown(url, image));
}
void ImageLoader::DownloadImage(const QString& url, RawImageTarget image) {
  Fetch(url, Shown(image));
}
void ImageLoader::LoadLocalImage(const QString& url, PictureTarget image) {
  ReadKept(url, KeptAndShown(url, image));
}
void ImageLoader::LoadLocalImage(const QString& url, RawImageTarget image) {
  ReadKept(url, Shown(image));
}

ImageLoader::PictureCallBack ImageLoader::Shown(const PictureTarget& image) {
  // The number is drawn when the callback is made, before the work starts. If one request gets 5
  // and the next on the same control gets 6, the late answer to the first finds 6 and is dropped.
  return [this, image, order = NewOrder(image)](const QImage& picture) {
    if (image.Control() && orders_.value(image.Control()) == order)
      image.SetPicture(picture.isNull() ? Placeholder() : picture);
  };
}

ImageLoader::PictureCallBack ImageLoader::KeptAndShown(const QString& url, const PictureTarget& image) {
  return [this, url, show = Shown(image)](const QImage& picture) {
    if (picture.isNull()) return show(picture);  // the next control that wants it tries again
    const QImage head = AsHead(picture);
    // The picture is remembered even when `show` drops it because the control has moved on; the
    // next request for the address then finds it in memory.
    vnuiHeadCacheDict[CacheKey(url)] = head;
    show(head);
  };
}

// The file is read on a later tick, so the control's picture changes after the caller has
// returned. Bytes that can't be decoded give a null picture, which Shown replaces by the
// placeholder.
void ImageLoader::ReadKept(const QString& url, PictureCallBack got) {
  FrameLoop::Inst().NextTick(this, [path = Path() + CacheKey(url), got = std::move(got)] {
    got(DecodePicture(ReadWholeFile(path)));
  });
}

// True when no file is kept or the kept one was written before `time`; one written exactly at
// `time` counts as current.
bool ImageLoader::HasNewModification(const QString& url, const QDateTime& time) const {
  const QFileInfo file(Path() + CacheKey(url));
  return !file.exists() || file.lastModified() < time;
}

void ImageLoader::Fetch(const QString& url, PictureCallBack got) {
  WebRequest::Get(url)->Send(
      [guard = QPointer(this), url, got = std::move(got)](const WebRequestPtr& request) {
        if (!guard) return;
        QImage picture;
        if (!request->Error().isEmpty()) {
          Log::Error("DownLoadImage url " + url + " error : " + request->Error());
        } else {
          // An error page sent as success must not become a player's head for ever, so only pictures are
          // kept.
          picture = DecodePicture(request->Data());
          if (picture.isNull()) {
            Log::Error("DownloadImage url: " + url + " is  null ");
          } else {
            guard->SaveDownloadImageToFile(url, picture);
          }
        }
        // `got` is called after a failure too, with a null picture, so that the control can fall
        // back to the placeholder. It is empty when the download only has to fill the folder.
        if (got) got(picture);
      });
}

void ImageLoader::SaveDownloadImageToFile(const QString& url, const QByteArray& bytes) const {
  SaveDownloadImageToFile(url, DecodePicture(bytes));
}

void ImageLoader::SaveDownloadImageToFile(const QString& url, const QImage& picture) const {
  const QString path = Path() + CacheKey(url);
  const QByteArray bytes = Jpeg(picture);
  // A null picture encodes to no bytes. The test for that keeps an empty file from replacing a
  // good one.
  if (bytes.isEmpty() || !WriteFileSafely(path, bytes))
    Log::Error("SaveDownloadImageToFile failed, image_path " + path + " url " + url);
}

void ImageLoader::DownloadImage(const QString& url) {
  Fetch(url, {});
}

void ImageLoader::DownloadImage(const QString& url, const QString& componetHash, QObject* owner,
                                PictureCallBack cb) {
  CallBackEntry& entry = downLoadCallBack[componetHash];
  // While the first owner lives, its callback stays for this key; a further call starts another
  // fetch that ends in that same callback.
  if (!entry.owner) entry = {owner, std::move(cb)};
  Fetch(url, [this, componetHash](const QImage& picture) {
    // The entry is looked up when the answer comes, so a destroyed owner isn't called. It is
    // copied because the callback may add entries to the table.
    const CallBackEntry entry = downLoadCallBack[componetHash];
    if (entry.owner && entry.callback) entry.callback(picture.isNull() ? Placeholder() : picture);
  });
}

QImage ImageLoader::LoadTextureByIO(const QString& url) {
  const QString path = Path() + CacheKey(url);
  QFile file(path);
  if (!file.open(QIODevice::ReadOnly)) {
    Log::Error(file.errorString());
    return Placeholder();
  }
  const QImage picture = DecodePicture(file.readAll());
  file.close();
  if (!picture.isNull()) return picture;
  // With the undecodable file gone, the exists test in SetAsyncImage fails next time and the
  // picture is downloaded again.
  if (!file.remove()) Log::Error(file.errorString());
  return Placeholder();
}

QImage ImageLoader::DecodePicture(const QByteArray& bytes) {
  // What starts with "GIF" never reaches QImageReader: the decoder's first image, or its null
  // picture, is the final answer.
  if (bytes.startsWith("GIF")) return GIFDecoder::Decode(bytes);
  QBuffer buffer;
  buffer.setData(bytes);
  buffer.open(QIODevice::ReadOnly);
  QImageReader reader(&buffer);
  if (reader.format().startsWith("svg")) return {};  // a document, which may name further addresses
  return reader.read();
}

bool ImageLoader::IsGrayscaleTexture(const QImage& picture) {
  // The conversion gives 32-bit pixels whatever the source format, as the cast below needs. Alpha
  // isn't compared, and a picture without pixels counts as grey.
  const QImage pixels = picture.convertToFormat(QImage::Format_ARGB32);
  for (int y = 0; y < pixels.height(); ++y) {
    const auto* line = reinterpret_cast<const QRgb*>(pixels.constScanLine(y));
    for (int x = 0; x < pixels.width(); ++x)
      if (qRed(line[x]) != qGreen(line[x]) || qGreen(line[x]) != qBlue(line[x])) return false;
  }
  return true;
}

std::vector<QImage> ImageLoader::ReadSpriteAsList(const QString& directory) {
  std::vector<QImage> sprites;
  for (const QString& name : Resources::List(directory, ResourceType::Picture)) {
    const QImage picture = ReadResource(directory + '/' + name);
    // An unreadable file is left out, and the other frames keep the order in which List names
    // them.
    if (!picture.isNull()) sprites.push_back(picture);
  }
  if (sprites.empty()) Log::Error(directory + "中没有对应资源，请检查");
  return sprites;
}

const std::vector<QImage>& ImageLoader::DynamicFrames(int avatar) {
  static const std::vector<QImage> none;
  if (std::ranges::find(kDynamicHeads, avatar) == std::end(kDynamicHeads)) return none;
  const auto [entry, isNew] = dynamicCacheDict.try_emplace(avatar);
  // The entry exists before the folder is read, so an empty result is remembered too and the
  // folder isn't searched again.
  if (isNew) entry->second = ReadSpriteAsList("GIFIcons/avatar_" + QString::number(avatar));
  return entry->second;
}

const QImage& ImageLoader::Placeholder() {
  // Read at first use; if the resource can't be read, the picture stays null and the next call
  // tries again.
  if (placeholder_.isNull()) placeholder_ = ReadResource(kDefaultHead);
  return placeholder_;
}
