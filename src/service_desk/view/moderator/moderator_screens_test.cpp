/*
 * Drives the moderators' screens through their own controls, feeds answers straight into the
 * services or fires their events, and checks rows, tips and what would be sent. ConfirmTip reads
 * the open tip and also commits it, so calling it is the moderator's consent and its place among
 * the steps matters. Much of the state sits in singletons shared by the tests, which is why the
 * fixture drops the services after each one.
 */
#include <gtest/gtest.h>

#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"
#include "live/broadcast/broadcast_service.h"
#include "live/messages/broadcast_svr.pb.h"
#include "live/messages/broadcast_svr_mgr.pb.h"
#include "net/codec/net_message.h"
#include "net/gateway/fake_gateway.h"
#include "net/gateway/fgw_net_events.h"
#include "service_desk/moderator/gm_commands.h"
#include "service_desk/moderator/gm_service.h"
#include "service_desk/view/moderator/gm_chat_view.h"
#include "service_desk/view/moderator/judge_item.h"
#include "service_desk/view/moderator/ui_gm_alter_player_info_view.h"
#include "service_desk/view/moderator/ui_gm_live_control.h"
#include "service_desk/view/moderator/ui_gm_panel_control.h"
#include "state/user_info_data.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

class ModeratorScreens : public testing::Test {
 protected:
  void TearDown() override { Services::DropAll(); }
  // The text of the open tip, which is confirmed.
  static QString ConfirmTip() {
    // The first tip in use is taken. Its text is read before the press, because the press runs the
    // tip's action, which may open another. An empty result means that no tip was open.
    for (UICommonTipView* tip : UIManager::Inst().CommonTips()) {
      if (!tip->IsUsing) continue;
      const QString text = tip->textContent->Text();
      tip->buttonCommit->Press();
      return text;
    }
    return {};
  }
};

TEST_F(ModeratorScreens, AComplaintsReasonIsTakenApart) {
  // One case for each way through GetReason: a label with words after it, a label with nothing
  // after it, the prefix with fixed texts, a number without a label, and a text shorter than its
  // label.
  const struct {
    const char *reason, *label, *supplement;
  } cases[] = {{"2对手骂人很难听", "对手骂人", "很难听"},
               {"3对手填子", "对手填子", ""},
               {"-1买棋谱", "举报广告", "玩家举报违规聊天信息"},
               {"7别的", "未知原因", "7别的"},
               {"4对手", "问题数据", "数据读取报错，数据ID：0"}};
  for (const auto& [reason, label, supplement] : cases) {
    proto::gm::Complaint complaint;
    // Without a room key each case would end in the row for broken data, whatever its reason. The
    // id is left unset, hence the 0 in the last case.
    complaint.mutable_room_key()->set_room_id(3);
    complaint.set_reason(reason);
    const QVariantMap row = JudgeItem::iniItem(complaint);
    EXPECT_EQ(row["Reason"], label) << reason;
    EXPECT_EQ(row["Supplement"], supplement) << reason;
  }
}

TEST_F(ModeratorScreens, AComplaintStaysUntilItsRoomIsEnteredOrKnownToBeClosed) {
  UIBase view;
  auto* control = new UIGMPanelControl(&view);
  control->BeginLife();
  proto::gm::GmGetComplaintListResponse list;
  list.add_complaints()->mutable_room_key()->set_room_id(3);
  list.mutable_complaints(0)->set_reason("3对手填子");
  // Round one finds the room open: the row must outlive the lookup and a timed-out entry, and go
  // only when its own room opens. Round two finds the room closed, and the row must go at once.
  for (const bool isClosed : {false, true}) {
    // The flag also serves as a number: ids 0 and 1 keep the rounds' complaints apart, and below
    // it is the result code, 0 for found and 1 for closed.
    list.mutable_complaints(0)->set_id(isClosed);
    Msgs::Inst().Fire(GMPanelMsg::SC_GET_COMPLAINTLIST,
                      MakeArgs(std::make_shared<const decltype(list)>(list)));
    control->complaints->Press(0);
    proto::broadcast_svr_mgr::GetBroadCastSvrInfoByShareResponse found;
    found.set_result(isClosed);
    found.add_server_info();
    // Pressing the row only starts the lookup; the complaint must still be listed while the answer
    // is awaited.
    EXPECT_EQ(control->complaints->Count(), 1);
    BroadcastService::Inst().BroadcastSvrMgrProcess(
        0, proto::broadcast_svr_mgr::GET_BROADCAST_SVR_INFO_BY_SHARE_INFO, NetMessage::EncodeProto(found));
    EXPECT_EQ(control->complaints->Count(), !isClosed);
    if (isClosed) continue;
    // Entering the room times out, so the moderator never got in and the complaint has to stay.
    BroadcastService::Inst().BroadcastSvrProcess(FgwNetEvents::OverTime, proto::broadcast_svr::ENTER_ROOM,
                                                 {});
    EXPECT_EQ(control->complaints->Count(), 1);
    EXPECT_FALSE(BroadcastService::Inst().IsGMView) << "the next room would open in the moderators' page";
    proto::game::RoomKey room = list.complaints(0).room_key();
    // The complaint's key has no create time, which reads as 0. Time 9 is therefore another game
    // with the same room number, and the check at the start of the next pass finds the row still
    // there. Time 0 is the right game and removes it.
    for (const int time : {9, 0}) {  // a later game has the same number
      EXPECT_EQ(control->complaints->Count(), 1);
      room.set_create_time(time);
      Msgs::Inst().Fire(GMPanelMsg::CV_ROOM_OPENED,
                        MakeArgs(std::make_shared<const proto::game::RoomKey>(room)));
    }
    EXPECT_EQ(control->complaints->Count(), 0);
  }
}

