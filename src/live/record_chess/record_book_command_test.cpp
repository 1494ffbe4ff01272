/*
 * Checks that the recorder's moves survive broken links, late answers and a second device. The
 * fixture makes the session's user the recorder of the current record room and answers requests
 * through a fake gateway. The first two tests write the sent marks into the settings directly, and
 * the last one plays a whole exchange in which each step depends on the marks left by the one
 * before.
 */
#include "live/record_chess/record_book_command.h"

#include <gtest/gtest.h>

#include "board/rooms/live_room.h"
#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "live/live_services.h"
#include "live/messages/record_chess.pb.h"
#include "live/record_chess/live_net_events.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"

// Each test gets freshly started services and a room whose recorder is uid 7.
class KeptRecord : public testing::Test {
 protected:
  KeptRecord() {
    StartLiveServices();
    // The session and the people of the game must share this uid, or Keep and OnDropPiece would
    // return early and the tests would check nothing.
    Session::Inst().uid = 7;
    const auto recorder = std::make_shared<proto::game::GameUserInfo>();
    recorder->set_uid(7);
    room_.BeginGame(recorder, recorder, recorder, GameRule(), 1, 1);
    // Keep does nothing for a room without a key, so even the tests that don't look at the key
    // need one.
    room_.roomKey = std::make_shared<proto::game::RoomKey>();
  }
  ~KeptRecord() override {
    // The session is shared by the whole test program, so its user is taken back here.
    Session::Inst().uid = 0;
    Services::DropAll();
  }

  FakeGateway gateway_;
  LiveRoom& room_ = *RoomManage::Inst().GetCurRecordBookRoom();
};

// The link broke before the answer to the second list, and the recorder went on.
TEST_F(KeptRecord, TheServersListStaysKnownAfterHundredsOfChangesWithoutALink) {
  // Keep adds a mark to these 1000, and of the 1001 the 601 from index 200 on are removed. What
  // stays is 1 to 200, 802 to 1000 and the new one, so both the early mark 2 and the newest are
  // still found.
  QStringList marks;
  for (int change = 1; change <= 1000; ++change) marks.append(QString::number(change));
  XmlSetting::Inst().LiveSentLists = marks.join(u' ');
  RecordBookCommand::Keep(room_);
  EXPECT_TRUE(RecordBookCommand::MayBeOurs(u"2"_s));
  EXPECT_TRUE(
      RecordBookCommand::IsNewest(RecordBookCommand::MarkOf(room_.operatearray.GetSetPieceNotifyList())));
}

TEST_F(KeptRecord, AStoneThatWasTakenBackIsStillLookedForAfterALateAnswer) {
  // This also stores the list for the room's key, without which SendStored would stop before it
  // confirms anything.
  RecordBookCommand::Keep(room_);
  const QString without = RecordBookCommand::MarkOf(room_.operatearray.GetSetPieceNotifyList());
  // A stone was put and taken back, so the first and the last list are equal. Confirm must go by
  // the first of them, or the mark between them would be lost.
  XmlSetting::Inst().LiveSentLists = QStringList{without, u"with"_s, without}.join(u' ');
  RecordBookCommand::SendStored(*room_.roomKey, without);  // the server had that before both
  EXPECT_TRUE(RecordBookCommand::MayBeOurs(u"with"_s));
}

TEST_F(KeptRecord, AnotherDevicesMovesAreReplacedOnlyWhenTheRecorderSaysSo) {
  using namespace proto::record_chess;
  room_.Game().SetStatus(GameStatus::GS_LAYOUT);
  room_.roomKey->set_server_type(ConstCfg::RECORD_CHESS_SVR);
  room_.roomKey->set_server_id(1);
  room_.roomKey->set_room_id(1);
  room_.roomKey->set_create_time(1);
  int asked = 0;
  QObject recorder;
  Msgs::Inst().Reg(RecordChessMsg::RECORD_CHESS_TWO_LISTS, &recorder, [&](const Args&) { ++asked; });
  EnterRecordChessRoomResponse theirs;
  // The reply carries the recorder's own key, so the stored list counts as belonging to the
  // entered room.
  theirs.set_error_code(0);
  *theirs.mutable_room_key() = *room_.roomKey;
  const auto look = [&] { gateway_.Answer(ConstCfg::RECORD_CHESS_SVR, RECORD_CHESS_ENTER_ROOM, theirs); };
  const auto put = [&](int x, StoneColor color) { RecordBookCommand::OnDropPiece(x, 3, color, room_); };
  const auto moves = [&] { return room_.GetChessData().setPieceData().GetMainBranchRoundNum(); };
  // Sends the empty list while the link is still good. This is the one update that is counted
  // further down.
  RecordBookCommand::Keep(room_);
  const auto breakLink = [] {
    emit ChannelMgr::Inst().OnlineStateChanged(ChannelType::FGW, ChannelStatus::Disconnected);
  };
  // The row is left unset and so reads as 0, while his own stones go to row 3; the two lists can't
  // match by chance.
  const auto goOnThere = [&](int x, proto::game::StoneColor color) {
    proto::game::SetPieceNotify& move = *theirs.add_set_pieces();
    move.set_x(x);
    move.set_color(color);
  };

  // Both sides now have one move, but a different one, so the marks differ and the first question
  // comes. After his second move his list is also the longer one, which brings the second.
  goOnThere(9, proto::game::BLACK);
  breakLink();
  put(3, StoneColor::SC_BLACK);
  look();
  put(4, StoneColor::SC_WHITE);  // the question was closed
  look();
  EXPECT_EQ(asked, 2);
  // Asking alone changes nothing: his two moves stay on the board, and none of them has been sent.
  EXPECT_EQ(moves(), 2);
  EXPECT_EQ(gateway_.Count(RECORD_CHESS_UPDATE_CHESS), 1);

  // Taking the server's mark as the starting point is how his own list gets chosen. Keep adds his
  // mark after it, and the next look finds the server at a known older list, so his two moves are
  // sent.
  RecordBookCommand::StartFrom(RecordBookCommand::MarkOf(theirs.set_pieces()));  // his own go on
  RecordBookCommand::Keep(room_);
  look();
  EXPECT_EQ(gateway_.Last<UpdateRecordChessRequest>(RECORD_CHESS_UPDATE_CHESS).set_pieces(1).x(), 4);
  UpdateRecordChessResponse taken;
  taken.set_error_code(0);
  gateway_.Answer(ConstCfg::RECORD_CHESS_SVR, RECORD_CHESS_UPDATE_CHESS, taken);

  breakLink();  // with nothing of his own that would be lost
  // The server's list now has three moves against his two. The count of 3 at the end therefore
  // shows that it took the place of his, and the unchanged number of questions that it did so
  // silently.
  goOnThere(10, proto::game::WHITE);
  goOnThere(11, proto::game::BLACK);
  RecordBookCommand::LookAgain(*room_.roomKey);
  look();
  EXPECT_EQ(asked, 2);
  EXPECT_EQ(moves(), 3);
}
