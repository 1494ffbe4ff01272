/*
 * Sends native records through the service's message callback and checks how the mail list, the
 * count and the change flag respond.
 */
#include <gtest/gtest.h>

#include "chat/mail/mail_data_mgr.h"
#include "net/native/nexa_service.h"

TEST(Mail, TheStoreFollowsTheAdapter) {
  using namespace NEXAMessage;
  MailDataMgr& mail = MailDataMgr::GetInstance();
  const auto notify = [](NEXAToVanta id, const NativeRecord& record) {
    NEXAService::Inst().OnNEXAMessageCallBackFunc(record.Type().size, static_cast<int>(id),
                                                  record.Data().data());
  };
  NativeRecord list(T2UMsgMessageInfo);
  list.Set("nMsgNum", 3);
  // The ids run 0, 1, 0, so the third mail overwrites the first in place and two remain.
  for (int i = 0; i < 3; ++i)
    list.SetPart("arrMsg",
                 NativeRecord(MsgUIData).Set("nMsgID", i % 2).SetText("strTitle", QString::number(i)), i);
  notify(NEXAToVanta::NotifyMessageInfo, list);
  ASSERT_EQ(mail.GetMailCount(), 2);
  EXPECT_EQ(mail.GetMail(0)->strTitle, "2") << "the first place, the last content";
  EXPECT_FALSE(mail.GetMailChange());

  // The record with tag 1 must leave the count at 0 and the flag down. The one with kServerTag
  // brings 4, which differs from 0 and so raises the flag.
  for (const int tag : {1, MailDataMgr::kServerTag}) {
    notify(NEXAToVanta::NotifyMailNum, NativeRecord(T2UMsgMailNum).Set("nServerTag", tag).Set("nMsgNum", 4));
    EXPECT_EQ(mail.GetMailNum(), tag == 1 ? 0 : 4);
    EXPECT_EQ(mail.GetMailChange(), tag != 1);
  }
  Services::DropAll();
}
