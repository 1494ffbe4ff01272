/*
 * Fills the add and delete requests of the older friendship and sends them through
 * sendLogicalPackage under their operation numbers. Both name the own uid and the other player;
 * the add also switches on three notices and carries the ciphertext.
 */
#include "players/legacy/relation_chain.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "protocol/transit/messages/transit.pb.h"

void RelationChainCommands::AddFriendRequest(qint64 id) {
  constexpr int kAddFriend = 12000;
  Log::Info(u"AddFriendRequest send"_s);
  proto::AddFriendRequest request;
  request.set_uid(getUid());
  request.set_other_id(id);
  request.set_online_notice(1);
  request.set_play_notice(1);
  request.set_enterroom_notice(1);
  request.set_ciphertext(getCiphertext().toStdString());
  sendLogicalPackage(kAddFriend, request);
}

void RelationChainCommands::DelFriendRequest(qint64 id) {
  constexpr int kDeleteFriend = 12002;
  Log::Info(u"DelFriendRequest send"_s);
  proto::DeleteFriendRequest request;
  request.set_uid(getUid());
  request.set_other_id(id);
  sendLogicalPackage(kDeleteFriend, request);
}
