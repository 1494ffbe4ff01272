/*
 * Checks that settings reach the XML file, come back after a restart and outlive damaged, old or
 * unknown content. A restart is played by dropping the services and asking for the instance again,
 * so what is expected afterwards must come from the disk. Tests that need odd input write the
 * elements by hand and then restart, since an instance that already exists has done its reading.
 */
#include "foundation/settings/xml_setting.h"
#include "engine/literals.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include <sys/resource.h>
#include <csignal>

#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/msgs.h"
#include "foundation/session.h"

class SettingsFile : public testing::Test {
 protected:
  SettingsFile() {
    Services::DropAll();
    SetDataFolder(folder_.path());
    PersistedKeys::Reload();
  }
  // Runs before folder_ is destroyed, so the services go while their folder still exists.
  ~SettingsFile() override { Services::DropAll(); }

  QString Path() const { return folder_.path() + "/Config/ConfigSetting.xml"; }
  void Write(const QByteArray& elements) { WriteFileSafely(Path(), "<setting>" + elements + "</setting>"); }
  static XmlSetting& Restart() {
    Services::DropAll();
    return XmlSetting::GetInstance();
  }
  static PCChessBookPtr Book(qint64 id, const QString& title = {}) {
    auto book = std::make_shared<PCChessBook>();
    book->id = id;
    book->desc = title;
    return book;
  }
  static std::vector<qint64> RecentIds() {
    std::vector<qint64> ids;
    for (const auto& book : XmlSetting::GetInstance().chessBookList) ids.push_back(book->id);
    return ids;
  }

  QTemporaryDir folder_;
};

TEST_F(SettingsFile, ValuesSurviveARestart) {
  XmlSetting& first = XmlSetting::GetInstance();
  EXPECT_FALSE(QFile::exists(Path()));
  first.SetMusic(true);
  first.SetPlayerNumber(5);
  first.SetGMChatData("[\"<a & b>\"]");
  first.SetPutStoneConfirmLad(false);
  const XmlSetting& second = Restart();
  EXPECT_TRUE(second.m_bMusic);
  EXPECT_EQ(second.m_PlayerNumber, 5) << "the second start must not undo the first run's choice";
  EXPECT_EQ(second.GMChatData, "[\"<a & b>\"]");
  EXPECT_FALSE(second.m_PutStoneConfirmLad);
  EXPECT_TRUE(second.m_bPieceCount);
  // Without its element the player number falls back to 0; removing a path that isn't there must
  // do no harm.
  XmlSetting::GetInstance().RemoveElement("/setting/NumberGame");
  XmlSetting::GetInstance().RemoveElement("/setting/noSuch");
  XmlSetting::GetInstance().Save();
  EXPECT_EQ(Restart().m_PlayerNumber, 0);
}

TEST_F(SettingsFile, AnInterruptedSaveKeepsTheOldFile) {
  XmlSetting::GetInstance().SetScreenDir(2);
  const QByteArray before = ReadWholeFile(Path());

  // The system stops the write half-way, as a full disk does.
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  // Only the soft limit drops to 64 bytes; an ordinary process couldn't raise a lowered hard limit
  // again.
  const rlimit small = {64, usual.rlim_max};
  // By default this signal ends the process; ignored, it lets the write fail with an error that
  // Save can report.
  const auto handler = signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &small);
  XmlSetting::GetInstance().SetGMChatData(QString(10000, 'x'), false);
  const bool saved = XmlSetting::GetInstance().Save();
  // Put back before the expectations, since the limit holds for every file the process writes.
  setrlimit(RLIMIT_FSIZE, &usual);
  signal(SIGXFSZ, handler);

  EXPECT_FALSE(saved);
  EXPECT_EQ(ReadWholeFile(Path()), before);
  EXPECT_EQ(Restart().m_screenDir, 2);
}

TEST_F(SettingsFile, ABrokenFileIsKeptBeside) {
  // One text is cut short, the other is well-formed with the wrong root. Both are kept at the same
  // path, so the second round also checks that an older copy is replaced.
  for (const QByteArray& broken : {QByteArray("<setting><music>1</mus"), QByteArray("<other/>")}) {
    WriteFileSafely(Path(), broken);
    XmlSetting& setting = Restart();
    EXPECT_FALSE(setting.m_bMusic);
    EXPECT_EQ(ReadWholeFile(Path() + ".broken"), broken);
    setting.SetPieceCount(false);
    EXPECT_FALSE(Restart().m_bPieceCount);
  }
}

