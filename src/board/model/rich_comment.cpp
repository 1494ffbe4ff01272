/*
 * Moves rich comments between the two protobuf families, JSON and the model, and keeps the played
 * flag of voice messages when a list is read anew. Templates hold the code that is the same for
 * both families, and the public methods only choose the record type. Validity decides what leaves
 * the model and what comes in from JSON: an invalid part writes nothing, and an invalid JSON entry
 * is cleared and reported as false. The protobuf readers take a record as it comes.
 */
#include "board/model/rich_comment.h"

#include "engine/text/json.h"
#include "game/messages/game_comments.pb.h"
#include "protocol/transit/messages/transit.pb.h"

namespace {

// Both links use the same records under two names.
template <class Record>
void ReadVoice(SP_VoiceMsgData& voice, const Record& record) {
  voice.Clear();
  voice.m_wstrFileID = QString::fromStdString(record.file_id());
  voice.m_nTimeSeconds = record.time_seconds();
}

template <class Record>
bool WriteVoice(const SP_VoiceMsgData& voice, Record* record) {
  // The record is emptied before the check, so on false it holds nothing from an earlier use.
  record->Clear();
  if (!voice.IsValid()) return false;
  record->set_file_id(voice.m_wstrFileID.toStdString());
  record->set_time_seconds(voice.m_nTimeSeconds);
  return true;
}

template <class Record>
void ReadUser(SP_SQUserInfo& user, const Record& record) {
  user.Clear();
  user.m_n64ID = record.uid();
  user.m_wstrNameGradeLinkTxt = QString::fromStdString(record.name_grade_linktxt());
  user.m_nGrade = record.grade();
  user.m_nOccupation = record.occupation();
  user.m_TextColor = record.text_color();
}

template <class Record>
void ReadComment(SP_RichComment& comment, const Record& record) {
  comment.Clear();
  // The number is taken over unchecked. One that is neither text nor voice stays in the object,
  // and IsValid then answers false.
  comment.m_eType = static_cast<SP_RICHCOMMENT_T>(record.type());
  comment.m_wstrComment = QString::fromStdString(record.text_comment());
  // Absent parts are not read, so they stay as Clear left them.
  if (record.has_voice_comment()) comment.m_clsVoiceMsgData.fromProto(record.voice_comment());
  if (record.has_sq_user_info()) comment.m_clsSQUserInfo.fromProto(record.sq_user_info());
}

// Keeps the record when it is valid, clears it otherwise.
template <class Record>
bool KeepIfValid(Record& record) {
  if (!record.IsValid()) record.Clear();
  // Asks again after the clearing, so the result describes the object as the caller gets it.
  return record.IsValid();
}

}  // namespace

void SP_VoiceMsgData::fromProto(const proto::VoiceMsgData& record) {
  ReadVoice(*this, record);
}
void SP_VoiceMsgData::fromProto(const proto::game::VoiceMsgData& record) {
  ReadVoice(*this, record);
}
bool SP_VoiceMsgData::toProto(proto::VoiceMsgData* record) const {
  return WriteVoice(*this, record);
}
bool SP_VoiceMsgData::toProto(proto::game::VoiceMsgData* record) const {
  return WriteVoice(*this, record);
}
void SP_SQUserInfo::fromProto(const proto::SQUserInfo& record) {
  ReadUser(*this, record);
}
void SP_SQUserInfo::fromProto(const proto::game::SQUserInfo& record) {
  ReadUser(*this, record);
}
void SP_RichComment::fromProto(const proto::RichComment& record) {
  ReadComment(*this, record);
}
void SP_RichComment::fromProto(const proto::game::RichComment& record) {
  ReadComment(*this, record);
}

bool SP_VoiceMsgData::ParseFromJsonValue(const Json& value) {
  // Null leaves the object untouched, unlike a value that is present but invalid, which clears it.
  if (value.IsNull()) return false;
  Clear();
  m_wstrFileID = value["id"].ToText();
  m_nTimeSeconds = value["time"].ToInt();
  return KeepIfValid(*this);
}

bool SP_SQUserInfo::toProto(proto::SQUserInfo* record) const {
  record->Clear();
  if (!IsValid()) return false;
  record->set_uid(m_n64ID);
  record->set_name_grade_linktxt(m_wstrNameGradeLinkTxt.toStdString());
  record->set_grade(m_nGrade);
  // Optional fields are set only when they say something, so the receiver can tell a missing value
  // from a given one.
  if (m_nOccupation > 0) record->set_occupation(m_nOccupation);
  if (m_TextColor != 0) record->set_text_color(m_TextColor);
  return true;
}

