// From the first start to the main page, and back.
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "tests/driven_client.h"

namespace {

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
  const QString grade = client.Get("UIMainPage.textPlayerGrade.text");
  client.Ask({"fire", "GAME_LOGOUT"});
  client.WaitGone("UIMainPage");
  for (const QString& view : client.Views())
    EXPECT_TRUE(view.startsWith(u"UILogin") || view == u"UIPCWindow_PC") << qPrintable(view);

  client.SignIn("moon");
  client.Wait("UIMainPage.textPlayerName.text", "山间明月");
  client.Wait("UIMainPage.textWon.text", ".*540.*");
  EXPECT_NE(client.Get("UIMainPage.textPlayerGrade.text"), grade);
  EXPECT_FALSE(service_.IsOnline(service_.players().FindByOpenId("newcomer")->uid));
  client.Quit();
}

INSTANTIATE_TEST_SUITE_P(Layouts, SignIn, testing::Values("desktop", "phone"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
