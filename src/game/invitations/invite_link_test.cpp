/*
 * Checks the link format from both ends: a record sent through Address, ExtraOf and PaserInviteCgi
 * must come back equal, and malformed data must give no record.
 */
#include "game/invitations/invite_link.h"

#include <gtest/gtest.h>

#include "engine/literals.h"
#include "engine/text/json.h"

TEST(InviteLink, AnyNameSurvivesTheWayThroughALink) {
  InviteLink::Record sent;
  sent.version = InviteLink::kGameVersion;
  sent.nickname = u"[林] &a=%41#\"{7}"_s;
  sent.time = 10;
  // 200 shifted by 32 bits puts a byte above 127 in the fifth place, which tests the signed and
  // unsigned casts.
  sent.dateid = InviteLink::DateId(12345 + (qint64(200) << 32));
  const QString link = InviteLink::Address(u"http://x/?title={0}&gamedata={1}&key={2}"_s,
                                           {u"约战 &gamedata=1"_s, InviteLink::Text(sent), {}});
  const auto got = InviteLink::PaserInviteCgi(InviteLink::ExtraOf(u"约战\n"_s + link + u'\n'));
  ASSERT_TRUE(got);
  EXPECT_EQ(InviteLink::Text(*got), InviteLink::Text(sent));
  EXPECT_EQ(InviteLink::SessionOf(*got), 12345 + (qint64(200) << 32));
}

TEST(InviteLink, WhatIsNoInvitationIsDropped) {
  // Each case pairs the data with the session expected, where -1 stands for no record. The second
  // one is readable only by the fallback if its decoded line break is refused.
  const std::pair<const char*, qint64> cases[] = {
      {R"(2000:{"dateid":[57,48,0,0,0,0,0,0]})", 12345},
      {"2000%3A%7B%22nickname%22%3A%22%0A%22%2C%22dateid%22%3A%5B1%2C0%2C0%2C0%2C0%2C0%2C0%2C0%5D%7D", 1},
      {R"({"dateid":[57,48]})", -1},
      {R"({"dateid":[256,0,0,0,0,0,0,0]})", -1},
      {R"({"dateid":"12345678"})", -1},
      {"]{[", -1},
      {"", -1},
  };
  for (const auto& [data, session] : cases) {
    const auto record =
        InviteLink::PaserInviteCgi(QString::fromUtf8(Json::MakeMap({{"game_data", data}}).Write()));
    EXPECT_EQ(record ? InviteLink::SessionOf(*record) : -1, session) << data;
  }
}
