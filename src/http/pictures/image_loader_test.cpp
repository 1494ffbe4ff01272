/*
 * Runs the image loader against a small web server and a temporary folder, so that a picture can
 * be followed from the web to memory, to the folder of kept pictures and back to a control. The
 * fixture writes a few resources and sets the server's answers by path. Tests that need the web
 * ask for a picture, wait with Until for the answer, and then judge by the control's pixels, the
 * number of kept files and the number of requests the server got. Solid colours tell the sources
 * apart: grey is the default head, red and blue are other pictures.
 */
#include "http/pictures/image_loader.h"

#include <gtest/gtest.h>

#include <QBuffer>
#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>

#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "foundation/config/show_type_manager.h"
#include "game/messages/game_players.pb.h"
#include "http/core/test_server.h"
#include "state/user.h"

namespace {

const QColor kDefaultHead(90, 90, 90);

// PNG keeps colours exactly, so tests may also compare a pixel for equality.
QByteArray Png(const QColor& colour) {
  QImage picture(4, 4, QImage::Format_RGB32);
  picture.fill(colour);
  QByteArray bytes;
  QBuffer buffer(&bytes);
  buffer.open(QIODevice::WriteOnly);
  picture.save(&buffer, "PNG");
  return bytes;
}

// Counts the pictures it is given. A sprite raises the count too, since PictureTarget::SetSprite
// first clears the picture with a null one.
struct Control : QObject {
  QImage picture;
  QString sprite;
  int changes = 0;
  void SetPicture(const QImage& value) { picture = value, ++changes; }
  void SetSprite(const QString& value) { sprite = value; }
  bool Shows(const QColor& colour) const {
    const QColor got = picture.isNull() ? QColor() : picture.pixelColor(1, 1);
    // A null picture gives an invalid colour and matches nothing. The red and blue differences are
    // added up: the grey head against red gives 165 + 90 = 255, far above 12.
    return got.isValid() && std::abs(got.red() - colour.red()) + std::abs(got.blue() - colour.blue()) < 12;
  }
};

struct Head : IDynamicHead {
  // Stays 0 unless frames are handed over, since a row has at least one.
  size_t frames = 0;
  void SetDynamicHead(const std::vector<QImage>& list) override { frames = list.size(); }
};

class ImageLoaderTest : public testing::Test {
 protected:
  void SetUp() override {
    SetDataFolder(folder.path() + "/data");
    const auto write = [this](const QString& path, const QColor& colour) {
      WriteFileSafely(folder.path() + "/resources/" + path + ".png", Png(colour));
    };
    write("Avatar/mrtx", kDefaultHead);
    write("GIFIcons/avatar_15/1", Qt::red);
    write("GIFIcons/avatar_15/2", Qt::blue);
    Resources::SetOverride(folder.path() + "/resources");
    // /red is slow, so that a later request can overtake it. /404 carries a proper picture, so
    // only its status can be the reason to refuse it. Paths not named here, such as /gone, get
    // blue.
    server.answer = [](const auto& request) {
      if (request.target == "/red") return TestServer::Answer{.body = Png(Qt::red), .delayMs = 60};
      if (request.target == "/html") return TestServer::Answer{.body = "<html>sorry</html>"};
      if (request.target == "/404") return TestServer::Answer{.status = 404, .body = Png(Qt::red)};
      return TestServer::Answer{.body = Png(Qt::blue)};
    };
  }
  void TearDown() override {
    // Runs while the temporary folder and the server still exist, since the fixture's members are
    // destroyed after TearDown.
    Services::DropAll();
    Resources::SetOverride({});
  }
  static ImageLoader& Loader() { return ImageLoader::GetSingleton(); }
  static qsizetype Files() { return QDir(ImageLoader::Path()).entryList(QDir::Files).size(); }

