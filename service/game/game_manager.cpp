// The manager of the game servers (30006): leads players back into their game, matches them on the playing
// fields, and carries invitations.
#include <QDateTime>

#include "net/messages/error.pb.h"
#include "service/game/game_server.h"
#include "service/problems_versus/battle_server.h"

using namespace proto::room;
using namespace proto::game;
using namespace proto::error;

namespace {

constexpr int kInvitationSeconds = 30, kLinkSeconds = 600;
constexpr int kReturnSeconds = 8;     // between two players' return when the links of both have broken
constexpr int kEntrySeconds = 5;      // in which a client that is awake comes into the room
constexpr int kMostInvitations = 20;  // of one player, at a time
constexpr int kNoSuchField = ConstCfg::NEC_GMS_FIELD_NOT_EXIST;

struct Invitation {
  qint64 inviter = 0, invitee = 0;
  GameRule rule;
  // Without an invitee it travels as a link, and whoever follows that may accept.
  bool IsFor(qint64 uid) const { return invitee ? uid == invitee : uid != inviter; }
};

class GameManager {
 public:
  void Attach(Service& service) {
    service_ = &service;
    games_ = &GameServer::Of(service);
    AddSession();
    AddMatching();
    AddInvitations();
    QObject::connect(&service, &Service::SignedOff, &service, [this](qint64 uid) { waiting_.erase(uid); });
  }

 private:
  template <class Request, class Response, class Handler>
  void On(int messageId, Handler handler) {
    service_->On<Request, Response>(ConstCfg::GAME_SVR_MGR, messageId, handler);
  }
  template <class Message>
  void Push(qint64 uid, int messageId, const Message& message) {
    service_->Push(uid, ConstCfg::GAME_SVR_MGR, messageId, message);
  }

  void AddSession();
  void AddMatching();
  void AddInvitations();
  QueryGameLockResponse LockOf(qint64 uid) const;
  void Match(qint64 uid, const FieldCfg& field);
  void CallOff(qint64 uid, InviteType type);
  void CallTheHouse(qint64 uid, int fieldId, int attempt);
  int Invite(qint64 inviter, const InvitePlayerRequest& request, qint64* session);
  void TakeAnswer(const Call& call, const GameRuleAnswerRequest& request, int patience);
  void Answer(qint64 uid, qint64 session, bool accept);
  void EndInvitationsOf(qint64 invitee, qint64 newInviter);
  void EndInvitations(const std::array<qint64, 2>& players);
  void Enter(GameRoom::Setup setup);
  void CallIn(qint64 uid);

