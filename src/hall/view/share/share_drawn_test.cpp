/*
 * Draws the share panel under the phone profile and reads its QR codes back with the zbarimg
 * program, so the tests judge the drawn pixels, not just the values handed to the controls. One
 * test scans a picture of the window, the other the file that the save button put in the album.
 * HOME points to the fixture's folder while a test runs, and TearDown puts back both HOME and the
 * desktop profile.
 */
#include <QDir>
#include <QProcess>

#include "game/test_session.h"
#include "hall/view/share/ui_share_view.h"
#include "http/core/test_server.h"
#include "platform/profile.h"
#include "ui/ui_root.h"

namespace {

class SharePanelDrawn : public SessionTest {
 protected:
  void SetUp() override {
    qputenv("HOME", folder.path().toUtf8());  // the album lies below it
    AppRoot::SetProfile(PlatformProfile::Phone());
    SessionTest::SetUp();
    UiRoot::Show();
  }
  void TearDown() override {
    qputenv("HOME", home_);
    UiRoot::Close();
    SessionTest::TearDown();
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  // Returns the text of one code in the picture, without the prefix that names the code's type. If
  // zbarimg cannot be started the result is empty, and the comparisons fail.
  static QString Scan(const QString& file) {
    QProcess reader;
    reader.start("zbarimg", {"--quiet", "--raw", "--oneshot", "-Sbinary", file});
    reader.waitForFinished();
    return QString::fromUtf8(reader.readAllStandardOutput());
  }

  const QByteArray home_ = qgetenv("HOME");
};

TEST_F(SharePanelDrawn, ALinkWithSignsAndChineseStaysWhole) {
  // Encoding turns the & of the title into %26 and its # into %23; left bare, they would start a
  // new parameter and a fragment.
  const QString link = "http://example.org/?title=" + QUrl::toPercentEncoding("黑 & 白 #1") + "&boardsize=9";
  SharePanel::OpenShareChessBookPanel("黑 & 白 #1", {}, link);
  ASSERT_TRUE(UiRoot::SavePicture(folder.filePath("window.png")));
  EXPECT_EQ(Scan(folder.filePath("window.png")), link);
}

TEST_F(SharePanelDrawn, ASavedResultIsWhereTheTipSays) {
  proto::game_ldvs::PlayerStatus player;
  player.set_uid(kMe);
  player.set_rank(1);
  player.set_username("林间");
  player.set_nickname("林间");
  // Three of six questions are answered, so the row holds answered, current and future marks
  // together.
  for (int result : {1, 2, 3}) player.add_answered_status()->set_answer_result(result);
  const auto share = [&] {
    SharePanel::OpenShareLADGamingEndPanel(
        {.MyOrder = 1, .AddCoin = 50, .questionCount = 6, .playersList = {player}});
    // The view asks for its picture 0.1 seconds after it is shown, so those frames must pass
    // before the wait for the drawn result.
    FrameLoop::Inst().TickSeconds(0.2);
    auto* view = UIManager::Inst().GetExistUIView<UIShareView>(UIType::UIShare);
    return view && Until([&] { return !view->imgLADEnd->Picture().isNull(); }) ? view : nullptr;
  };
  UIShareView* view = share();
  ASSERT_TRUE(view);
  const QImage picture = view->imgLADEnd->Picture();
  view->Close();
  UIManager::Inst().ShowCommonTipSmall(QString("已复制，可以粘贴给好友"));
  ASSERT_TRUE(view = share());
  EXPECT_TRUE(view->imgLADEnd->Picture() == picture) << "what lies above is no part of it";
  view->saveAlbum->Press();
  EXPECT_EQ(LastTip().section('\n', 0, 0), "保存成功");
  const QString saved = LastTip().section('\n', 1);
  EXPECT_TRUE(Scan(saved).endsWith("/m/zg/d/index.html"));
  view->Close();
  // Hiding the view deletes its own file. The listing does not enter subfolders, so the album's
  // copy is not counted.
  EXPECT_TRUE(QDir(folder.path()).entryList({"*.jpg"}).isEmpty());
}

}  // namespace
