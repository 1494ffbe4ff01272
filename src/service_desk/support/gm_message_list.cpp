/*
 * Keeps a support conversation in order while own messages have no server number yet. An own
 * message starts as Open and is settled as Sent or Failed; when the server's copy turns up,
 * Recognise gives it the number and makes it Received. The counts, PlaceOf and LastNumber
 * therefore trust seq only for Received messages and go by state or time for the others. The list
 * can be written to JSON and read back, with unfinished messages returning as failed.
 */
#include "service_desk/support/gm_message_list.h"

#include "chat/lost_lines.h"
#include "engine/clock.h"
#include "engine/literals.h"
#include "engine/text/json.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/support/support_outbox.h"
#include "state/user_info_data.h"

// Carries no time zone, so StoredTime has to add it again when reading.
static const QString kStoredTime = u"yyyy/M/d H:mm:ss"_s;
constexpr int kServersZone = 8 * 3600;

// Starts at 1, which leaves 0 to messages converted from the server's.
static int NextId() {
  static int last = 0;
  return ++last;
}

// The cast reads a negative 32-bit time as a large positive one, so -1 becomes 4294967295 and not
// a moment before 1970. Longer content is cut to 4000 UTF-16 units. The sender's name and avatar
// stay unset.
GMMessageDto GMMessageDto::ConvertGmChatMessage(const proto::gm::GmChatMessage& message) {
  constexpr int kLongest = 4000;
  return {.seq = message.seq(),
          .session_uid = message.session_uid(),
          .sender_uid = message.sender_uid(),
          .content = QString::fromStdString(message.content()).left(kLongest),
          .time = QDateTime::fromSecsSinceEpoch(static_cast<quint32>(message.time()), Qt::OffsetFromUTC,
                                                kServersZone),
          .msg_type = message.msg_type()};
}

// Needs a logged-in user, as Self is dereferenced. seq stays 0 here, which lets Recognise match
// any number unless the caller sets a higher bound.
GMMessageDto GMMessageDto::Own(qint64 session, const QString& content, int type) {
  const User& self = *UserInfoData::Inst().Self;
  return {.session_uid = session,
          .senderName = self.userName,
          .sender_uid = self.uid,
          .content = content,
          .time = Clock::Inst().Now().toOffsetFromUtc(
              kServersZone),  // as the others, or an answer would come before its question
          .avatarid = self.avatarid,
          .avatar_md5 = self.avatar_md5,
          .msg_type = type,
          .state = Open,
          .id = NextId()};
}

static bool IsAtServer(const GMMessageDto& message) {
  return message.state == GMMessageDto::Received || message.state == GMMessageDto::Sent;
}

int GMMessageList::CountAtServer() const {
  return static_cast<int>(std::ranges::count_if(*this, IsAtServer));
}

int GMMessageList::CountAfterGap() const {
  int count = 0, unnumbered = 0;
  qint64 next = 0;  // the number of the one after it
  // Sent messages account for missing numbers. With 5, one Sent, then 8, the difference 3 is more
  // than 1 + 1, so there is a hole; with 6 instead of 5 the difference is 2 and there is none.
  const auto isAfterGap = [&](qint64 before) { return next && next - before > unnumbered + 1; };
  for (auto message = rbegin(); message != rend(); ++message) {
    if (!IsAtServer(*message)) continue;
    if (message->state == GMMessageDto::Received) {
      // The Sent ones next to the hole may lie on either side of it, so they aren't counted.
      if (isAfterGap(message->seq)) return count - unnumbered;
      next = message->seq;
      unnumbered = 0;
    } else {
      ++unnumbered;
    }
    ++count;
  }
  // Only reached when no hole lies between two numbered messages. Sent ones at the very front are
  // measured against 0: one of them before number 5 leaves 5 > 2, a hole.
  return unnumbered && isAfterGap(0) ? count - unnumbered : 0;  // whether more is missing shows with its page
}

// Skips Sent messages, whose seq is only a lower bound.
qint64 GMMessageList::LastNumber() const {
  const auto last =
      std::find_if(rbegin(), rend(), [](const auto& held) { return held.state == GMMessageDto::Received; });
  return last == rend() ? 0 : last->seq;
}

