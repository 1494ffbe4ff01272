#pragma once

#include <QString>

#include "board/model/vector.h"

class Json;
namespace proto {
class Comment;
class RichComment;
class SQUserInfo;
class VoiceMsgData;
namespace game {
class RichComment;
class SQUserInfo;
class VoiceMsgData;
}  // namespace game
}  // namespace proto

// The rich comments of a live commentary. Each record reads the transit link's and the game server's form and
// the JSON form; reading clears first, and the JSON readers answer whether the result is valid.

enum class SP_RICHCOMMENT_T : int {
  SP_RICHCOMMENT_ERROR = 0,
  SP_RICHCOMMENT_TEXT = 1,
  SP_RICHCOMMENT_VOICEMSG = 2,
};

struct SP_VoiceMsgData {
  QString m_wstrFileID;
  int m_nTimeSeconds = 0;
  bool m_bListenClicked = false;  // already played; known only here

  void Clear() { *this = {}; }
  bool IsValid() const { return !m_wstrFileID.isEmpty() && m_nTimeSeconds > 0; }
  void fromProto(const proto::VoiceMsgData& record);
  void fromProto(const proto::game::VoiceMsgData& record);
  bool toProto(proto::VoiceMsgData* record) const;  // false, and an empty record, when not valid
  bool toProto(proto::game::VoiceMsgData* record) const;
  bool ParseFromJsonValue(const Json& value);
};

// The author of a rich comment.
struct SP_SQUserInfo {
  qint64 m_n64ID = 0;
  int m_nGrade = 0;
  QString m_wstrNameGradeLinkTxt;
  int m_nOccupation = 0;
  int m_TextColor = 0;

  void Clear() { *this = {}; }
  bool IsValid() const { return m_n64ID > 0 && !m_wstrNameGradeLinkTxt.isEmpty(); }
  void fromProto(const proto::SQUserInfo& record);
  void fromProto(const proto::game::SQUserInfo& record);
  bool toProto(proto::SQUserInfo* record) const;
  bool ParseFromJsonValue(const Json& value);
};

struct SP_RichComment {
  SP_RICHCOMMENT_T m_eType = SP_RICHCOMMENT_T::SP_RICHCOMMENT_ERROR;
  QString m_wstrComment;
  SP_VoiceMsgData m_clsVoiceMsgData;
  SP_SQUserInfo m_clsSQUserInfo;

  void Clear() { *this = {}; }
  bool IsValid() const;
  void fromProto(const proto::RichComment& record);
  void fromProto(const proto::game::RichComment& record);
  bool toProto(proto::RichComment* record) const;
  bool ParseFromJsonValue(const Json& value);
};
using SP_RichCommentPtr = std::shared_ptr<SP_RichComment>;

class SP_RichCommentArray : public Vector<SP_RichCommentPtr> {
 public:
  // Takes over the "already played" flag of this list's comment with the same voice file.
  void UpdateVoiceMsgListenClickedStatus(SP_RichComment& comment) const;
  // Both rebuild the list and keep the flags. An entry of the JSON list that isn't valid is left out; the
  // answer is whether any comment is there.
  void FromProto(const proto::Comment& record);
  bool ParseFromJsonValue(const Json& value);
};