bool SP_SQUserInfo::ParseFromJsonValue(const Json& value) {
  if (value.IsNull()) return false;
  Clear();
  m_n64ID = value["id"].ToLong();
  m_nGrade = value["grade"].ToInt();
  m_wstrNameGradeLinkTxt = value["namegradetxt"].ToText();
  m_nOccupation = value["occupation"].ToInt();
  m_TextColor = value["color"].ToInt();
  return KeepIfValid(*this);
}

// A text needs words and a voice message a valid recording; any other type is invalid whatever it
// carries. The user plays no part in it.
bool SP_RichComment::IsValid() const {
  if (m_eType == SP_RICHCOMMENT_T::SP_RICHCOMMENT_TEXT) return !m_wstrComment.isEmpty();
  return m_eType == SP_RICHCOMMENT_T::SP_RICHCOMMENT_VOICEMSG && m_clsVoiceMsgData.IsValid();
}

bool SP_RichComment::toProto(proto::RichComment* record) const {
  record->Clear();
  if (!IsValid()) return false;
  // After the check above the type is text or voice, so the else branch is the text.
  if (m_eType == SP_RICHCOMMENT_T::SP_RICHCOMMENT_VOICEMSG) {
    m_clsVoiceMsgData.toProto(record->mutable_voice_comment());
  } else {
    record->set_text_comment(m_wstrComment.toStdString());
  }
  record->set_type(static_cast<int>(m_eType));
  // The check comes first because mutable_sq_user_info() alone would already create an empty user
  // in the record.
  if (m_clsSQUserInfo.IsValid()) m_clsSQUserInfo.toProto(record->mutable_sq_user_info());
  return true;
}

bool SP_RichComment::ParseFromJsonValue(const Json& value) {
  if (value.IsNull()) return false;
  Clear();
  m_eType = static_cast<SP_RICHCOMMENT_T>(value["type"].ToInt());
  // Only the part that belongs to the type is read: a voice message with a "comment" keeps no text
  // from it.
  if (m_eType == SP_RICHCOMMENT_T::SP_RICHCOMMENT_VOICEMSG)
    m_clsVoiceMsgData.ParseFromJsonValue(value["voice"]);
  if (m_eType == SP_RICHCOMMENT_T::SP_RICHCOMMENT_TEXT) m_wstrComment = value["comment"].ToText();
  // The result is ignored, because a comment without a usable user still counts.
  m_clsSQUserInfo.ParseFromJsonValue(value["user"]);
  return KeepIfValid(*this);
}

// Called on the old list to mark a newly read comment. The file id identifies the recording, and
// the first match decides; without one the comment keeps its own flag.
void SP_RichCommentArray::UpdateVoiceMsgListenClickedStatus(SP_RichComment& comment) const {
  if (comment.m_eType != SP_RICHCOMMENT_T::SP_RICHCOMMENT_VOICEMSG) return;
  for (const SP_RichCommentPtr& known : *this)
    if (known->m_eType == comment.m_eType &&
        known->m_clsVoiceMsgData.m_wstrFileID == comment.m_clsVoiceMsgData.m_wstrFileID) {
      comment.m_clsVoiceMsgData.m_bListenClicked = known->m_clsVoiceMsgData.m_bListenClicked;
      return;
    }
}

void SP_RichCommentArray::FromProto(const proto::Comment& record) {
  // The copy shares the old comments through their pointers, which keeps them alive after clear()
  // so that their flags can still be looked up.
  const SP_RichCommentArray before = *this;
  clear();
  for (const proto::RichComment& entry : record.rich_comment_ary()) {
    auto comment = std::make_shared<SP_RichComment>();
    comment->fromProto(entry);
    // Has to follow fromProto, which clears the comment and brings the file id needed for the
    // search.
    before.UpdateVoiceMsgListenClickedStatus(*comment);
    push_back(comment);
  }
}

// Null keeps the present list. Any other value replaces it, so a value without a single usable
// comment leaves the list empty and returns false.
bool SP_RichCommentArray::ParseFromJsonValue(const Json& value) {
  if (value.IsNull()) return false;
  const SP_RichCommentArray before = *this;
  clear();
  for (const Json& entry : value["richcomment"].Items()) {
    auto comment = std::make_shared<SP_RichComment>();
    // One bad entry is skipped and the rest are still read. The flag is looked up only for entries
    // that are kept.
    if (!entry.IsMap() || !comment->ParseFromJsonValue(entry)) continue;
    before.UpdateVoiceMsgListenClickedStatus(*comment);
    push_back(comment);
  }
  return !empty();
}