  Service* service_ = nullptr;
  GameServer* games_ = nullptr;
  struct Waiting {
    int field = 0, attempt = 0;
  };
  std::map<qint64, Waiting> waiting_;  // by player
  int lastAttempt_ = 0;
  std::map<qint64, Invitation> invitations_;  // by session
  qint64 lastSession_ = 100;                  // the client keeps 1 for itself
};

QueryGameLockResponse GameManager::LockOf(qint64 uid) const {
  QueryGameLockResponse lock;
  if (BattleServer& battles = BattleServer::Of(*service_); battles.IsRacing(uid)) {
    const ldvs::RoomKey& key = battles.RoomOf(uid)->Key();
    lock.set_result(0);
    lock.set_uid(uid);
    lock.set_server_type(key.server_type());
    lock.set_server_id(key.server_id());
    lock.set_room_id(key.room_id());
    return lock;
  }
  const auto room = games_->RoomOf(uid);
  const GameRoom::Seat* seat = room ? room->SeatOf(uid) : nullptr;
  // Whose game has ended while he was away is led back once, to hear of it.
  const bool isLocked = seat && !seat->house && (room->IsRunning() || seat->isOffline);
  lock.set_result(isLocked ? 0 : NEC_LOCK_NOT_EXIST_ERR);
  if (!isLocked) return lock;
  lock.set_uid(uid);
  lock.set_server_type(ConstCfg::GAME_SVR);
  lock.set_server_id(GameServer::kServerId);
  lock.set_room_id(room->Id());
  lock.set_room_create_time(room->Key().create_time());
  return lock;
}

void GameManager::AddSession() {
  On<LoginGameSvrMgrRequest, LoginGameSvrMgrResponse>(
      RM_LOGIN_GAME_SVR_MGR_REQUEST, [this](const Call& call, const auto&, auto& response) {
        response.set_result(0);
        *response.mutable_lock_response() = LockOf(call.uid);
        service_->After(0, [this, uid = call.uid] { CallIn(uid); });
      });
  On<QueryGameLockRequest, QueryGameLockResponse>(
      RM_QUERY_GAME_LOCK_REQUEST,
      [this](const Call& call, const auto&, auto& response) { response = LockOf(call.uid); });
  On<proto::room::HeartBeatRequest, proto::room::HeartBeatResponse>(
      RM_HEART_BEAT_REQUEST, [](const Call&, const auto& request, auto& response) {
        response.set_client_time_us(request.client_time_us());
        response.set_server_time_us(QDateTime::currentMSecsSinceEpoch() * 1000);
      });
  On<FetchAllFieldInfoRequest, FetchAllFieldInfoResponse>(
      RM_FETCH_ALL_FIELD_INFO_REQUEST, [this](const Call&, const auto&, auto& response) {
        std::map<int, int> people;
        for (const auto& [uid, waiting] : waiting_) ++people[waiting.field];
        for (const auto& [id, room] : games_->Rooms())
          if (room->IsRunning()) people[room->GetSetup().field.field_id()] += 2;
        response.set_result(0);
        for (const FieldCfg& field : games_->Fields().All()) {
          FieldInfo* info = response.add_field_infos();
          info->set_field_id(field.field_id());
          info->set_people_num(people[field.field_id()]);
        }
      });
}

// Both players are told where their room is, and report there when they are ready.
void GameManager::Enter(GameRoom::Setup setup) {
  const auto players = setup.players;
  const auto room = games_->Open(std::move(setup));
  EndInvitations(players);
  for (const qint64 uid : players) {
    waiting_.erase(uid);
    if (games_->IsHousePlayer(uid) && !service_->IsOnline(uid)) games_->SeatHousePlayer(*room, uid);
    CallIn(uid);
  }
}

// Also whoever has lost the first call with his link.
void GameManager::CallIn(qint64 uid) {
  const auto room = games_->RoomOf(uid);
  if (!room || room->State() != RGS_READY || room->SeatOf(uid)->isReady) return;
  EnterRoomNotify notify;
  notify.set_result(0);
  notify.set_server_type(ConstCfg::GAME_SVR);
  notify.set_server_id(GameServer::kServerId);
  notify.set_invite_type(room->GetSetup().inviteType);
  notify.set_room_id(room->Id());
  Push(uid, RM_ENTER_ROOM_NOTIFY, notify);
}

// --- playing fields ---

void GameManager::AddMatching() {
  service_->OnCall(ConstCfg::GAME_SVR_MGR, RM_AUTO_INVITE_REQUEST, [this](const Call& call) {
    const auto request = NetMessage::DecodeProto<AutoInviteRequest>(call.body);
    if (!request) return;
    CallOff(call.uid, IT_AUTO);  // with his link he has lost the room that was found, or his word to leave it
    const FieldCfg* field = games_->Fields().Find(request->field_id());
    const Player* player = service_->players().Find(call.uid);
    AutoInviteResponse response;
    response.set_result(0);
    if (!field || !player) {
      response.set_result(kNoSuchField);
    } else if (games_->IsBusy(call.uid)) {
      response.set_result(NEC_PLAYER_ALREADY_IN_GAME);
    } else if (player->money < field->capital_money() + field->fee_money()) {
      response.set_result(NEC_FIELD_NEED_MONEY_NOT_ENOUGH);
    }
    if (field) response.set_playing_type(static_cast<PlayingType>(RuleOf(*field).playing_type()));
    service_->Reply(call, response);
    if (response.result() == 0) Match(call.uid, *field);
  });
  On<AutoInviteCancelRequest, AutoInviteCancelResponse>(
      RM_AUTO_INVITE_CANCEL_REQUEST, [this](const Call& call, const auto&, auto& response) {
        waiting_.erase(call.uid);  // also comes when a game has begun, and then finds nothing
        CallOff(call.uid, IT_AUTO);
        response.set_result(0);
      });
}

void GameManager::Match(qint64 uid, const FieldCfg& field) {
  const auto opponent = std::find_if(waiting_.begin(), waiting_.end(), [&](const auto& entry) {
    return entry.first != uid && entry.second.field == field.field_id() && !games_->IsBusy(entry.first);
  });
  if (opponent != waiting_.end()) {
    return Enter({0, {opponent->first, uid}, RuleOf(field), IT_AUTO, field});
  }
  waiting_[uid] = {field.field_id(), ++lastAttempt_};
  if (const double patience = service_->Options().houseAfter; patience > 0)
    service_->After(patience, [this, uid, id = field.field_id(), attempt = lastAttempt_] {
      CallTheHouse(uid, id, attempt);
    });
}

// Who withdraws his invitation before he has come into the room doesn't play, nor does who leaves the search
// before the other one has come too. Who was found by a search goes on looking, unless his client sleeps.
void GameManager::CallOff(qint64 uid, InviteType type) {
  const auto room = games_->RoomOf(uid);
  if (!room || room->State() != RGS_READY || room->GetSetup().inviteType != type) return;
  GameRoom::Seat& seat = *room->SeatOf(uid);
  if (seat.isReady && type != IT_AUTO) return;
  const GameRoom::Seat& other = room->Other(seat);
  const bool isAwake = other.isReady || room->Idle() < kEntrySeconds;
  room->Advance(60);   // nobody waits that long for a player
  games_->Advance(0);  // the other one hears at once that there is no room
  if (type == IT_AUTO && !other.house && isAwake && service_->IsOnline(other.uid))
    Match(other.uid, room->GetSetup().field);
}

void GameManager::CallTheHouse(qint64 uid, int fieldId, int attempt) {
  const auto waiting = waiting_.find(uid);
  if (waiting == waiting_.end() || waiting->second.attempt != attempt || games_->IsBusy(uid)) return;
  const FieldCfg& field = *games_->Fields().Find(fieldId);
  // Who reads an invitation, or is asked for another game, may prefer that.
  const auto room = games_->RoomOf(uid);
  const bool isInvited =
      (room && room->Open() == GameRoom::Question::Rematch) ||
      std::ranges::any_of(invitations_, [uid](const auto& entry) { return entry.second.invitee == uid; });
  const qint64 opponent = isInvited ? 0 : games_->FindHousePlayer(service_->players().Find(uid)->grade);
  if (opponent) return Enter({0, {uid, opponent}, RuleOf(field), IT_AUTO, field});
  service_->After(1, [this, uid, fieldId, attempt] { CallTheHouse(uid, fieldId, attempt); });
}

// --- invitations ---

void GameManager::AddInvitations() {
  On<InvitePlayerRequest, InvitePlayerResponse>(
      RM_INVITE_PLAYER_REQUEST, [this](const Call& call, const auto& request, auto& response) {
        qint64 session = 0;
        response.set_result(Invite(call.uid, request, &session));
        response.set_session_id(session);
        response.set_session_expire_time_s(kInvitationSeconds);
      });
  On<InvitePlayerCancelRequest, InvitePlayerCancelResponse>(
      RM_INVITE_PLAYER_CANCEL_REQUEST, [this](const Call& call, const auto& request, auto& response) {
        response.set_result(0);
        // Whose answer was lost has no number to name: he means all that wait for a player.
        std::erase_if(invitations_, [&](const auto& entry) {
          const auto& [session, invitation] = entry;
          const bool isMeant =
              request.session_id() ? session == request.session_id() : invitation.invitee != 0;
          if (!isMeant || invitation.inviter != call.uid) return false;
          InvitePlayerCancelNotify notify;
          notify.set_session_id(session);
          Push(invitation.invitee, RM_INVITE_PLAYER_CANCEL_NOTIFY, notify);
          return true;
        });
        const auto room = games_->RoomOf(call.uid);
        if (!room || room->GetSetup().players[0] != call.uid) return;  // he follows another's invitation
        if (!request.session_id() || request.session_id() == room->GetSetup().invitation)
          CallOff(call.uid, IT_MANUAL);
      });
  service_->OnCall(ConstCfg::GAME_SVR_MGR, GC_GAME_RULE_ANSWER_REQUEST, [this](const Call& call) {
    const auto request = NetMessage::DecodeProto<GameRuleAnswerRequest>(call.body);
    if (request) TakeAnswer(call, *request, kReturnSeconds);
  });
}

// A player sees one invitation, the last. Who sent the one before it hears at once that he waits in vain.
void GameManager::EndInvitationsOf(qint64 invitee, qint64 newInviter) {
  std::erase_if(invitations_, [&](const auto& entry) {
    const Invitation& invitation = entry.second;
    if (!invitee || invitation.invitee != invitee) return false;
    InvitePlayerNotify denied;
    denied.set_result(NEC_INVITE_DENIED);
    if (invitation.inviter != newInviter) Push(invitation.inviter, RM_INVITE_PLAYER_NOTIFY, denied);
    return true;
  });
}

// An inviter whose link has just broken gets a moment to come back before the game is called off. Who sits in
// a game by now has nothing more to hear: his answer came twice, or the two have invited each other.
void GameManager::TakeAnswer(const Call& call, const GameRuleAnswerRequest& request, int patience) {
  const auto found = invitations_.find(request.session_id());
  const bool isOurs = found != invitations_.end() && found->second.IsFor(call.uid);
  const bool isAlone = isOurs && request.accept() && !service_->IsOnline(found->second.inviter);
  if (isAlone && patience > 0) {
    service_->After(1, [this, call, request, patience] { TakeAnswer(call, request, patience - 1); });
    return;
  }
  GameRuleAnswerResponse response;
  const bool isRacing = isOurs && request.accept() && games_->IsBusy(call.uid);
  response.set_result(!request.accept()                        ? 0  // a no is never too late
                      : !isOurs && games_->IsPlaying(call.uid) ? 0
                      : !isOurs || isAlone || isRacing         ? NEC_MAKE_RULE_FAILED
                      : games_->IsBusy(found->second.inviter)  ? NEC_INVALID_RULE_CONTEXT_ID
                                                               : 0);
  service_->Reply(call, response);
  const bool accept = request.accept() && response.result() == 0;
  if (isOurs && (accept || found->second.invitee)) Answer(call.uid, request.session_id(), accept);
}

// Who is in a game takes no part in what he was invited to, or invited others to. Those who wait for him hear
// of it at once. A link can still be followed after the game.
void GameManager::EndInvitations(const std::array<qint64, 2>& players) {
  const auto plays = [&](qint64 uid) { return std::ranges::count(players, uid) > 0; };
  std::erase_if(invitations_, [&](const auto& entry) {
    const auto& [session, invitation] = entry;
    if (!invitation.invitee || (!plays(invitation.inviter) && !plays(invitation.invitee))) return false;
    if (!plays(invitation.inviter)) {
      InvitePlayerNotify denied;
      denied.set_result(NEC_INVITE_DENIED);
      Push(invitation.inviter, RM_INVITE_PLAYER_NOTIFY, denied);
    }
    if (!plays(invitation.invitee)) {
      InvitePlayerCancelNotify cancelled;
      cancelled.set_session_id(session);
      Push(invitation.invitee, RM_INVITE_PLAYER_CANCEL_NOTIFY, cancelled);
    }
    return true;
  });
}

int GameManager::Invite(qint64 inviter, const InvitePlayerRequest& request, qint64* session) {
  const qint64 invitee = request.invitee_uid();
  const bool isHouse = games_->IsHousePlayer(invitee) && service_->Options().houseAfter > 0;
  GameRule rule = request.rule();
  if (games_->IsBusy(inviter)) return NEC_INVITE_IN_GAME;
  if (!CompleteRule(&rule)) return NEC_INVALID_INVITE_GAME_RULE;
  const auto open = std::count_if(invitations_.begin(), invitations_.end(),
                                  [&](const auto& entry) { return entry.second.inviter == inviter; });
  if (open >= kMostInvitations) return NEC_MAKE_RULE_FAILED;
  if (invitee == inviter || (invitee && !isHouse && !service_->IsOnline(invitee)))
    return NEC_INVITE_TARGET_OFFLINE;
  if (invitee && games_->IsBusy(invitee)) return NEC_INVITE_TARGET_IN_GAME;

  EndInvitationsOf(invitee, inviter);
  *session = ++lastSession_;
  invitations_[*session] = {inviter, invitee, rule};
  GameRuleConfirmNotify notify;
  notify.set_requester_uid(inviter);
  *notify.mutable_rule() = rule;
  notify.set_timeout_sec(kInvitationSeconds);
  notify.set_session_id(*session);
  *notify.mutable_negotiation_info() = request.negotiation_info();
  notify.mutable_negotiation_info()->set_inviter_uid(inviter);
  notify.set_timestamp(QDateTime::currentSecsSinceEpoch());
  Push(invitee, GC_GAME_RULE_CONFIRM_NOTIFY, notify);
  if (isHouse && !service_->IsOnline(invitee))
    service_->After(2, [this, invitee, id = *session] { Answer(invitee, id, true); });
  // The client refuses by itself when the time is over; this is for one that is gone.
  service_->After(invitee ? kInvitationSeconds + 5 : kLinkSeconds,
                  [this, invitee, id = *session] { Answer(invitee, id, false); });
  return 0;
}

void GameManager::Answer(qint64 uid, qint64 session, bool accept) {
  const auto found = invitations_.find(session);
  if (found == invitations_.end()) return;
  Invitation invitation = found->second;
  if (invitation.rule.white_uid() == invitation.inviter)
    invitation.rule.set_black_uid(uid);  // a link names nobody
  invitations_.erase(found);
  accept = accept && service_->IsOnline(invitation.inviter) && !games_->IsBusy(invitation.inviter) &&
           !games_->IsBusy(uid);
  InvitePlayerNotify notify;
  notify.set_result(accept ? 0 : NEC_INVITE_DENIED);
  Push(invitation.inviter, RM_INVITE_PLAYER_NOTIFY, notify);
  if (accept) Enter({0, {invitation.inviter, uid}, invitation.rule, IT_MANUAL, {}, session});
}

}  // namespace

void AddGameManager(Service& service) {
  service.State<GameManager>().Attach(service);
}
