/*
 * Keeps a recorder's actions together with a running number and turns them into messages or JSON
 * text. The number is separate from the list's length, since it can be set on its own and is
 * stored on its own. GetDifArray depends on the last action in the list carrying the current
 * number, which is why putting and popping move both together.
 */
#include "board/rooms/operate_array.h"
#include "engine/literals.h"

#include <QString>

#include "engine/text/json.h"
#include "game/messages/game.pb.h"

void OperateArray::PutOperate(const SetOperate& operate) {
  push_back(operate);
  ++localseq;
}

void OperateArray::PopOperate() {
  pop_back();
  --localseq;
}

void OperateArray::Reset() {
  clear();
  localseq = 0;
}

OperateArray OperateArray::GetDifArray(int seq) const {
  OperateArray newer;
  // With number 12 and five actions held, a caller at 10 gets the last two. A caller at 12 gets
  // none, and so does one at 6, because six actions are wanted and only five are there.
  const int count = localseq - seq;
  if (count > 0 && count <= size()) newer.insert(*this, size() - count, count);
  return newer;
}

std::vector<proto::game::SetPieceNotify> OperateArray::GetSetPieceNotifyList() const {
  std::vector<proto::game::SetPieceNotify> list;
  // Undos and passes are converted like stones; the list doesn't carry the action's type.
  for (const SetOperate& operate : *this) {
    int x, y, color;
    ChessUtil::ParseXYInt(operate.set_piece, x, y, color);
    proto::game::SetPieceNotify& notify = list.emplace_back();
    notify.set_x(x);
    notify.set_y(y);
    notify.set_color(proto::game::StoneColor_IsValid(color) ? static_cast<proto::game::StoneColor>(color)
                                                            : proto::game::EMPTY);
  }
  return list;
}

QString OperateArray::ToJsonString(int64_t uid, const proto::game::RoomKey& roomKey) const {
  // An absent key field is written as an empty value and not as 0, so the two can be told apart in
  // the text.
  const auto number = [](bool present, int64_t value) { return present ? Json(value) : Json(); };
  Json json = Json::MakeMap({{u"uid"_s, uid},
                             {u"roomid"_s, number(roomKey.has_room_id(), roomKey.room_id())},
                             {u"serverid"_s, number(roomKey.has_server_id(), roomKey.server_id())},
                             {u"servertype"_s, number(roomKey.has_server_type(), roomKey.server_type())},
                             {u"createtime"_s, number(roomKey.has_create_time(), roomKey.create_time())},
                             {u"localseq"_s, localseq},
                             {u"operatecount"_s, size()}});
  for (int i = 0; i < size(); ++i) {
    // Each action is stored under its index as text, "0" for the first, and FromJson looks it up
    // by the same key.
    const SetOperate& operate = (*this)[i];
    json.Set(QString::number(i), Json::MakeMap({{u"type"_s, QString::number(static_cast<int>(operate.type))},
                                                {u"branchround"_s, QString::number(operate.branchround)},
                                                {u"set_piece"_s, QString::number(operate.set_piece)}}));
  }
  return QString::fromUtf8(json.Write());
}

bool OperateArray::FromJson(const QString& text, int64_t& uid, proto::game::RoomKey& roomKey) {
  // Clearing first means that each failure below leaves the array empty.
  Reset();
  Json json;
  if (!Json::Parse(text, &json)) return false;
  for (const char* member :
       {"uid", "roomid", "serverid", "servertype", "createtime", "localseq", "operatecount"})
    if (json[member].ToText().isEmpty()) return false;

  // The actions go into a local array, so a broken entry halfway leaves no partial list. The
  // caller's uid and room key are likewise written only after the last entry has been read.
  OperateArray read;
  const int count = json["operatecount"].ToInt();
  for (int i = 0; i < count; ++i) {
    const Json entry = json[QString::number(i)];
    if (!entry.IsMap()) return false;
    SetOperate operate;
    operate.type = static_cast<EMOperateType>(entry["type"].ToInt());
    operate.branchround = entry["branchround"].ToInt();
    operate.set_piece = entry["set_piece"].ToInt();
    read.push_back(operate);
  }
  // The stored number is taken over directly, as push_back doesn't count and the number may exceed
  // the list's length.
  read.localseq = json["localseq"].ToInt();
  *this = read;
  uid = json["uid"].ToLong();
  roomKey.set_room_id(json["roomid"].ToInt());
  roomKey.set_server_id(json["serverid"].ToInt());
  roomKey.set_server_type(json["servertype"].ToInt());
  roomKey.set_create_time(json["createtime"].ToLong());
  return true;
}
