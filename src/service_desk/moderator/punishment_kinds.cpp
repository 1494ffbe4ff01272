/*
 * Holds the table of punishments that the menus and panels work from, and turns a chosen duration
 * into seconds. The words of the durations are shared by both, and a kind's place in the table is
 * the number by which GMQuickMenu passes it on.
 */
#include "service_desk/moderator/punishment_kinds.h"

// Runs parallel to kSeconds below: a word and its seconds must stand at the same index.
static const QStringList kDurationWords = {u"10分钟"_s, u"1小时"_s, u"1天"_s, u"1周"_s,
                                           u"1月"_s,    u"1年"_s,   u"永久"_s};

// "1天" is at index 2 and gives 86400. A month counts as 30.4 days, a year as 365, and "永久" as 50
// such years, which still fits an int. An unknown word has index -1, which is raised to 0, so it
// gives the shortest time, 600.
int PunishmentSeconds(const QString& duration) {
  constexpr int kSeconds[] = {600, 3600, 86400, 604800, 2626560, 31536000, 1576800000};
  return kSeconds[std::max<qsizetype>(0, kDurationWords.indexOf(duration))];
}

// mid(1, 4) offers an hour to a month, mid(3) a week to forever.
const std::array<PunishmentKind, 5>& PunishmentKinds() {
  using Command = PCGMCommand;
  using namespace proto::gm;
  // clang-format off
  static const std::array<PunishmentKind, 5> kinds = {{
      {u"禁言"_s, u"确认禁言 [%1] ?"_s, u"确认解除 [%1] 的禁言?"_s, kDurationWords,
       {u"刷屏"_s, u"骂人"_s, u"造谣"_s, u"不当言论"_s, u"发外部链接"_s, u"其他"_s},
       GPT_JINYAN, &Command::JINYANRequest, &Command::PunishRelieveJinYanRequest},
      {u"封号"_s, u"确认封号 [%1] ?"_s, u"确认解除 [%1] 的封号?"_s, kDurationWords,
       {u"恶意刷屏"_s, u"恶毒骂人"_s, u"反动色情"_s, u"严重耍赖"_s},
       GPT_FORBID_LOGIN, &Command::ForbidLoginRequest, &Command::UnForbidLoginRequest},
      {u"禁止呼叫"_s, u"确认禁止 [%1] 呼叫?"_s, u"确认解除 [%1] 的禁止呼叫?"_s, kDurationWords.mid(1, 4),
       {u"反复无端呼叫"_s}, GPT_UNKNOWN, &Command::ForbidCallRequest, &Command::UnForbidCallRequest},
      {u"禁止修改头像"_s, u"确认禁止 [%1] 修改头像?"_s, u"确认解除 [%1] 的禁止修改头像?"_s, kDurationWords.mid(3),
       {u"违规头像"_s}, GPT_UNKNOWN, &Command::ForbidModifyAvatarRequest, &Command::UnForbidModifyAvatarRequest},
      {u"禁止修改签名"_s, u"确认禁止 [%1] 修改签名?"_s, u"确认解除 [%1] 的禁止修改签名?"_s, kDurationWords.mid(3),
       {u"违规签名"_s}, GPT_UNKNOWN, &Command::ForbidModifySignatureRequest, &Command::UnModifySignatureRequest},
  }};
  // clang-format on
  return kinds;
}
