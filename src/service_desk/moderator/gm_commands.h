#pragma once

#include <vector>

#include "engine/singleton.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/moderator/gm_events.h"

// A player's call for a moderator.
class GMsvrCommand : public SingletonBase<GMsvrCommand> {
 public:
  static constexpr int kAdvertisement = -1;       // a reason that makes it a report
  static QString ReasonLabel(int inform_reason);  // of 1 to 4; else empty

  void CallWebMasterRequst(int roomid, qint64 uid, qint64 oppenuid, int inform_reason,
                           const QString& reportText);
  void SendMsgToGMSvr(int msgID, const google::protobuf::MessageLite& request);
};

// All other requests to the moderator server, which decides who may. GMService takes the answers.
class PCGMCommand : public SingletonBase<PCGMCommand> {
 public:
  using RoomKey = proto::game::RoomKey;
  using Room = const std::optional<RoomKey>&;

  void GetPermissionRequest();  // the own
  void GetPermissionRequest(qint64 uid);

  // --- Punishments; times in seconds ---
  void JINYANRequest(const QString& jinyanReason, int time, qint64 uid, Room roomKey);
  void PunishRelieveJinYanRequest(qint64 uid);
  void ForbidLoginRequest(const QString& forbidReason, int time, qint64 uid, Room roomKey);
  void UnForbidLoginRequest(qint64 uid);
  void ForbidModifySignatureRequest(const QString& forbidReason, int time, qint64 uid, Room);
  void UnModifySignatureRequest(qint64 uid);
  void ForbidModifyAvatarRequest(const QString& forbidReason, int time, qint64 uid, Room);
  void UnForbidModifyAvatarRequest(qint64 uid);
  void ForbidCallRequest(const QString& forbidReason, int time, qint64 uid, Room);
  void UnForbidCallRequest(qint64 uid);
  void PunishNotifyRequest(proto::gm::GmPunishType type, qint64 uid, int time, const RoomKey& roomKey,
                           const QString& name);
  void RecordSearch(bool isGM, qint64 uid, qint64 startTime, qint64 endTime, int index);

  // --- Complaints and their rooms ---
  void PanQiRequest();  // the open complaints
  void DelComplaint(const std::vector<qint64>& id);
  static constexpr double kRoomLogTimeOut = 12;  // nobody waits for it, and a late answer would be told twice
  void GetRoomLog(const RoomKey& room_key, std::optional<int> max_size, std::optional<int> start);
  void JudgeGame(const RoomKey& room_key, std::optional<int> win_color, std::optional<float> win_count,
                 std::optional<qint64> lose_uid, int reason);

  // --- Edits of a player ---
  void ModifyUserInfoRequest(const ModifyUserInfoDto& dto);  // up to three requests, one for each EditKind
  void GMModifyAvatar(qint64 uid, int avatarId);
  void GMModifySign(qint64 uid, const QString& sign);

  // --- The support chat ---
  void CheckHaveGMMessage();
  void SendGmMessage(qint64 session_uid, const QString& content, int type);  // through SupportOutbox
  void GetUnreadMessage(qint64 session_uid);
  void GetHistoryMessage(qint64 session_uid, int start, int count);
  void LookForGmMessage(qint64 session_uid);  // among the newest, for SupportOutbox
  void CheckReadGMMessage(qint64 session_uid, qint64 seq);

  void SendMsgToGameSvr(int msgID, const google::protobuf::MessageLite& request);
  void SendMsgToGameSvr(int msgID);
};
