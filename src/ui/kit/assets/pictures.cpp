/*
 * Turns a name and a look into a finished image. File finds the file, Load decodes or renders it
 * at the size that Fitted works out, and Finish centres, cuts and colours it. Draw by name keeps
 * its results, while Draw of a QImage shares the fitting and finishing but keeps nothing.
 * DrawAhead and the taller drawings go through Qt's global thread pool. The kept images and the
 * known sizes are statics without a lock, so calls of Draw by name or of SizeOf must not overlap.
 */
#include "ui/kit/assets/pictures.h"

#include <QCache>
#include <QFile>
#include <QHash>
#include <QImageReader>
#include <QPainter>
#include <QPainterPath>
#include <QSvgRenderer>
#include <QThreadPool>
#include <QUrl>

#include <memory>

#include "engine/gaps.h"
#include "engine/literals.h"
#include "engine/storage/resources.h"

QString Pictures::File(const QString& name) {
  if (name.isEmpty()) return {};
  // Drops "qrc" and keeps the colon: "qrc:/x.png" becomes ":/x.png", which QFile understands.
  if (name.startsWith(u"qrc:/")) return name.mid(3);
  if (name.startsWith(u":/")) return name;
  if (name.startsWith(u"file:")) return QUrl(name).toLocalFile();
  // Other names are only looked up among the resources, even one that starts with "https:", so
  // nothing is fetched.
  const QString file = Resources::File(IsIcon(name) ? "Icons/" + name : name, ResourceType::Picture);
  if (file.isEmpty()) gaps::NoPicture(name);
  return file;
}

// The size to draw at, before any cutting. For a picture of 100x50 and a look of 40x40, Inside
// gives 40x20, Cover 80x40 and Stretch 40x40.
static QSize Fitted(const QSize& own, const Pictures::Look& look) {
  if (look.size.isEmpty() || own.isEmpty()) return own;
  if (look.fit == Pictures::Stretch) return look.size;
  return own.scaled(look.size,
                    look.fit == Pictures::Cover ? Qt::KeepAspectRatioByExpanding : Qt::KeepAspectRatio);
}

// Centres the picture on the wanted area, cut and coloured.
static QImage Finish(const QImage& picture, const Pictures::Look& look, bool tint) {
  const QSize size = look.size.isEmpty() ? picture.size() : look.size;
  const bool cut = look.round || look.radius > 0;
  if (!tint && !cut && picture.size() == size) return picture;
  QImage out(size, QImage::Format_ARGB32_Premultiplied);
  out.fill(Qt::transparent);
  QPainter painter(&out);
  painter.setRenderHint(QPainter::Antialiasing);
  // The offset is negative when the picture is larger: 80 wide on 40 starts at -20, so both sides
  // lose the same.
  const QRect place({(size.width() - picture.width()) / 2, (size.height() - picture.height()) / 2},
                    picture.size());
  if (cut) {
    // A brush, not a clip: a clip's edge is jagged.
    QBrush brush(picture);
    // A brush starts at the corner of the canvas; unless it is moved along, the picture would be
    // shifted and repeated.
    brush.setTransform(QTransform::fromTranslate(place.x(), place.y()));
    painter.setBrush(brush);
    painter.setPen(Qt::NoPen);
    // Only where the picture lies, so that with Inside the corners round the picture itself and
    // not the blank margin.
    const QRectF area = QRectF(QPointF(), size).intersected(place);
    if (look.round)
      painter.drawEllipse(area);
    else
      painter.drawRoundedRect(area, look.radius, look.radius);
  } else {
    painter.drawImage(place.topLeft(), picture);
  }
  if (tint) {
    // Keeps the opacity of what is drawn and takes the colour from the tint, so this has to come
    // after the drawing.
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(out.rect(), look.tint);
  }
  return out;
}