  QTemporaryDir folder;
  TestServer server;
  Control control;
};

TEST_F(ImageLoaderTest, ServerThenMemoryThenDisk) {
  Loader().SetAsyncImage(server.Url("/red"), &control);
  // Nothing is shown while the answer is on its way, not even the default head.
  EXPECT_EQ(control.changes, 0);
  ASSERT_TRUE(Until([&] { return control.Shows(Qt::red); }));
  EXPECT_EQ(Files(), 1);
  Control second;
  Loader().SetAsyncImage(server.Url("/red"), &second, true);
  // No waiting here: memory answers within the call, even for a forced download.
  EXPECT_TRUE(second.Shows(Qt::red));

  Services::DropAll();  // the next run
  Control third;
  Loader().SetAsyncImage(server.Url("/red"), &third);
  ASSERT_TRUE(Until([&] { return third.Shows(Qt::red); }));
  // One request filled three controls: the first from the web, the second from memory, the third
  // from the file.
  EXPECT_EQ(server.requests.size(), 1u);
  EXPECT_TRUE(Loader().HasNewModification(server.Url("/other"), QDateTime::currentDateTime()));
  // The file was written a moment ago, so it is newer than yesterday's time and older than
  // tomorrow's.
  EXPECT_FALSE(Loader().HasNewModification(server.Url("/red"), QDateTime::currentDateTime().addDays(-1)));
  EXPECT_TRUE(Loader().HasNewModification(server.Url("/red"), QDateTime::currentDateTime().addDays(1)));
}

TEST_F(ImageLoaderTest, RawImagesPassTheMemory) {
  // Without an address the raw control isn't touched, so the count starts from 0 and reaches i in
  // each round.
  Loader().SetAsyncImage({}, RawImageTarget(&control));
  for (int i = 1; i <= 2; ++i) {  // asks again, since nothing was kept
    Loader().SetAsyncImage(server.Url("/404"), RawImageTarget(&control));
    ASSERT_TRUE(Until([&] { return control.changes == i; }));
  }
  EXPECT_EQ(control.picture.pixelColor(1, 1), kDefaultHead);
  Loader().SetAsyncImage(server.Url("/red"), RawImageTarget(&control));
  ASSERT_TRUE(Until([&] { return control.Shows(Qt::red); }));
  Loader().SetAsyncImage(server.Url("/red"), RawImageTarget(&control));
  ASSERT_TRUE(Until([&] { return control.changes == 4; }));  // from the file
  EXPECT_TRUE(control.Shows(Qt::red));
  // Two requests for /404 and one for /red.
  EXPECT_EQ(server.requests.size(), 3u);
}

TEST_F(ImageLoaderTest, WhatIsNoPictureLeavesNoFile) {
  for (const char* path : {"/html", "/404"}) {
    Control target;
    Loader().SetAsyncImage(server.Url(path), &target);
    ASSERT_TRUE(Until([&] { return target.changes > 0; })) << path;
    EXPECT_EQ(target.picture.pixelColor(1, 1), kDefaultHead);
    EXPECT_EQ(Files(), 0) << path;

    // A failure isn't remembered: a new control must cause another request. The count is taken
    // first to tell the new request from the old.
    const size_t before = server.requests.size();
    Control next;  // it may work by now
    Loader().SetAsyncImage(server.Url(path), &next);
    EXPECT_TRUE(Until([&] { return server.requests.size() > before && next.changes > 0; })) << path;
  }
}

TEST_F(ImageLoaderTest, AControlShowsWhatItWasAskedForLast) {
  Loader().SetAsyncImage(server.Url("/red"), &control);  // answers last
  Loader().SetAsyncImage(server.Url("/blue"), &control);
  // Two files mean that both answers have come, the slow red one included. Before that, a single
  // change would not prove that red was held back.
  ASSERT_TRUE(Until([&] { return Files() == 2; }));
  EXPECT_TRUE(control.Shows(Qt::blue));
  EXPECT_EQ(control.changes, 1);
  Control late;
  Loader().SetAsyncImage(server.Url("/red"), &late);  // filled all the same
  EXPECT_TRUE(late.Shows(Qt::red));

  auto gone = std::make_unique<Control>();
  Loader().SetAsyncImage(server.Url("/gone"), gone.get());
  // The control dies before its answer comes; the third file shows that the download is finished
  // and kept without it.
  gone.reset();
  EXPECT_TRUE(Until([&] { return Files() == 3; }));
}

TEST_F(ImageLoaderTest, AvatarIds) {
  const QString still = "DefaultAvatar/avatar_%1";
  struct Case {
    int avatar;
    bool withHead;
    QString sprite;  // empty: unchanged
    size_t frames;
  } cases[] = {{-2, true, "", 0},
               {0, false, "Avatar/mrtx", 0},
               {1, true, still.arg(1), 0},
               {15, false, still.arg(15), 0},
               {15, true, "", 2},
               {16, true, still.arg(16), 0},  // no frames there
               {21, true, still.arg(21), 0},
               {49, true, still.arg(49), 0},
               {50, true, "Avatar/mrtx", 0}};
  // The same id can go two ways: 15 with a head plays its two frames and leaves the image alone,
  // while without a head it shows the still picture.
  for (const Case& c : cases) {
    SCOPED_TRACE(c.avatar);
    Control image;
    Head head;
    User player;
    player.avatarid = c.avatar;
    Loader().SetPlayerHead(player, &image, c.withHead ? &head : nullptr);
    EXPECT_EQ(image.sprite, c.sprite);
    EXPECT_EQ(head.frames, c.frames);
  }
  // An absent id changes nothing even when an address is given.
  Loader().SetPlayerHead(std::nullopt, server.Url("/red"), &control);
  EXPECT_EQ(control.sprite, "");
}

TEST_F(ImageLoaderTest, OwnPicturesHaveTheirAddress) {
  ShowTypeManager::GetInstance().PCCustomHeaderUrl = server.Url("/avatar/{0}.jpg");
  User player;
  player.avatarid = -1;
  // Above 2147483647, so a uid squeezed into 32 signed bits would give another address.
  player.uid = 4000000000;
  player.avatar_md5 = -7;
  // No uid is set, so that part of the address stays empty, which gives the double slash below.
  proto::game::GameUserInfo nobody;
  Loader().SetPlayerHead(nobody, &control);  // without an avatar nothing changes
  nobody.set_avatar(-1);
  nobody.set_avatar_md5("ab");
  Loader().SetPlayerHead(player, &control);
  Loader().SetPlayerHead(nobody, &control);
  // Both addresses are asked for although the control is the same; the call without an avatar adds
  // no third request.
  ASSERT_TRUE(Until([&] { return server.requests.size() == 2; }));
  EXPECT_EQ(server.requests[0].target, "/avatar/4000000000/-7.jpg");
  EXPECT_EQ(server.requests[1].target, "/avatar//ab.jpg");
}

TEST_F(ImageLoaderTest, ReadingAtOnceDropsWhatItCannotUse) {
  // The file name follows from the address alone, so the test can plant a kept file itself.
  const QString path = ImageLoader::Path() + ImageLoader::CacheKey("u");
  EXPECT_EQ(Loader().LoadTextureByIO("u").pixelColor(0, 0), kDefaultHead);
  WriteFileSafely(path, "1234");
  EXPECT_EQ(Loader().LoadTextureByIO("u").pixelColor(0, 0), kDefaultHead);
  // Bytes that are no picture are deleted on reading, so they aren't met again.
  EXPECT_FALSE(QFileInfo::exists(path));
  WriteFileSafely(path, Png(Qt::red));
  const QImage picture = Loader().LoadTextureByIO("u");
  EXPECT_EQ(picture.pixelColor(0, 0), QColor(Qt::red));
  EXPECT_FALSE(ImageLoader::IsGrayscaleTexture(picture));
  // Nothing is kept for this address, and the default head has equal red, green and blue.
  EXPECT_TRUE(ImageLoader::IsGrayscaleTexture(Loader().LoadTextureByIO("none")));
}

}  // namespace
