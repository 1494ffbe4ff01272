/*
 * Keeps the player's requests in the running game in a list, in the order they were made, until a
 * reply or a notice settles them. A request without a reply stays there marked as lost, and Hear
 * asks for the game's state to be put right. SendLostAgain, called once the game has been fetched,
 * then drops what no longer fits and repeats the rest. Logging out empties the list.
 */
#include "game/session/game_requests.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "game/first_hearer.h"
#include "game/messages/game_counting.pb.h"
#include "game/session/answers.h"
#include "game/session/handlers.h"
#include "net/gateway/reply_table.h"
#include "state/game_svr_mgr.h"
#include "ui/tips/failure.h"

using namespace proto::game;

namespace {

// Every answer has its result in the same place.
bool IsAccepted(const QByteArray& body) {
  // Decodes any reply as GiveUpResponse just to read its result. A body that can't be decoded
  // counts as refused.
  const auto reply = NetMessage::DecodeProto<GiveUpResponse>(body);
  return reply && Succeeded(*reply);
}

}  // namespace

void GameRequests::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, &GameRequests::SettleAll);
}

void GameRequests::Send(int messageId, std::shared_ptr<const google::protobuf::MessageLite> message,
                        Kind kind) {
  // A newer request replaces an open one with the same id, so at most one of each id is open.
  Settle({messageId});
  open_.push_back(std::make_shared<Request>(Request{.messageId = messageId,
                                                    .message = std::move(message),
                                                    .kind = kind,
                                                    .game = GameSvrMgr::Inst().Chess_id,
                                                    .seq = OurClocks().GetCheckSyn().Seq,
                                                    .sentAt = FrameLoop::Inst().Time()}));
  Send(open_.back());
}

void GameRequests::Send(const RequestPtr& request) {
  request->isLost = false;
  GameSvrCommand::Inst().SendMsgToGameSvr(
      request->messageId, *request->message, GameSvrCommand::kTimeOut,
      HeardBy([this, request](const FgwReply& reply) { return Hear(request, reply); }));
}

// A resignation is about the game, everything else about the board as it was.
bool GameRequests::FitsGame(const Request& request) {
  return request.game == GameSvrMgr::Inst().Chess_id &&
         (request.messageId == GC_GIVE_UP_REQUEST || request.seq == OurClocks().GetCheckSyn().Seq);
}

// Who has moved or resigned since has thought better of what he asked for, or tried to do, before.
bool GameRequests::IsOutdated(const RequestPtr& request) const {
  // Only deeds placed after the request in the list count. A question followed by a stone is
  // outdated, a stone followed by a question is not.
  return request->messageId != GC_GIVE_UP_REQUEST &&
         std::any_of(std::ranges::find(open_, request), open_.end(),
                     [&](const RequestPtr& later) { return later != request && later->kind == Kind::Deed; });
}

bool GameRequests::IsOpen(int messageId) const {
  return std::ranges::any_of(open_, [messageId](const RequestPtr& request) {
    return request->messageId == messageId && FitsGame(*request);
  });
}

void GameRequests::Settle(std::initializer_list<int> messageIds) {
  std::erase_if(open_, [&](const RequestPtr& request) {
    return std::ranges::count(messageIds, request->messageId) > 0;
  });
}

bool GameRequests::Hear(const RequestPtr& request, const FgwReply& reply) {
  // A request that was settled, replaced or overtaken by the board has left the list or no longer
  // fits, so its late reply changes nothing.
  if (std::ranges::find(open_, request) == open_.end() || !FitsGame(*request)) return false;
  if (reply.result != 0) {
    request->isLost = true;
    if (request->kind == Kind::Question) Fire(eEventType::OnEnableGameTimer);  // nobody thinks about it yet
    GameSvrService::Inst().SloveSeqIsWrong();
    return false;
  }
  const bool isAccepted = IsAccepted(reply.body);
  if (isAccepted && request->messageId == GC_SET_PIECE_REQUEST) return true;  // open until it is on the board
  std::erase(open_, request);
  // Only a repeated yes is told as too late; a first one that is refused goes on without this tip.
  if (!isAccepted && request->isRepeated && request->kind == Kind::Yes) Answers::TellTooLate();
  return true;
}

void GameRequests::SendLostAgain() {
  std::erase_if(open_, [](const RequestPtr& request) { return !FitsGame(*request); });
  // Iterates over a copy, because the loop erases from open_. IsOutdated still looks at the
  // current list.
  const auto open = open_;
  for (const RequestPtr& request : open) {
    if (!request->isLost) continue;
    if (IsOutdated(request)) {
      std::erase(open_, request);
      continue;
    }
    // Counted from the first sending, as sentAt is not renewed by a repeat. With a patience of 30,
    // a question sent at 100 is repeated at 130 and dropped at 131. Deeds have no such limit.
    if (request->kind != Kind::Deed && FrameLoop::Inst().Time() - request->sentAt > Answers::kPatience) {
      std::erase(open_, request);
      if (request->kind == Kind::Yes) Answers::TellTooLate();
      if (request->kind == Kind::Question) TellFailure();
      continue;
    }
    Log::Info(MT::Game, u"GameRequests again: %1"_s.arg(request->messageId));
    request->isRepeated = true;
    Send(request);
  }
}
