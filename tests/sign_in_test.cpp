// From the first start to the main page, and back.
#include <gtest/gtest.h>

#include <QDateTime>
#include <QFileInfo>
#include <QTemporaryDir>

#include "tests/driven_client.h"

namespace {

// Takes one client folder through several starts, once in each layout. The first test registers a
// player, starts again without signing in, and then changes to another account; the second
// switches the layout while the client runs. Every client comes from Start and shares the folder,
// so an earlier one has to quit first unless the meeting of two is what is tested.
class SignIn : public testing::TestWithParam<const char*> {
 protected:
  void SetUp() override { ASSERT_TRUE(service_.Listen()); }
  DrivenClient Start() { return {service_, folder_.path() + "/client", {"--layout", GetParam()}}; }

  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.path() + "/service"}};
};

TEST_P(SignIn, OnePlayerAfterTheOther) {
  {
    DrivenClient client = Start();
    client.SignIn("newcomer");
    client.Wait("UIRegister");
    client.Type("UIRegister.inputName", "林间");
    client.Ask({"do", "UIRegister.dpLevelChoice", "Select", "20"});
    client.Press("UIRegister.btnConfirm");
    client.Press("tip.buttonCommit");
    client.Wait("UIMainPage.textPlayerName.text", "林间");
    client.WaitGone("UILogin");
    client.Quit();
  }
  EXPECT_EQ(service_.players().FindByOpenId("newcomer")->grade, 19);

  DrivenClient client = Start();  // nobody presses anything
  client.Wait("UIMainPage.textPlayerName.text", "林间");
  // Kept for comparison: moon's grade must differ, or the page could still be showing the player
  // before.
  const QString grade = client.Get("UIMainPage.textPlayerGrade.text");
  client.Ask({"fire", "GAME_LOGOUT"});
  client.WaitGone("UIMainPage");
  // After the logout only the sign-in views and the desktop's window frame may be left.
  for (const QString& view : client.Views())
    EXPECT_TRUE(view.startsWith(u"UILogin") || view == u"UIPCWindow_PC") << qPrintable(view);

  client.SignIn("moon");
  client.Wait("UIMainPage.textPlayerName.text", "山间明月");
  client.Wait("UIMainPage.textWon.text", ".*540.*");
  EXPECT_NE(client.Get("UIMainPage.textPlayerGrade.text"), grade);
  EXPECT_FALSE(service_.IsOnline(service_.players().FindByOpenId("newcomer")->uid));
  client.Quit();
}

TEST_P(SignIn, AnotherLayoutComesInTheSameProcess) {
  // The lock file is written anew with each start, so its time tells one start from the next.
  const auto started = [this] { return QFileInfo(folder_.path() + "/client/client.lock").lastModified(); };
  DrivenClient client = Start();
  client.SignIn("moon");
  client.Wait("UIMainPage");
  client.WaitGone("UILogin");
  const QDateTime before = started();
  // The parameter is a plain char pointer; the std::string makes this a comparison of text, not of
  // addresses.
  const bool toPhone = GetParam() == std::string("desktop");
  client.PressDoor("BtnSetting");
  client.Press(toPhone ? "UISetting.togScreenDir_1" : "UISetting.togScreenDir_2");
  client.Press("tip.buttonCommit");
  // While the lock file is missing its time is invalid, and that must not pass for a new start.
  ASSERT_TRUE(Until([&] { return started().isValid() && started() != before; }, 30));
  client.Wait("UIMainPage.textPlayerName.text", "山间明月");  // a new process would not hear us
  EXPECT_EQ(client.Views().contains("UIPCWindow_PC"), !toPhone);

  // One that is started beside it brings it forward and ends.
  Start().WaitForEnd();
  EXPECT_EQ(client.Get("UIMainPage.textPlayerName.text"), "山间明月");
  client.Quit();
}

INSTANTIATE_TEST_SUITE_P(Layouts, SignIn, testing::Values("desktop", "phone"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
