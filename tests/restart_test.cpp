// The local service as its own process: what it remembers when it is killed, and what it does with a bad
// store.
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QTemporaryDir>

#include "engine/storage/files.h"
#include "tests/driven_client.h"

namespace {

// Starts the service as a separate process, so that it can be killed outright and started again on
// the same data folder. Clients find it through the endpoints file in that folder, and they keep
// their own folders beside it. What the service prints tells whether it came up, and StartService
// has to return before a client is made.
class Restart : public testing::Test {
 protected:
  // Until it listens or has ended; what it said.
  QByteArray StartService(QProcess* process) {
    process->start(QCoreApplication::applicationDirPath() + "/../service/goservice",
                   {"--data", Path("service"), "--gateway-port=0", "--transit-port=0", "--web-port=0",
                    "--house-after=0"});
    QByteArray said;
    // The wait also fails when the process ends or stays silent for a minute, so a service that
    // refuses to start does not hang the test. The last read collects what is left.
    while (!said.contains("client configuration:") && process->waitForReadyRead(60'000))
      said += process->readAll();
    return said + process->readAll();
  }
  void SetUp() override {
    for (QProcess* process : {&service_, &second_}) process->setProcessChannelMode(QProcess::MergedChannels);
  }
  void KillService() {
    // Killed, the service cannot tidy up. Waiting for its end keeps the next one from meeting it
    // at the store.
    service_.kill();
    service_.waitForFinished();
  }
  void TearDown() override { KillService(); }
  QString Path(const QString& name) const { return folder_.filePath(name); }
  DrivenClient Client(const QString& name) { return {Path("service/endpoints.json"), Path(name)}; }

  QTemporaryDir folder_;
  QProcess service_, second_;
};

TEST_F(Restart, APlayerAndHisWinSurviveAKill) {
  StartService(&service_);
  {
    DrivenClient tom = Client("tom"), snow = Client("snow");
    // The name is full of characters with a meaning in addresses; %41 would turn into A if it were
    // decoded once too often.
    tom.SignIn("tom#1&%41");
    tom.Wait("UIRegister");
    tom.Type("UIRegister.inputName", "林间");
    tom.Ask({"do", "UIRegister.dpLevelChoice", "Select", "20"});
    tom.Press("UIRegister.btnConfirm");
    tom.Press("tip.buttonCommit");
    snow.SignIn("snow");
    for (DrivenClient* client : {&tom, &snow}) {
      client->Wait("UIMainPage.textPlayerName.text");
      client->Press("UIMainPage.btnMatch");
      client->Ask({"do", "UIGameChoice.fields", "Press", "0", ""});
    }
    for (DrivenClient* client : {&tom, &snow}) client->Wait("UIGamingNormal.visible", "true", 60);

    // Enough moves for the game to count. Both tap each point; only the tap of who is to move does anything.
    for (int move = 0; move < 12; ++move) {
      // Every second point, so no two stones touch and none is captured: move 9 goes to (18, 0),
      // move 10 to (1, 1).
      const int point = 2 * move;
      ASSERT_TRUE(Until(
          [&] {
            int seen = 0;
            for (DrivenClient* client : {&tom, &snow})
              seen += client->Get("UIGamingNormal.chessBoard.stones")[point] != '0';
            // With one client showing the stone, nobody taps; the other only has to catch up.
            if (seen == 0)
              for (DrivenClient* client : {&tom, &snow})
                client->PutStone("UIGamingNormal", point % 19, point / 19);
            return seen == 2;
          },
          60));
    }
    snow.PressFunction("UIGamingNormal", "认输");
    snow.Press("tip.buttonCommit");
    tom.Wait("UIGamingEnd");
    KillService();
  }
  StartService(&service_);
  // The same folder as before, so the saved account signs in by itself.
  DrivenClient tom = Client("tom");  // nobody presses anything
  tom.Wait("UIMainPage.textWon.text", "\\D*1\\D*", 60);
  EXPECT_EQ(tom.Get("UIMainPage.textPlayerName.text"), "林间");
  EXPECT_EQ(tom.Get("UIMainPage.textPlayerGrade.text"), "2段");
  EXPECT_EQ(tom.Get("UIMainPage.textGold.text"), "10,000");
}

TEST_F(Restart, AStoreHasOneServiceAndADamagedOneIsLeftAlone) {
  StartService(&service_);
  EXPECT_TRUE(StartService(&second_).contains("already"));
  KillService();

  // A log left by the killed service could otherwise be applied to the file that replaces the
  // store.
  QFile::remove(Path("service/store.sqlite-wal"));
  const QByteArray garbage(5000, 'x');
  WriteFileSafely(Path("service/store.sqlite"), garbage);
  EXPECT_TRUE(StartService(&service_).contains("store.sqlite is damaged"));
  // The exit code means something only after the process has ended.
  service_.waitForFinished();
  EXPECT_EQ(service_.exitCode(), 1);
  EXPECT_EQ(ReadWholeFile(Path("service/store.sqlite")), garbage);
}

}  // namespace