TEST_F(ModeratorScreens, SilenceIsNeverASuccess) {
  using namespace proto::gm;
  for (const int id :
       {MTID_GM_USER_COMPLAINT_REQUEST, MTID_GM_JINYAN, MTID_GM_UNFORBID_CALL_GM, MTID_GM_MODIFY_AVATAR}) {
    // A timeout comes with an empty body, so the tip has to follow from the result and the id
    // alone.
    GMService::Inst().GMServiceProcess(FgwNetEvents::OverTime, id, {});
    const QString tip = ConfirmTip();
    EXPECT_TRUE(tip.contains("重试")) << id << qPrintable(tip);
  }
}

TEST_F(ModeratorScreens, EachAnswerToASaveSettlesOnlyItsOwnFields) {
  // Set before the view is shown, because its Create reads the role and opens the coins field to
  // ROLE_OM only.
  UserInfoData::Inst().Self->Role = proto::gm::ROLE_OM;
  UIManager::Inst().RegisterView<UIGMAlterPlayerInfoView>(UIType::UIGMAlterPlayerInfo);
  const auto read = [](const GMPalyerData& player) {
    return UIManager::Inst().ShowUI<UIGMAlterPlayerInfoView>(UIType::UIGMAlterPlayerInfo, MakeArgs(player));
  };
  auto* view = read({.UserName = "甲", .Uid = 7, .Gold = 100, .Grade = 18, .Recent = "1"});
  // Recent has just one result, so the 19 rows come from the slots of grade 18.
  EXPECT_EQ(view->_List_GameRecord->Count(), 19);
  view->_Input_UserName->Type("乙");
  view->_Input_Gold->Type("250");
  // Slot 0 holds a win, and one press makes it a loss, which the question calls 败.
  view->_List_GameRecord->Press(0);
  view->_Button_Save->Press();
  EXPECT_EQ(ConfirmTip(), "确定要修改用户\"甲\"的用户名、金币、最近战绩为乙、250、败?");

  // The name and results are accepted, while the coins are refused with code 5. The length is
  // passed because a body with a zero byte would otherwise end there.
  GMService::Inst().GMServiceProcess(0, proto::gm::MTID_GM_MODIFY_USER_INFO, QByteArray("\x08\x00", 2));
  GMService::Inst().GMServiceProcess(0, proto::gm::MTID_GM_ADD_MONEY, QByteArray("\x08\x05", 2));
  EXPECT_EQ(ConfirmTip(), "修改用户金币错误，错误码：5");
  // No success tip may follow, since one part of the save failed.
  EXPECT_EQ(ConfirmTip(), "");
  // The accepted name now counts as the old one and only the coins still differ, so the question
  // names 乙 and asks about 250 alone.
  view->_Button_Save->Press();
  EXPECT_EQ(ConfirmTip(), "确定要修改用户\"乙\"的金币为250?");

  // Now he may have them or not, and they are sent as a difference.
  GMService::Inst().GMServiceProcess(FgwNetEvents::OverTime, proto::gm::MTID_GM_ADD_MONEY, {});
  // Save is disabled while the outcome is in doubt, so this press must not raise a question.
  view->_Button_Save->Press();
  EXPECT_EQ(ConfirmTip(), "");
  // Fresh data ends the doubt: the view warns once, and from here on differences count from the
  // 250 just read.
  read({.UserName = "乙", .Uid = 7, .Gold = 250, .Grade = 18, .Recent = "0"});
  EXPECT_TRUE(ConfirmTip().startsWith("没有收到修改结果"));
  view->_Input_Gold->Type("300");
  view->_Button_Save->Press();
  EXPECT_EQ(ConfirmTip(), "确定要修改用户\"乙\"的金币为300?");
}

