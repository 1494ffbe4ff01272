/*
 * Feeds server messages through the test gateway and checks what they leave behind: the read
 * states in the notice store, and the dialogs and logouts that pushed messages cause.
 */
#include "chat/messages/online_push.pb.h"
#include "chat/notices/system_notices_data.h"
#include "chat/notices/system_notify_command.h"
#include "chat/test_chat.h"
#include "foundation/msgs.h"
#include "login/login_event.h"
#include "ui/tips/ui_dialog_timer.h"

namespace {

using Notices = ChatTest;

TEST_F(Notices, EachConfirmationAppliesItsOwnIdsAndAnErrorKeepsTheList) {
  using namespace proto::system_notice;
  SystemNoticesData& store = SystemNoticesData::Inst();
  GetSystemNoticeFlatListResponse list;
  for (const int id : {1, 2, 3}) list.add_notice()->set_notice_id(id);
  // Indexes 0 and 1 are notices 1 and 2. State 0 is unread, while notice 3 keeps no state and is
  // not counted, hence 2.
  for (const int withState : {0, 1}) list.mutable_notice(withState)->set_state(0);
  gateway->Reply(ConstCfg::SVR_TYPE_SYSTEM_NOTICE, MTID_GET_SYSTEM_NOTICE_FLAT_LIST, list);
  EXPECT_EQ(store.GetUnReadCount(), 2);

  SystemNotifyCommand::ReportReadSystemNoticeRequest({1});
  // Both requests are out before either is answered, so the store can tell the confirmations apart
  // only by the ids kept with each request.
  SystemNotifyCommand::ReportReadSystemNoticeRequest({2});
  ReportReadSystemNoticeResponse confirmation;
  Answer(gateway->sent[0], confirmation);
  confirmation.set_result(ERROR_SYS_NOTICE_DB_TIMEOUT);
  Answer(gateway->sent[1], confirmation);
  EXPECT_EQ(store.GetAllReadIdList(), SystemNoticesData::Ids{1});

  // The reply now has no notices, but its error result must keep it from replacing the three that
  // are stored.
  list.Clear();
  list.set_result(ERROR_SYS_NOTICE_DB_TIMEOUT);
  gateway->Reply(ConstCfg::SVR_TYPE_SYSTEM_NOTICE, MTID_GET_SYSTEM_NOTICE_FLAT_LIST, list);
  EXPECT_EQ(store.NoticeList().size(), 3u);
  Session::Inst().LogOut();
  EXPECT_TRUE(store.NoticeList().empty());
}

TEST_F(Notices, OnlyTheConfirmedDialogThatCarriesItLogsOut) {
  using namespace proto::online_push;
  QObject listener;
  int logOuts = 0;
  Msgs::Inst().Reg(LoginEvent::GAME_LOGOUT, &listener, [&](const Args&) { ++logOuts; });
  const auto push = [&](DialogType type, int seconds, ActionType action) {
    DialogMessageNotify dialog;
    dialog.set_type(type);
    dialog.set_duration_s(seconds);
    dialog.add_closed_act(action);
    dialog.set_msg(ActionType_Name(action));
    gateway->Reply(ConstCfg::SVR_TYPE_ONLINE_PUSH_SVR, DIALOG_MESSAGE_NOTIFY, dialog);
  };
  // Both carry a logout that must not happen: a countdown and a toast have nothing to confirm.
  // Three seconds later both rows are gone.
  push(DialogType_Model, 2, ActionType_LogOut);
  push(DialogType_Modeless, 0, ActionType_LogOut);
  EXPECT_EQ(TimedDialogs::Inst().rows->Count(), 2);
  FrameLoop::Inst().TickSeconds(3);
  EXPECT_EQ(TimedDialogs::Inst().rows->Count(), 0);

  push(DialogType_Model, 0, ActionType_None);
  push(DialogType_Model, 0, ActionType_LogOut);
  ASSERT_EQ(OpenTips().size(), 2u);
  // The tip confirmed first carries ActionType_None, so the count stays 0. The remaining one
  // carries the logout and brings it to 1.
  OpenTips().front()->buttonCommit->Press();
  EXPECT_EQ(logOuts, 0);
  TakeTip();
  EXPECT_EQ(logOuts, 1);
}

}  // namespace
