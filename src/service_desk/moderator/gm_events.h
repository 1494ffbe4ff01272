#pragma once

#include <QString>

#include <optional>

#include "engine/literals.h"
#include "game/messages/game.pb.h"

// The events of the service desk on Msgs. The prefixes tell the way: SC from the server to a controller, CV
// from a controller to its view, VC back. A reply travels as a std::shared_ptr<const Message>.
#define GM_EVENT(name) inline const QString name = QStringLiteral(#name)

namespace CallGMSceneMsg {
GM_EVENT(SC_ADD_SESSION);      // QList<qint64> uids; 1 those who wait, 2 the recent ones
GM_EVENT(SC_GET_UNREADCHAT);   // GmChatGetMessageResponse
GM_EVENT(SC_ADD_CHAT);         // GmChatMessageNotify
GM_EVENT(SC_ADD_HISTORYCHAT);  // GmChatGetMessageResponse
}  // namespace CallGMSceneMsg

namespace GMPanelMsg {
GM_EVENT(SC_GET_COMPLAINTLIST);  // GmGetComplaintListResponse
GM_EVENT(SC_GET_OP_LOG);         // GmGetOpLogResponse
GM_EVENT(CV_ROOM_OPENED);        // proto::game::RoomKey, which the moderator has entered
}  // namespace GMPanelMsg

namespace GMAlterPanelEvent {
GM_EVENT(GMALTER_VIEW_REFESH_UERINFO);      // the recent results, as "+" and "-"
GM_EVENT(MTID_GM_MODIFY_USER_INFO_RESULT);  // an EditKind; the result, -10001 when none came
}  // namespace GMAlterPanelEvent

// Each is followed by the text of a room's key.
namespace GMChatUICtrlMsgID {
GM_EVENT(SendChatInfo);      // the line
GM_EVENT(AddChatInfo);       // a ChatInfoPtr
GM_EVENT(ReceiveSystemLog);  // GmGetRoomLogResponse
}  // namespace GMChatUICtrlMsgID

enum class EditKind { Profile = 1, Score, Money };

// What a moderator changes about a player; the first values mean "unchanged".
struct ModifyUserInfoDto {
  static constexpr int kSame = -1, kSameGrade = -99;
  qint64 gmuid = 0, playeruid = 0;
  std::optional<QString> Name, recent;  // "+" a win, "-" a loss
  int gender = kSame, grade = kSameGrade, IsAI = kSame, Occupation = kSame, Za6 = kSame;
  qint64 money = 0, score = 0;  // differences
};

// What the moderators' panel is opened with.
struct GMPanelInitDto {
  std::optional<proto::game::RoomKey> RoomKey;
  int PunishiType = 0;
  QString Reason, UID, UserName;
};
