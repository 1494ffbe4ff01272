// A client beside a sound server: what is played is heard, and the server may die and come back.
#include <gtest/gtest.h>

#include <QFileInfo>
#include <QPoint>
#include <QTemporaryDir>

#include "service/game/game_server.h"
#include "tests/driven_client.h"

namespace {

// Without a card or a session. Its one output is "ears", which can be recorded.
class SoundServer {
 public:
  // Each step waits for the socket of the one before, because the later processes connect to
  // PipeWire.
  SoundServer() {
    Start(pipewire_, "pipewire", "pipewire-0");
    Start(links_, "wireplumber");
    StartPulse();
  }
  ~SoundServer() {
    // They end in the reverse order of their start, each waited for, before the folder with their
    // sockets goes.
    for (QProcess* process : {&pulse_, &links_, &pipewire_}) process->kill(), process->waitForFinished();
  }
  void StartPulse() { Start(pulse_, "pipewire-pulse", "pulse/native"); }
  void KillPulse() {
    pulse_.kill(), pulse_.waitForFinished();
    // A killed process leaves its socket file behind. Start would find it and return before the
    // new server listens.
    QFile::remove(folder_.filePath("pulse/native"));
  }
  // Used for the servers, the recorder and the client that is to be heard, so that all of them
  // meet in the same runtime folder.
  QStringList Environment() const {
    const QString config = u"" TESTS_FOLDER "/data/sound_server"_s;
    return {u"XDG_RUNTIME_DIR="_s + folder_.path(),
            u"XDG_STATE_HOME="_s + folder_.path(),
            u"XDG_CONFIG_HOME="_s + config,
            u"WIREPLUMBER_CONFIG_DIR="_s + config,
            u"DBUS_SESSION_BUS_ADDRESS=unix:path=/nonexistent"_s,
            u"DBUS_SYSTEM_BUS_ADDRESS=unix:path=/nonexistent"_s};
  }

  // Whether something sounds from now on, or once `act` has been done.
  bool Hears(const std::function<void()>& act = [] {}) {
    QProcess ears;
    Start(ears, "parec --device=ears.monitor --format=s16ne --rate=22050 --channels=1 --latency-msec=50");
    const bool listens = Until([&] { return ears.bytesAvailable() > 0; }, 30);
    // Throws away what was recorded before act, so that only later sound counts.
    ears.readAll();
    act();
    const bool heard = Until(
        [&] {
          const QByteArray bytes = ears.readAll();
          const auto* samples = reinterpret_cast<const qint16*>(bytes.constData());
          // Two bytes make a sample. A sample must rise above 1000 of at most 32767, so silence
          // and faint noise do not count as sound.
          return std::any_of(samples, samples + bytes.size() / 2, [](int sample) { return sample > 1000; });
        },
        30);
    ears.kill(), ears.waitForFinished();
    return listens && heard;
  }

 private:
  // Returns once the socket exists. Without a socket name the path is the folder itself, which is
  // there already, so nothing is waited for.
  void Start(QProcess& process, const QString& command, const QString& socket = {}) {
    QStringList words = command.split(u' ');
    process.setProcessEnvironment([this] {
      QProcessEnvironment variables = QProcessEnvironment::systemEnvironment();
      // Only the first equals sign divides name from value, so "unix:path=/nonexistent" keeps its
      // own.
      for (const QString& entry : Environment())
        variables.insert(entry.section(u'=', 0, 0), entry.section(u'=', 1));
      return variables;
    }());
    process.setStandardErrorFile(QProcess::nullDevice());
    process.start(words.takeFirst(), words);
    const QString path = folder_.filePath(socket);
    EXPECT_TRUE(Until([&] { return QFileInfo::exists(path); }, 30)) << qPrintable(command);
  }

  QTemporaryDir folder_;
  QProcess pipewire_, links_, pulse_;
};

TEST(Sound, IsHeardAndOutlivesItsServer) {
  QTemporaryDir folder;
  Service service(ServiceOptions{0, 0, 0, folder.filePath("service"), 0});
  ASSERT_TRUE(service.Listen());
  SoundServer server;
  DrivenClient moon(service.ClientConfiguration(), folder.filePath("moon"), {}, server.Environment()),
      snow(service, folder.filePath("snow"));  // on a machine without sound
  for (const auto& [client, account] : {std::pair(&moon, "moon"), {&snow, "snow"}}) {
    client->SignIn(account);
    client->Wait("UIMainPage");
  }

  // The same press turns the music on and off. It has to be off again before the stones, or Hears
  // would be content with the music.
  const auto switchMusic = [&] { moon.Press("UISetting.togBGM"); };
  moon.Ask({"show", "UISetting"});
  EXPECT_TRUE(server.Hears(switchMusic));
  server.KillPulse();
  server.StartPulse();
  EXPECT_TRUE(server.Hears()) << "the music goes on";
  switchMusic();
  moon.Close("UISetting");

  for (DrivenClient* client : {&moon, &snow}) client->AskForGame();
  for (DrivenClient* client : {&moon, &snow}) client->Wait("UIGamingNormal.visible", "true");
  const qint64 self = service.players().FindByOpenId("moon")->uid;
  const auto game = GameServer::Of(service).RoomOf(self);
  // The client whose turn it is puts the stone, and the server's sequence tells when it has
  // arrived.
  const auto play = [&](int x, int y) {
    const int before = game->Sequence();
    DrivenClient& mover = game->ToMove().uid == self ? moon : snow;
    mover.PutStoneUntil("UIGamingNormal", x, y, [&] { return game->Sequence() > before; });
  };
  EXPECT_TRUE(server.Hears([&] { play(0, 1); }));
  play(0, 0);
  server.KillPulse();
  play(4, 4);  // unheard
  server.StartPulse();
  play(7, 7);
  // The moves alternate, so (0, 1) and (1, 0) are black and (0, 0) is white. This stone takes the
  // corner's last liberty, which leaves the first two points as "01".
  EXPECT_TRUE(server.Hears([&] { play(1, 0); })) << "a stone is captured";
  EXPECT_EQ(moon.Get("UIGamingNormal.chessBoard.stones").left(2), "01");

  // Shortens both clocks, so that the countdown comes within the wait below.
  for (GameRoom::Seat& seat : game->Seats()) seat.clock = {.period = 12, .fullPeriod = 30, .periods = 2};
  play(7, 1);
  const auto started = [&] { return moon.Ask({"sounds"}).section(u' ', 1).toInt(); };
  const int before = started();
  EXPECT_TRUE(Until([&] { return started() > before; }, 30)) << "the last seconds are counted";
  // The count shows only that the client started a sound; this shows that it also comes out of the
  // server.
  EXPECT_TRUE(server.Hears());
  moon.Quit();
}

}  // namespace
