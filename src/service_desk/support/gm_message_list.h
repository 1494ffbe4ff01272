#pragma once

#include <QDateTime>
#include <QString>

#include <vector>

namespace proto::gm {
class GmChatMessage;
}

// One message of the support chat.
struct GMMessageDto {
  qint64 seq = 0;          // of an own one that the server hasn't numbered yet: the least that it can get
  qint64 session_uid = 0;  // a session is named after its player
  QString senderName;
  qint64 sender_uid = 0;
  QString content;  // of a picture or video: its FileData
  QDateTime time;
  int avatarid = 0, avatar_md5 = 0;
  int msg_type = 0;  // 0 a text; else a MediaKind
  QString videoPath;

  // Whether the server has it. An own message bears no number of the server's.
  enum State { Received, Open, Sent, Failed } state = Received;
  int id = 0;  // of those written on this device; another one in each run

  void Settle(bool isSent) {  // unless it has been seen at the server
    if (state == Open) state = isSent ? Sent : Failed;
  }

  static GMMessageDto ConvertGmChatMessage(const proto::gm::GmChatMessage& message);
  static GMMessageDto Own(qint64 session, const QString& content, int type);  // written now
};

// A conversation, the oldest message first.
struct GMMessageList : std::vector<GMMessageDto> {
  int ReadIndex = 0;  // so many at the front are read

  int Count() const { return static_cast<int>(size()); }
  int CountAtServer() const;   // of these
  int CountAfterGap() const;   // those after the last hole in their numbers; 0: there is none
  qint64 LastNumber() const;   // of the server's
  GMMessageDto* Find(int id);  // an own one; none when it isn't here
  int PlaceOf(const GMMessageDto& message) const;  // where a new one of the server's belongs
  // The one that is the same as this of the server's, which an own one is from then on. None when it is new.
  const GMMessageDto* Recognise(const GMMessageDto& message);
  QString ToJsonString() const;
  void FromJson(const QString& text);  // as far as it can be read; all of it counts as read
};
