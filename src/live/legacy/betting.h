#pragma once

#include <QByteArray>

#include "engine/dispatcher.h"
#include "net/transit/transit_commands.h"

enum class SC_MOBILE_BET_ErrorCode {
#define X(name, value) name = value,
#include "live/legacy/bet_errors.def"
#undef X
};

// Bets on a watched game, over the transit link. No screen offers them.
class BetCommands : public TransitCommands {
 public:
  static void MakeBet(qint64 bet_uid, int amount, int stage);
  static void GetServerMoney();
  static void requestBetSummary2(int stage);
  static void requestBetStageDetail(int stage, int start_pos, int request_count);
  static void requestBetRatio(int stage);
  static void requestBetPersonalInfo(int stage);
  static void requestMyRoomBetInfo();

 protected:
  // Of the room that the old protocol calls the current one.
  static int getServerId();
  static int getRoomId();
  static qint64 getGameNo();

 private:
  template <class Request>
  static Request AboutStage(int stage);
};

// Sees every message of the transit link first, and publishes those about bets: under their
// LegacyVespra::MsgTypeID, with the shared reply.
class BetNetEvents {
 public:
  inline static Dispatcher* dispatcher = nullptr;  // without one they are dropped
  static void Dispatch(int messageId, const QByteArray& body);
};
