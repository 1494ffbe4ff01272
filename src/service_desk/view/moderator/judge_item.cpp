/*
 * Turns a complaint into the row shown to moderators. GetReason splits the reason text into a
 * label and the player's words by its first characters, and iniItem builds the row from them. A
 * complaint without a usable reason or a room key still gets a row, which keeps its id so that it
 * can be deleted.
 */
#include "service_desk/view/moderator/judge_item.h"

#include "service_desk/moderator/gm_commands.h"

// The reason's label and the player's words; nothing when the text is shorter than its label.
static std::optional<std::pair<QString, QString>> GetReason(const QString& reason) {
  // Tested before the single digit is read, since "-" alone would turn into 0.
  if (reason.startsWith(u"-1")) return std::pair(u"举报广告"_s, u"玩家举报违规聊天信息"_s);
  if (reason.startsWith(u'0')) return std::pair(u"系统自动举报"_s, u"检测到发言违规"_s);
  const QString label = GMsvrCommand::ReasonLabel(reason.left(1).toInt());
  if (label.isEmpty()) return std::pair(u"未知原因"_s, reason);
  if (reason.size() <= label.size()) return {};
  // Digit and label are cut off by length: "2对手骂人很难听" loses 1 + 4 characters and leaves "很难听".
  return std::pair(label, reason.mid(1 + label.size()));
}

QVariantMap JudgeItem::iniItem(const proto::gm::Complaint& complaint) {
  const auto reason = GetReason(QString::fromStdString(complaint.reason()).left(300));
  const QString id = QString::number(complaint.id());
  if (!reason || !complaint.has_room_key())
    return {{"id", id},
            {"isReadable", false},
            {"RoomNum", "0"},
            {"Reason", u"问题数据"_s},
            {"Name", "----"},
            {"Time", "----"},
            {"Supplement", u"数据读取报错，数据ID："_s + id},
            {"Button", u"删除数据"_s}};
  const auto& room = complaint.room_key();
  return {{"id", id},
          {"isReadable", true},
          {"RoomNum", room.has_room_id() ? QString::number(room.room_id()) : QString()},
          {"Reason", reason->first},
          {"Supplement", reason->second},
          {"Name", QString::fromStdString(complaint.user_name()).left(40)},
          {"Time", QString::fromStdString(complaint.time()).left(40)},
          {"Button", u"查看详情"_s}};
}
