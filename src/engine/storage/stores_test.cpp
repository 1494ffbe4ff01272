/*
 * Checks the storage classes against a temporary folder, and the state machine, the dispatcher and
 * the argument list in memory. Where a process has to die while it holds a lock or saves, the test
 * forks a child, waits until the file shows its work, kills it and looks at what is left.
 */
#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/args.h"
#include "engine/dispatcher.h"
#include "engine/state_machine.h"
#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "engine/storage/process_lock.h"
#include "engine/storage/resources.h"

namespace {

class StoresTest : public testing::Test {
 protected:
  // The keys live in a static map, so Reload() is needed here to forget what was read from another
  // folder, and in TearDown() to leave nothing behind.
  void SetUp() override {
    SetDataFolder(folder.path());
    PersistedKeys::Reload();
  }
  void TearDown() override { PersistedKeys::Reload(); }
  QTemporaryDir folder;
};

TEST_F(StoresTest, KeysSurviveARestart) {
  PersistedKeys::SetInt("SystemLanguage", 41);
  PersistedKeys::SetString("version", "1.2.3");
  PersistedKeys::Reload();
  EXPECT_EQ(PersistedKeys::GetInt("SystemLanguage"), 41);
  PersistedKeys::DeleteKey("version");
  PersistedKeys::Reload();
  EXPECT_FALSE(PersistedKeys::HasKey("version"));
}

TEST_F(StoresTest, ALockIsHeldWhileItsHolderRunsAndNoLonger) {
  const QString path = folder.filePath("lock");
  // The lock belongs to a process, so a second ProcessLock in this one wouldn't be refused; the
  // holder has to be a child.
  const pid_t holder = fork();
  if (holder == 0) {
    ProcessLock lock(path);
    if (lock.Take()) pause();
    // _exit() keeps the child out of the parent's test code and exit handlers.
    _exit(1);
  }
  // The holder writes its id only once it has the lock, so a filled file means that it is held.
  // Gives up after about five seconds.
  for (int i = 0; i < 5000 && ReadWholeFile(path).isEmpty(); ++i) usleep(1000);
  EXPECT_EQ(ReadWholeFile(path), QByteArray::number(holder) + '\n');
  EXPECT_FALSE(ProcessLock(path).Take());
  EXPECT_EQ(ReadWholeFile(path), QByteArray::number(holder) + '\n');
  // SIGKILL runs no destructor: the system alone must release the lock.
  kill(holder, SIGKILL);
  waitpid(holder, nullptr, 0);
  EXPECT_TRUE(ProcessLock(path).Take());
}

TEST_F(StoresTest, KeysSurviveAnInterruptedSave) {
  PersistedKeys::SetString("kept", QString(100000, 'x'));  // long enough to be cut in the middle
  const QString file = folder.filePath("keys.json");
  for (int round = 0; round < 20; ++round) {
    const QByteArray before = ReadWholeFile(file);
    const pid_t writer = fork();
    // The child stays in this loop until it is killed. It starts at another number in each round
    // (1, 1000001, 2000001 …), so that its first save really changes the file.
    if (writer == 0)
      for (int i = 1;; ++i) PersistedKeys::SetInt("n", round * 1000000 + i);
    for (int wait = 0; wait < 5000 && ReadWholeFile(file) == before; ++wait) usleep(1000);
    usleep(700 * round);  // then at any point of a later save
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);
    PersistedKeys::Reload();
    ASSERT_EQ(PersistedKeys::GetString("kept").size(), 100000);
  }
  EXPECT_TRUE(PersistedKeys::HasKey("n"));
  EXPECT_FALSE(QFile::exists(folder.filePath("keys.json.broken")));
}

TEST_F(StoresTest, AFailedSaveKeepsTheOldContent) {
  const QString path = folder.filePath("full");
  ASSERT_TRUE(WriteFileSafely(path, "old"));
  // /dev/full is a device and not a folder, so nothing can be made below it.
  ASSERT_FALSE(WriteFileSafely("/dev/full/x", "new"));
  ASSERT_TRUE(QDir().mkpath(folder.filePath("taken")));
  EXPECT_FALSE(WriteFileSafely(folder.filePath("taken"), "new"));  // a folder stands there
  EXPECT_EQ(ReadWholeFile(path), "old");
}