TEST_F(SettingsFile, ReadsEachKindOfElement) {
  Session::Inst();
  // The x in quickMateTip costs only that value: the default stays and the elements behind it are
  // still read. The letters after gamerule become the key, here AB.
  Write(
      "<music>true</music><loginUin>7</loginUin><StoneSwitch>5</StoneSwitch><quickMateTip>x</quickMateTip>"
      "<putStoneConfirmTry>1</putStoneConfirmTry><FirstDiagram0>0</FirstDiagram0><JudgeNum0>4</JudgeNum0>"
      "<gameruleAB><boardsize>13</boardsize><komi>6.5</komi></gameruleAB><future>kept</future>");
  XmlSetting& setting = Restart();
  EXPECT_FALSE(setting.m_bMusic);
  EXPECT_EQ(setting.LoginUin, 0);
  EXPECT_EQ(setting.m_putStoneSwitch, 3);
  EXPECT_EQ(setting.m_quickMateTip, 4369);
  EXPECT_FALSE(setting.m_PutStoneConfirmTry);
  EXPECT_FALSE(setting.FirstDiagram);
  EXPECT_EQ(setting.JudgeNum, 4);
  EXPECT_EQ(setting.m_gameruleList.at("AB").boardsize, 13);
  EXPECT_FLOAT_EQ(setting.m_gameruleList.at("AB").komi, 6.5f);
  setting.SetMusic(true);
  EXPECT_TRUE(ReadWholeFile(Path()).contains("<future>kept</future>"));
}

TEST_F(SettingsFile, OldMoveNumberSwitchesAreConvertedOnce) {
  // The x ends the reading before the old switches are converted; the key stays unset, so the
  // conversion is still due at the next start.
  Write("<screenDir>x</screenDir><handNumberLive>1</handNumberLive>");
  EXPECT_EQ(Restart().m_WatchNumber, 0) << "a value that can't be read ends the reading";
  EXPECT_FALSE(PersistedKeys::HasKey("FivePSixToNewVersion"));

  // A switch of 1 becomes 10000, all moves, and a 0 becomes 0, even over the 5 in NumberGame.
  Write("<NumberGame>5</NumberGame><handNumberLive>1</handNumberLive><handNumberGame>0</handNumberGame>");
  EXPECT_EQ(Restart().m_WatchNumber, 10000);
  EXPECT_EQ(XmlSetting::GetInstance().m_PlayerNumber, 0);
  XmlSetting::GetInstance().SetWatchNumber(10);
  EXPECT_EQ(Restart().m_WatchNumber, 10);
}

TEST_F(SettingsFile, RecentRecords) {
  const QByteArray entry = "|1|18|a|a|86|2|18|b|b|86|1|-1|YYS|200|1|2020-05-01|t";
  // Semicolons part the records and bars their fields. The second record is malformed and is
  // skipped without losing those behind it; the first ends before the favourite field, which then
  // counts as false.
  Write("<zuijin9>7" + entry + ";broken|entry;42" + entry + "|True|1|6;9" + entry + "|True</zuijin9>");
  XmlSetting& setting = Restart();
  setting.SaveChessBookList(Book(1));
  EXPECT_TRUE(setting.chessBookList.empty()) << "nobody's list is open";
  setting.InitZuijin("9");
  EXPECT_EQ(RecentIds(), (std::vector<qint64>{7, 42, 9}));
  EXPECT_FALSE(setting.chessBookList[0]->isFavorate);
  EXPECT_EQ(setting.chessBookList[1]->reason, 6);
  EXPECT_EQ(setting.chessBookList[1]->gameType, PCChessBookType::YYS);

  // The title holds both separators, which are stored as their full-width forms. Record 42 moves
  // to the front instead of appearing twice, then 5 goes ahead of it; marking 7 leaves the order
  // alone.
  setting.SaveChessBookList(Book(42, "决赛|第一局;胜"));
  setting.SaveChessBookList(Book(5));
  setting.SetFavorite(7, true);
  Restart().InitZuijin("9");
  EXPECT_EQ(RecentIds(), (std::vector<qint64>{5, 42, 7, 9}));
  EXPECT_EQ(XmlSetting::GetInstance().chessBookList[1]->desc, "决赛｜第一局；胜");
  EXPECT_TRUE(XmlSetting::GetInstance().chessBookList[2]->isFavorate);
}

TEST_F(SettingsFile, RefusalsAndBackground) {
  XmlSetting& setting = XmlSetting::GetInstance();
  setting.SaveRefuseInvite("123", true);
  // The bound falls in 2019; a count of the same unit from 1970 would be around 1.7e16 and fail.
  EXPECT_GT(Restart().ReadRefuseInvite("123").toLongLong(), 637000000000000000) << "ticks since year 1";
  XmlSetting::GetInstance().SaveRefuseInvite("123", false);
  EXPECT_EQ(Restart().ReadRefuseInvite("123"), "");

  QObject screen;
  int changes = 0;
  Msgs::Inst().Reg(eEventType::SETTING_ITEM_CHANGED, u"SetBackground"_s, &screen,
                   [&](const Args&) { ++changes; });
  XmlSetting::GetInstance().SetBackground("bg_2");
  EXPECT_EQ(changes, 1) << "also for an unchanged name";
}
