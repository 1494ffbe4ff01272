#include "live/record_chess/record_book_command.h"

#include <gtest/gtest.h>

#include "board/rooms/live_room.h"
#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "live/live_services.h"
#include "net/gateway/fake_gateway.h"

class KeptRecord : public testing::Test {
 protected:
  KeptRecord() {
    StartLiveServices();
    Session::Inst().uid = 7;
    const auto recorder = std::make_shared<proto::game::GameUserInfo>();
    recorder->set_uid(7);
    room_.BeginGame(recorder, recorder, recorder, GameRule(), 1, 1);
    room_.roomKey = std::make_shared<proto::game::RoomKey>();
  }
  ~KeptRecord() override {
    Session::Inst().uid = 0;
    Services::DropAll();
  }

  FakeGateway gateway_;
  LiveRoom& room_ = *RoomManage::Inst().GetCurRecordBookRoom();
};

// The link broke before the answer to the second list, and the recorder went on.
TEST_F(KeptRecord, TheServersListStaysKnownAfterHundredsOfChangesWithoutALink) {
  QStringList marks;
  for (int change = 1; change <= 1000; ++change) marks.append(QString::number(change));
  XmlSetting::Inst().LiveSentLists = marks.join(u' ');
  RecordBookCommand::Keep(room_);
  EXPECT_TRUE(RecordBookCommand::MayBeOurs(u"2"_s));
  EXPECT_TRUE(
      RecordBookCommand::IsNewest(RecordBookCommand::MarkOf(room_.operatearray.GetSetPieceNotifyList())));
}

TEST_F(KeptRecord, AStoneThatWasTakenBackIsStillLookedForAfterALateAnswer) {
  RecordBookCommand::Keep(room_);
  const QString without = RecordBookCommand::MarkOf(room_.operatearray.GetSetPieceNotifyList());
  XmlSetting::Inst().LiveSentLists = QStringList{without, u"with"_s, without}.join(u' ');
  RecordBookCommand::SendStored(*room_.roomKey, without);  // the server had that before both
  EXPECT_TRUE(RecordBookCommand::MayBeOurs(u"with"_s));
}
