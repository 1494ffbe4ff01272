#include <gtest/gtest.h>

#include <QBuffer>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/show_type_manager.h"
#include "http/core/test_server.h"
#include "players/avatars/avatar_downloader.h"
#include "players/avatars/player_head.h"
#include "ui/ui_manager.h"

namespace {

struct HeadsTest : testing::Test {
  // The tests change shared services, such as the configured addresses, so these are dropped after
  // each one.
  void TearDown() override { Services::DropAll(); }
};

struct HeadViewer : UIBase {
  // Static, so the test can read it without holding the view; it has to be cleared before use.
  inline static QStringList shown;
  void OnShow(const Args& args, bool) override {
    const auto picture = Arg<QImage>(args, 2);
    shown << u"%1:%2:%3"_s.arg(Arg<qint64>(args, 3)).arg(Arg<int>(args, 4)).arg(picture.width());
  }
};

TEST_F(HeadsTest, OnlyAnimatedHeadsMove) {
  UIImage image;
  auto* head = new PlayerHead(&image);
  User user;
  user.avatarid = 15;
  head->Init(user);
  ASSERT_TRUE(head->IsDynamic());
  const QImage first = image.Picture();
  FrameLoop::Inst().Tick(3);
  EXPECT_NE(image.Picture(), first);

  // The same avatar given by number stays still. Had the old animation kept running, the Tick
  // below would put a frame back on the image.
  head->Init(std::optional(15), "");
  EXPECT_FALSE(head->IsDynamic());
  EXPECT_EQ(image.Sprite(), "DefaultAvatar/avatar_15");
  FrameLoop::Inst().Tick(5);
  EXPECT_TRUE(image.Picture().isNull());
  user.avatarid = -2;
  head->Init(user);
  EXPECT_EQ(image.Sprite(), "DefaultAvatar/avatar_15");
}

// Two heads tapped one after the other open each with its own picture, whichever arrives first.
TEST_F(HeadsTest, EachTapKeepsItsPlayer) {
  HeadViewer::shown.clear();
  UIManager::Inst().RegisterView<HeadViewer>(UIType::UIHeadShow);
  TestServer server;
  GameUrlConfigManager::GetInstance().NewAvatarUrl = server.Url("");
  ShowTypeManager::GetInstance().PCCustomHeaderUrl = server.Url("/own/{0}");
  server.answer = [](const TestServer::Request& request) -> TestServer::Answer {
    // Player 1 is answered late and without a path, so the download goes through the template to
    // /own/1/33. Player 2 gets a path at once and should finish first.
    if (request.target.endsWith("uid/1")) return {.body = R"({"info":""})", .delayMs = 60};
    if (request.target.endsWith("uid/2")) return {.body = R"({"info":"/a/b.png"})"};
    QByteArray png;
    QBuffer buffer(&png);
    buffer.open(QIODevice::WriteOnly);
    // The width tells the pictures apart: 10 for player 1's own address, 20 for any other.
    QImage(request.target == "/own/1/33" ? 10 : 20, 5, QImage::Format_RGB32).save(&buffer, "PNG");
    return {.body = png};
  };
  AvatarDownloader::Inst().OnAvatarClick({.avatarid = -1, .uid = 1, .md5 = 33});
  AvatarDownloader::Inst().OnAvatarClick({.avatarid = -1, .uid = 2});
  EXPECT_TRUE(Until([] { return HeadViewer::shown.size() == 2; }));
  EXPECT_EQ(HeadViewer::shown, (QStringList{"2:-1:20", "1:-1:10"}));
}

}  // namespace
