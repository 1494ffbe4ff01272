#include "service_desk/support/gm_message_list.h"

#include "engine/clock.h"
#include "engine/literals.h"
#include "engine/text/json.h"
#include "service_desk/messages/gm.pb.h"
#include "state/user_info_data.h"

static const QString kStoredTime = u"yyyy/M/d H:mm:ss"_s;

GMMessageDto GMMessageDto::ConvertGmChatMessage(const proto::gm::GmChatMessage& message) {
  constexpr int kServersZone = 8 * 3600, kLongest = 4000;
  return {.seq = message.seq(),
          .session_uid = message.session_uid(),
          .sender_uid = message.sender_uid(),
          .content = QString::fromStdString(message.content()).left(kLongest),
          .time = QDateTime::fromSecsSinceEpoch(static_cast<quint32>(message.time()), Qt::OffsetFromUTC,
                                                kServersZone),
          .msg_type = message.msg_type()};
}

GMMessageDto GMMessageDto::Own(qint64 session, const QString& content, int type) {
  const User& self = *UserInfoData::Inst().Self;
  return {.session_uid = session,
          .senderName = self.userName,
          .sender_uid = self.uid,
          .content = content,
          .time = Clock::Inst().Now().toOffsetFromUtc(
              8 * 3600),  // as the others, or an answer would come before its question
          .avatarid = self.avatarid,
          .avatar_md5 = self.avatar_md5,
          .msg_type = type};
}

bool GMMessageList::Holds(const GMMessageDto& message) const {
  return std::ranges::any_of(*this, [&](const GMMessageDto& held) {
    return held.seq == message.seq && held.sender_uid == message.sender_uid &&
           held.content == message.content;
  });
}

QString GMMessageList::ToJsonString() const {
  const auto text = [](qint64 number) { return QString::number(number); };
  Json stored = Json::MakeMap({{"chatcount", Count()}});
  for (int i = 0; i < Count(); ++i) {
    const GMMessageDto& m = at(i);
    stored.Set(text(i), Json::MakeMap({{"seq", text(m.seq)},
                                       {"session_uid", text(m.session_uid)},
                                       {"senderName", m.senderName},
                                       {"sender_uid", text(m.sender_uid)},
                                       {"content", m.content},
                                       {"time", m.time.toString(kStoredTime)},
                                       {"avatarid", text(m.avatarid)},
                                       {"avatar_md5", text(m.avatar_md5)},
                                       {"msg_type", text(m.msg_type)},
                                       {"videoPath", m.videoPath}}));
  }
  return QString::fromUtf8(stored.Write());
}

void GMMessageList::FromJson(const QString& text) {
  clear();
  const Json stored = Json::Parse(text.toUtf8());
  for (int i = 0; i < stored["chatcount"].ToInt(); ++i) {
    const Json m = stored[QString::number(i)];
    if (!m.IsMap()) break;
    const auto number = [&m](const char* key) { return m[key].ToText().toLongLong(); };
    push_back({number("seq"), number("session_uid"), m["senderName"].ToText(), number("sender_uid"),
               m["content"].ToText(), QDateTime::fromString(m["time"].ToText(), kStoredTime),
               int(number("avatarid")), int(number("avatar_md5")), int(number("msg_type")),
               m["videoPath"].ToText()});
  }
  ReadIndex = Count();
}