static QImage Load(const QString& file, const Pictures::Look& look) {
  if (file.endsWith(u".svg")) {
    QSvgRenderer svg(file);
    const QSize size = Fitted(svg.defaultSize(), look);
    if (!svg.isValid() || size.isEmpty()) return {};
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    svg.render(&painter);
    return image;
  }
  QImageReader reader(file);
  reader.setAutoTransform(true);
  // Scales while decoding, so that no full-size copy is needed. When the reader can't tell the
  // size, the picture comes at its own and Finish only centres it.
  if (const QSize size = Fitted(reader.size(), look); !size.isEmpty()) reader.setScaledSize(size);
  return reader.read().convertToFormat(QImage::Format_ARGB32_Premultiplied);
}

static QImage DrawFile(const QString& file, const Pictures::Look& look, bool tint) {
  const QImage picture = file.isEmpty() ? QImage() : Load(file, look);
  return picture.isNull() ? picture : Finish(picture, look, tint);
}

// On any other thread Qt hands each batch of spans to this pool and waits for it, which makes a large drawing
// of many thin strokes several times slower.
static std::future<QImage> DrawInPool(const QString& file, const Pictures::Look& look, bool tint) {
  // Shared because the pool takes a copyable function and a packaged_task can only be moved.
  const auto task =
      std::make_shared<std::packaged_task<QImage()>>([=] { return DrawFile(file, look, tint); });
  std::future<QImage> image = task->get_future();
  // tryStart doesn't queue. When no thread is free the task runs right here, so a caller that
  // waits for the future while itself on a pool thread can't block forever.
  if (!QThreadPool::globalInstance()->tryStart([task] { (*task)(); })) (*task)();
  return image;
}

static bool IsTinted(const QString& name, const Pictures::Look& look) {
  return look.tint.isValid() && (look.tintAll || Pictures::IsIcon(name));
}

// The name is resolved on the calling thread. The result doesn't enter the cache of Draw, so a
// later Draw of the same name starts afresh.
std::future<QImage> Pictures::DrawAhead(const QString& name, const Look& look) {
  return DrawInPool(File(name), look, IsTinted(name, look));
}

QImage Pictures::Draw(const QString& name, const Look& look) {
  constexpr int kLargeHeight = 100;
  static QCache<QString, QImage> drawn(64 << 10);  // kilobytes
  const bool tint = IsTinted(name, look);
  // Holds only what alters the result: an unused tint counts as 0, and a round cut as -1 because
  // it ignores the radius.
  const QString key = u"%1|%2x%3|%4|%5|%6"_s.arg(name)
                          .arg(look.size.width())
                          .arg(look.size.height())
                          .arg(look.fit)
                          .arg(tint ? look.tint.rgba() : 0)
                          .arg(look.round ? -1 : look.radius);
  if (const QImage* image = drawn[key]) return *image;
  const QString file = File(name);
  const QImage image =
      look.size.height() < kLargeHeight ? DrawFile(file, look, tint) : DrawInPool(file, look, tint).get();
  // A failure isn't kept, so the name is tried again next time.
  if (image.isNull()) return {};
  // The cost is in kilobytes: 200x100 at 4 bytes a pixel costs 78, and a tiny picture at least 1,
  // so that it counts too. The cache owns its copy and may delete it at once when it is too large,
  // hence the return of the local image.
  drawn.insert(key, new QImage(image), std::max<qsizetype>(1, image.sizeInBytes() >> 10));
  return image;
}

QImage Pictures::Draw(const QImage& picture, const Look& look) {
  if (picture.isNull()) return {};
  if (picture.depth() == 1)  // the software renderer would take it for a stencil
    return Draw(picture.convertToFormat(QImage::Format_ARGB32_Premultiplied), look);
  const QSize size = Fitted(picture.size(), look);
  // Fitted has already dealt with the proportions, so the scaling must hit exactly this size.
  const QImage scaled = size == picture.size()
                            ? picture
                            : picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
  // There is no name that could mark an icon, so only tintAll colours it.
  return Finish(scaled, look, look.tint.isValid() && look.tintAll);
}

QSize Pictures::SizeOf(const QString& name) {
  const QString file = File(name);
  if (file.isEmpty()) return {};
  if (!file.endsWith(u".svg")) return QImageReader(file).size();
  // A drawing is parsed whole to learn its size, and every row of a list asks for its own.
  static QHash<QString, QSize> known;
  if (!known.contains(file)) known[file] = QSvgRenderer(file).defaultSize();
  return known[file];
}