TEST_F(StoresTest, BrokenKeysAreKeptAsideNotLost) {
  ASSERT_TRUE(WriteFileSafely(folder.filePath("keys.json"), "{\"a\":"));
  // This first access reads the cut-off text, moves it aside and starts with an empty map.
  EXPECT_FALSE(PersistedKeys::HasKey("a"));
  PersistedKeys::SetInt("b", 1);
  EXPECT_EQ(ReadWholeFile(folder.filePath("keys.json.broken")), "{\"a\":");
}

TEST_F(StoresTest, ResourcesAreFoundByPathAndTypeAndListedByNumber) {
  // Each file holds its own name, so that ReadText() shows which one was picked.
  for (const char* name : {"Icons/a_10.png", "Icons/a_2.png", "Icons/a_2.json", "Icons/a_2.svg"})
    ASSERT_TRUE(WriteFileSafely(folder.filePath(name), name));
  Resources::SetOverride(folder.path());
  // a_2 is there as png and svg but listed once, and 2 sorts before 10.
  EXPECT_EQ(Resources::List("Icons", ResourceType::Picture), QStringList({"a_2", "a_10"}));
  EXPECT_TRUE(Resources::File("Icons/a_2", ResourceType::Picture).endsWith(".svg"));
  EXPECT_EQ(Resources::ReadText("Icons/a_2"), "Icons/a_2.json");
  EXPECT_EQ(Resources::Url("Icons/a_3", ResourceType::Picture), "");
  // The override is static and would reach into later tests.
  Resources::SetOverride({});
}

enum class Link { Idle, Connecting, Down };

TEST(StateMachine, ExpiryCountsFromTheFirstStepAndStatesMayBeSetFromActions) {
  StateMachine<Link> machine;
  QStringList calls;
  machine.Define(Link::Connecting, {.enter = [&] { calls += "enter"; },
                                    .leave = [&] { calls += "leave"; },
                                    .expiry = 1,
                                    .next = Link::Down});
  machine.Define(Link::Down, {.enter = [&] { machine.Set(Link::Idle); }});
  machine.Set(Link::Connecting);
  machine.Set(Link::Connecting);
  EXPECT_EQ(calls, QStringList({"enter", "leave", "enter"}));
  // The age starts at 100. At 100.9 it is 0.9, below the expiry of 1; at 101 the expiry is
  // reached, and Down's enter action moves straight on to Idle.
  machine.Process(100);
  machine.Process(100.9);
  EXPECT_EQ(machine.Current(), Link::Connecting);
  machine.Process(101);
  EXPECT_EQ(machine.Current(), Link::Idle);
}

enum class One { A = 7 };
enum class Two { A = 7 };

TEST(Dispatcher, EqualNumbersOfTwoEnumerationsDiffer) {
  Dispatcher dispatcher;
  QObject owner;
  int seen = 0;
  dispatcher.Add(One::A, &owner, [&](const QVariant& payload) { seen += payload.toInt(); });
  // If the number 7 alone were the key, this one would run too and add its 1000.
  dispatcher.Add(Two::A, &owner, [&](const QVariant&) { seen += 1000; });
  dispatcher.Dispatch(One::A, 1);
  EXPECT_EQ(seen, 1);
}

TEST(Args, ConvertBetweenIntegersAndRefuseTheRest) {
  const Args args = MakeArgs(3, "text", One::A, 5.0, true, QByteArray("b"));
  EXPECT_EQ(Arg<qint64>(args, 0), 3);
  EXPECT_EQ(Arg<QString>(args, 1), "text");
  EXPECT_EQ(Arg<int>(args, 2), 7);
  EXPECT_EQ(Arg<One>(args, 2), One::A);
  EXPECT_EQ(Arg<int>(args, 3), 5);
  // A bool isn't taken for a number, nor the bytes below for text; index 9 is past the six values
  // and yields the fallback.
  EXPECT_FALSE(HasArg<int>(args, 4));
  EXPECT_FALSE(HasArg<QString>(args, 5));
  EXPECT_EQ(Arg<int>(args, 9, -1), -1);
}

}  // namespace