TEST_F(ModeratorScreens, EveryGradeAndEveryResultCanBeChosen) {
  UserInfoData::Inst().Self->Role = proto::gm::ROLE_OM;
  UIManager::Inst().RegisterView<UIGMAlterPlayerInfoView>(UIType::UIGMAlterPlayerInfo);
  const GMPalyerData player{.UserName = "甲", .Uid = 7, .Grade = 30, .Recent = "101"};
  auto* view =
      UIManager::Inst().ShowUI<UIGMAlterPlayerInfoView>(UIType::UIGMAlterPlayerInfo, MakeArgs(player));
  // Grade 30 isn't one this role can give, so the view puts it in front at index 0, and the first
  // regular grade moves to index 1.
  EXPECT_EQ(view->_Combox_Grade->GetCurContent(), "13段") << "which the list lacks";
  view->_Combox_Grade->Select(1);  // the list's first

  const auto loss = [&] { return view->_List_GameRecord->Value(1, "text"); };
  // Slot 1 of "101" is a loss with a result after it, so the press asks whether to clear from
  // there. ConfirmTip would agree to that, so the loop below cancels instead. The refusal leaves
  // the loss in place, and the second press turns it into a win.
  view->_List_GameRecord->Press(1);
  for (UICommonTipView* tip : UIManager::Inst().CommonTips())
    if (tip->IsUsing) tip->buttonCancel->Press();
  EXPECT_EQ(loss(), "负");
  view->_List_GameRecord->Press(1);
  EXPECT_EQ(loss(), "胜");
  view->_Button_Save->Press();
  EXPECT_EQ(ConfirmTip(), "确定要修改用户\"甲\"的段位、最近战绩为18级、胜胜胜?");
}

TEST_F(ModeratorScreens, TheRoomChatPanelKeepsTheLastLinesOfItsRoomAndSends) {
  proto::game::RoomKey room, other;
  room.set_room_id(4);
  UIBase view;
  auto* chat = new GMChatView(&view);
  chat->ViewInit(room);
  const auto say = [](const proto::game::RoomKey& key, int number) {
    const auto line = std::make_shared<ChatInfo>();
    line->msg_content = QString::number(number);
    Msgs::Inst().Fire(GMChatUICtrlMsgID::AddChatInfo + CommonTool::GetRoomKeyString(key), MakeArgs(line));
  };
  // These are 513 lines, 0 to 512, one over the limit. "0" is pushed out and "1" becomes the first
  // row.
  for (int i = 0; i <= 512; ++i) say(room, i);
  // Fired under another room's key, so it must reach neither the list nor the newest line.
  say(other, 999);
  EXPECT_EQ(chat->mLoopListView->Count(), 512);
  EXPECT_EQ(chat->mLoopListView->Value(0, "text"), "1");
  EXPECT_EQ(chat->_chatText->Text(), "512");

  QStringList sent;
  Msgs::Inst().Reg(GMChatUICtrlMsgID::SendChatInfo + CommonTool::GetRoomKeyString(room), chat,
                   [&](const Args& args) { sent += Arg<QString>(args, 0); });
  // Blanks alone must send nothing, and the second text must arrive without the spaces around it.
  for (const char* typed : {"  ", " 请文明对局 "}) {
    chat->inputField->Type(typed);
    chat->SendChatInfo();
  }
  EXPECT_EQ(sent, QStringList("请文明对局"));
}

TEST_F(ModeratorScreens, ARematchInTheSameTabHasItsWholeLog) {
  using namespace proto::gm;
  FakeGateway gateway;
  UIBase view;
  auto* control = new UIGMLiveControl(&view);
  // The same room number with create times 1 and 2 makes the second round a rematch in the same
  // control. Its request must start at 0 again, although the first game has already brought a line
  // of log.
  for (const int time : {1, 2}) {
    const auto room = std::make_shared<proto::game::RoomKey>();
    room->set_room_id(3);
    room->set_create_time(time);
    control->Init(MakeArgs(std::shared_ptr<const proto::game::RoomKey>(room)));
    control->StartSetPiece({});
    EXPECT_EQ(gateway.Last<GmGetRoomLogRequest>(MTID_GM_GET_ROOM_LOG_REQUEST).start(), 0);
    GmGetRoomLogResponse log;
    *log.mutable_room_key() = *room;
    log.add_log_list()->set_log_msg("黑方停一手");
    Msgs::Inst().Fire(GMChatUICtrlMsgID::ReceiveSystemLog + CommonTool::GetRoomKeyString(*room),
                      MakeArgs(std::make_shared<const GmGetRoomLogResponse>(log)));
  }
}

}  // namespace
