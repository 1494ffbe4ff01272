#include "live/record_chess/record_book_command.h"

#include <gtest/gtest.h>

#include "board/rooms/live_room.h"
#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "live/live_services.h"
#include "net/gateway/fake_gateway.h"

// The link broke before the answer to the second list, and the recorder went on.
TEST(RecordBookCommand, KnowsWhatTheServerHasAfterHundredsOfChangesWithoutALink) {
  FakeGateway gateway;
  StartLiveServices();
  Session::Inst().uid = 7;
  LiveRoom& room = *RoomManage::Inst().GetCurRecordBookRoom();
  const auto recorder = std::make_shared<proto::game::GameUserInfo>();
  recorder->set_uid(7);
  room.BeginGame(recorder, recorder, recorder, GameRule(), 1, 1);
  room.roomKey = std::make_shared<proto::game::RoomKey>();

  QStringList marks;
  for (int change = 1; change <= 1000; ++change) marks.append(QString::number(change));
  XmlSetting::Inst().LiveSentLists = marks.join(u' ');
  RecordBookCommand::Keep(room);
  EXPECT_TRUE(RecordBookCommand::MayBeOurs(u"2"_s));
  EXPECT_TRUE(
      RecordBookCommand::IsNewest(RecordBookCommand::MarkOf(room.operatearray.GetSetPieceNotifyList())));
  Session::Inst().uid = 0;
  Services::DropAll();
}
