/*
 * Checks the old protocol's byte layout, its connection over a real local socket, and the panels
 * that open once for each name. The tests of the connection and of the panels work on singletons,
 * so both end with Services::DropAll.
 */
#include <gtest/gtest.h>

#include "app/legacy/net_manager.h"
#include "app/legacy/panel_mgr.h"
#include "http/core/test_server.h"
#include "ui/tips/ui_common_tip_view.h"

namespace {

TEST(OldProtocol, NamesAndObjectsTravel) {
  const QByteArray bytes = MsgBase::Encode({"登录", Json::MakeMap({{"id", 7}})});
  // 16 bytes follow the first length: 2 for the name's length, 6 for the name in UTF-8 and 8 for
  // the JSON. The explicit size 4 keeps the zero bytes of the literal.
  EXPECT_EQ(bytes, QByteArray("\x10\0\x06\0", 4) + "登录{\"id\":7}");
  int taken = 0;
  EXPECT_EQ(MsgBase::DecodeName(bytes, 2, &taken), "登录");
  EXPECT_EQ(taken, 8);
  EXPECT_EQ(MsgBase::Decode("登录", bytes, 10, 8).content["id"].ToInt(), 7);
  EXPECT_EQ(MsgBase::DecodeName(bytes.left(9), 2, &taken), QString());
  EXPECT_EQ(taken, 0);
  EXPECT_TRUE(MsgBase::Encode({QString(70000, 'x')}).isEmpty());
}

TEST(OldProtocol, ABadFrameDoesNotHoldUpTheOthers) {
  QTcpServer server;
  ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
  NetManager& net = NetManager::Inst();
  QStringList events;
  net.AddEventListener(NetManager::NetEvent::ConnectSucc, &net,
                       [&](const QString&) { events += "connected"; });
  net.AddEventListener(NetManager::NetEvent::Close, &net, [&](const QString&) { events += "closed"; });
  net.Connect("127.0.0.1", server.serverPort());
  ASSERT_TRUE(Until([&] { return server.hasPendingConnections() && net.SockIsNotNullOrConnected(); }));
  QTcpSocket* peer = server.nextPendingConnection();
  const QByteArray frame = NetMessage(100, "abc").toBytes();
  QByteArray bad = frame;
  bad[6] = 'X';
  // Thirteen frames go out, one of them altered, so twelve must count. Update takes ten at most,
  // so this needs two calls or more.
  peer->write(frame + bad + frame.repeated(11));
  int taken = 0;
  EXPECT_TRUE(Until([&] { return (taken += net.Update()) == 12; })) << taken;
  net.Send({"bye"});
  net.Close();
  // Nine bytes: two lengths of 2, the name with 3 and an empty object with 2.
  EXPECT_TRUE(Until([&] { return peer->bytesAvailable() == 9; }));
  EXPECT_EQ(events, QStringList({"connected", "closed"}));
  Services::DropAll();
}

TEST(OldPanels, OneOfAKindUntilItsButtonIsPressed) {
  PanelMgr& panels = PanelMgr::Inst();
  panels.Open<TipPanel>(TipPanel::kName, MakeArgs(QString("甲")));
  panels.Open<TipPanel>(TipPanel::kName, MakeArgs(QString("乙")));
  ASSERT_EQ(UIManager::Inst().CommonTips().size(), 1u);
  // The second Open found the name taken and returned, so the first text stays.
  EXPECT_EQ(UIManager::Inst().CommonTips().back()->textContent->Text(), "甲");
  UIManager::Inst().CommonTips().back()->buttonCommit->Press();
  EXPECT_FALSE(panels.IsOpen(TipPanel::kName));
  Services::DropAll();
}

}  // namespace