// The pointer leads into the vector, so adding or removing messages can make it invalid.
GMMessageDto* GMMessageList::Find(int id) {
  const auto found = std::ranges::find(*this, id, &GMMessageDto::id);
  return found == end() ? nullptr : &*found;
}

// Searches from the end, where new messages usually belong. With 4 and 6 held, 5 gets place 1. Own
// messages without a number are compared by time, which is why both kinds of time must be right as
// moments.
int GMMessageList::PlaceOf(const GMMessageDto& message) const {
  const auto isLater = [&](const GMMessageDto& held) {
    return held.state == GMMessageDto::Received ? held.seq > message.seq : held.time > message.time;
  };
  int place = Count();
  while (place > 0 && isLater(at(place - 1))) --place;
  return place;
}

const GMMessageDto* GMMessageList::Recognise(const GMMessageDto& message) {
  constexpr int kClocksDiffer = 600;  // seconds
  const auto isSame = [&](const GMMessageDto& held) {
    const bool isNumbered = held.state == GMMessageDto::Received;
    // For an unnumbered one the bound on seq keeps an older message with the same words from
    // matching, and the time must differ by less than 600 seconds.
    return held.sender_uid == message.sender_uid && held.content == message.content &&
           (isNumbered ? held.seq == message.seq
                       : held.seq <= message.seq && std::abs(held.time.secsTo(message.time)) < kClocksDiffer);
  };
  // What failed is often written once more: then the second is the one that arrived.
  using enum GMMessageDto::State;
  // Received comes first, so that a page delivered twice finds its numbered message again and
  // doesn't use up an own one with the same words. Within a state the oldest match wins.
  for (const GMMessageDto::State state : {Received, Sent, Open, Failed})
    for (GMMessageDto& held : *this) {
      if (held.state != state || !isSame(held)) continue;
      // Seen at the server before its answer came: the outbox is told, and once the state is
      // Received a later Settle changes nothing.
      if (state == Open) SupportOutbox::Inst().OnSeen(held.session_uid, held.content);
      if (state == Failed) LostLines::Inst().OnSaid(SupportOutbox::PlaceOf(held.session_uid), held.content);
      held.seq = message.seq;
      held.state = Received;
      return &held;
    }
  return nullptr;
}

// Each message stands under its index as text, beside "chatcount". Its numbers are written as text
// too, which FromJson expects. ReadIndex and the ids are not stored.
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
                                       {"videoPath", m.videoPath},
                                       {"state", text(m.state)}}));
  }
  return QString::fromUtf8(stored.Write());
}

static QDateTime StoredTime(const QString& text) {
  QDateTime time = QDateTime::fromString(text, kStoredTime);
  // Keeps the clock's digits and changes only the zone: 9:00 stays 9:00, now at UTC+8, whatever
  // zone the device is in.
  time.setOffsetFromUtc(kServersZone);
  return time;
}

// What was on its way when the client ended has not arrived.
static GMMessageDto::State StateOf(qint64 stored) {
  using enum GMMessageDto::State;
  return stored == Open || stored == Failed ? Failed : stored == Sent ? Sent : Received;
}

void GMMessageList::FromJson(const QString& text) {
  clear();
  const Json stored = Json::Parse(text.toUtf8());
  for (int i = 0; i < stored["chatcount"].ToInt(); ++i) {
    const Json m = stored[QString::number(i)];
    // Stops at the first gap, so a count that is too high does no harm, but entries behind a
    // missing one are not loaded.
    if (!m.IsMap()) break;
    const auto number = [&m](const char* key) { return m[key].ToText().toLongLong(); };
    // The values are given by position and must follow the order of GMMessageDto's fields. Text
    // that isn't a number becomes 0. Each message gets a new id, those from the server as well.
    push_back({number("seq"), number("session_uid"), m["senderName"].ToText(), number("sender_uid"),
               m["content"].ToText(), StoredTime(m["time"].ToText()), int(number("avatarid")),
               int(number("avatar_md5")), int(number("msg_type")), m["videoPath"].ToText(),
               StateOf(number("state")), NextId()});
  }
  ReadIndex = Count();
}
