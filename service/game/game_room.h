#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "board/model/chess_data.h"
#include "game/messages/game.pb.h"
#include "game/messages/game_clocks.pb.h"
#include "game/messages/game_counting.pb.h"
#include "game/messages/game_judgement.pb.h"
#include "game/messages/game_rematch.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/messages/kobachess.pb.h"
#include "game/messages/room.pb.h"
#include "service/game/gnu_go.h"
#include "service/handlers.h"

class HousePlayer;
struct GameRecord;

// A player's time: main time, then periods, each of which begins anew when a stone is played in it.
struct GameClock {
  enum class Tick { Runs, PeriodUsed, Over };
  double main = 0, period = 0, fullPeriod = 0;
  int periods = 0;   // the current one included
  double grace = 0;  // for being away, in the whole game
  Tick Run(double seconds);
  void Refill() { period = fullPeriod; }
};

// One game between two players: the rules, the clocks, and every negotiation between them. Nothing measures
// time in here but Advance(), so tests step through an hour at once.
//
// A request is answered with its result; what it brings about is kept back until Flush(), so that the answer
// goes out first.
class GameRoom : public std::enable_shared_from_this<GameRoom> {
 public:
  enum class Question { None, TakeBack, Count, Counting, Result, Draw, Judging, Rematch };
  struct Seat {
    qint64 uid = 0;
    StoneColor color = StoneColor::SC_NONE;
    GameClock clock;
    bool isReady = false, isOffline = false, isBack = false;  // isBack: after the server's restart
    bool agrees = false;                                      // to the counted result
    Question answered = Question::None;                       // the last one that he has answered
    bool missedQuestion = false;                              // his client doesn't show what is asked
    std::function<void()> tellRefusal;                        // of his own question, while he was away
    bool isElsewhere = false;                                 // in another game, or a race
    int absences = 0, takeBacks = 0, draws = 0, counts = 0, passes = 0, judgements = 0;  // used so far
    int takeBackQuestions = 0;  // also those that were refused
    bool passesFreely = false;  // the other one has refused a count, and plays on alone
    int knifeAt = 0;            // with this stone he plays his flying knife; 0: none left
    std::unique_ptr<HousePlayer> house;
  };
  struct Setup {
    int id = 0;
    std::array<qint64, 2> players{};  // who asked for the game comes first
    proto::game::GameRule rule;
    proto::game::InviteType inviteType = proto::game::IT_AUTO;
    proto::game::FieldCfg field;
    qint64 invitation = 0;  // its number, if it came of one
  };

  GameRoom(Service& service, GnuGo& engine, Setup setup);
  ~GameRoom();

  // --- requests of the players; the answer is the result code ---
  int Ready(Seat& seat, const proto::game::RecoverReadyRequest& = {});  // the request has no body
  int Move(Seat& seat, const proto::game::SetPieceRequest& request);
  int Pass(Seat& seat, const proto::game::SkipSetPieceRequest& request);
  int AskTakeBack(Seat& seat, const proto::game::UndoSetPieceRequest& request);
  int AnswerTakeBack(Seat& seat, const proto::game::UndoSetPieceAnswerRequest& request);
  int AskCount(Seat& seat, const proto::game::CalculateRequest& request);
  int AnswerCount(Seat& seat, const proto::game::CalculateAnswerRequest& request);
  int AskDraw(Seat& seat, const proto::game::DrawRequest& request);
  int AnswerDraw(Seat& seat, const proto::game::DrawAnswerRequest& request);
  int Resign(Seat& seat, const proto::game::GiveUpRequest& request);
  int AskRematch(Seat& seat, const proto::game::ContinueGameRequest& request);
  int AnswerRematch(Seat& seat, const proto::game::ContinueGameAnswerRequest& request);
  int CancelRematch(Seat& seat, const proto::game::ContinueGameCancelRequest& request);
  int AskTerritory(Seat& seat, const proto::game::JudgmentFormsRequest& request);
  void AskVerdict(Seat& seat, std::function<void(int result)> answer);  // answers when the engine has
  int ComeBack(Seat& seat);                                             // after the server's restart

  // --- what happens to it ---
  void Advance(double seconds);
  void Leave(Seat& seat);   // the connection is lost
  void Return(Seat& seat);  // and there again
  void GoDown(double seconds);
  void Judge(StoneColor winner) { End(winner, KOBAChess::EER_ADMIN_JUDGE); }  // by a moderator
  void GoElsewhere(Seat& seat);                                               // to his next game, or a race
  void Flush();
  // They hear, after the players, what both are told and who is away.
  std::vector<std::function<void(int messageId, const google::protobuf::MessageLite&)>> witnesses;

  // --- what it looks like ---
  Seat* SeatOf(qint64 uid);
  Seat& Other(const Seat& seat) { return seats_[&seat == &seats_[0] ? 1 : 0]; }
  bool IsHere(const Seat& seat) const { return seat.house || service_.IsOnline(seat.uid); }
  Seat& ToMove() { return seats_[seats_[0].color == record_.currStone() ? 0 : 1]; }
  std::array<Seat, 2>& Seats() { return seats_; }
  int Id() const { return setup_.id; }
  const Setup& GetSetup() const { return setup_; }
  int Sequence() const { return sequence_; }
  int Stones() const { return record_.setPieceData().GetMainBranchRoundNum(); }
  proto::room::RoomGameStatus State() const { return state_; }
  bool IsRunning() const { return state_ == proto::room::RGS_PLAY || state_ == proto::room::RGS_RECOVER; }
  bool IsDown() const { return state_ == proto::room::RGS_RECOVER && downLeft_ > 0; }
  double Idle() const { return idle_; }                 // seconds without a game
  bool IsOver() const;                                  // nobody needs the room any more
  double RecoveryLeft() const { return recoverLeft_; }  // seconds until all must be back
  Question Open() const { return question_.what; }
  bool IsAsked(const Seat& seat) const;
  GoPosition Position() const { return PositionBefore(moves_.size()); }
  quint64 GameId() const { return gameId_; }
  GameRecord Record() const;                  // of the game so far
  int BlackLead(const GoScore& score) const;  // hundredths of a stone or point
  proto::game::RoomKey Key() const;
  proto::game::FetchGameEnvResponse Environment();
  proto::game::GameCountdownNotify Countdown(const Seat& seat) const;

 private:
  static constexpr int kServerId = 1;
  static constexpr int kRefused = 1;  // for what a client that keeps to the game never asks
  static constexpr int kDraws = 3;
  static constexpr double kWordSeconds = 3;

  struct OpenQuestion {
    Question what = Question::None;
    Seat* asker = nullptr;
    double left = 0;  // seconds until it counts as refused
    std::function<void(const Seat&)> tell;
    // Of a rematch: who has asked may have withdrawn it without a link, and needs a moment to say so.
    double linked = kWordSeconds;  // for so long his link has held
    bool isAgreed = false;         // the other one waits for that
  };

  proto::game::CheckSyn Sync() const;
  proto::game::CheckSyn NextSync() {  // the board has changed
    ++sequence_;
    return Sync();
  }
  void Start();
  void StartCounting(Seat& asker);
  void OfferResult(const GnuGo::Judgement& judgement);
  void TakeBack(Seat& asker);
  bool CanTakeBack() const;
  void Ask(Question what, Seat& asker, double seconds) { question_ = {what, &asker, seconds, {}}; }
  template <class Notify>
  void AskPlayers(Question what, Seat& asker, double seconds, int messageId, const Notify& notify);
  bool IsAskedAway() const;
  bool IsAskedAgain(const Seat& seat, Question what) const;
  int TakeAnswer(Seat& seat, Question what, bool accept);
  void RefuseCount(const Seat& refuser);
  void Settle(bool accept, bool inTime = true);
  void Resume(proto::game::ResumeCountdownReason reason);
  void PlayKnife(Seat& mover);
  void SkipTurn(Seat& passer, proto::game::SkipSetPieceReason reason);
  void End(StoneColor winner, KOBAChess::ENGameEndReason reason, int points = 0, const char* text = "");
  void BookResult(proto::game::GameResult* result);
  void KeepRecord();
  bool CanPay(const Seat& seat) const;  // the ticket and the stake of the field
  void AdvanceGame(double seconds);
  void AdvanceRecovery(double seconds);
  bool IsTurnOf(const Seat& seat, const proto::game::CheckSyn& seen) const;
  bool Is(proto::game::ChessRule rule) const { return setup_.rule.chess_rule() == rule; }
  GoPosition PositionBefore(size_t move) const;
  proto::game::GameUserInfo UserInfo(const Seat& seat) const;
  void AddStones(google::protobuf::RepeatedPtrField<proto::game::StoneMove>* stones, bool withMoves) const;
  // Calls back only while the game stands as it does now, and sends what comes of it.
  template <class Answer>
  std::function<void(const Answer&)> WhileUnchanged(std::function<void(const Answer&)> then);
  template <class Message>
  void Tell(const Seat& seat, int messageId, const Message& message);
  template <class Message>
  void TellBoth(int messageId, const Message& message);
  template <class Message>
  void TellWitnesses(int messageId, const Message& message);
  void TellClocks();

  Service& service_;
  GnuGo& engine_;
  Setup setup_;
  std::array<Seat, 2> seats_;
  proto::room::RoomGameStatus state_ = proto::room::RGS_READY;
  ChessData record_;                         // changed by the same operations as the players' own
  std::vector<GoMove> setupStones_, moves_;  // with the passes, which the record doesn't hold
  bool turnWasSkipped_ = false;              // the last pass in `moves_` is nobody's choice
  size_t countRefusedAt_ = 0;                // of `moves_`; the passes before it lead to no other count
  int sequence_ = 0;
  OpenQuestion question_;
  bool clocksStand_ = false;        // as the witnesses know it
  proto::game::GameResult result_;  // while the count is on offer: its winner and margin
  quint64 gameId_ = 0;
  qint64 createTime_ = 0, startTime_ = 0;
  double idle_ = 0, downLeft_ = 0, recoverLeft_ = 0;
  std::vector<std::function<void()>> outbox_;
};

template <class Message>
void GameRoom::Tell(const Seat& seat, int messageId, const Message& message) {
  outbox_.push_back([this, uid = seat.uid, messageId, message] {
    service_.Push(uid, ConstCfg::GAME_SVR, messageId, message, kServerId);
  });
}

template <class Message>
void GameRoom::TellBoth(int messageId, const Message& message) {
  for (const Seat& seat : seats_) Tell(seat, messageId, message);
  TellWitnesses(messageId, message);
}

template <class Message>
void GameRoom::TellWitnesses(int messageId, const Message& message) {
  outbox_.push_back([this, messageId, message] {
    for (const auto& witness : witnesses) witness(messageId, message);
  });
}

// Who is away hears the question when he is back.
template <class Notify>
void GameRoom::AskPlayers(Question what, Seat& asker, double seconds, int messageId, const Notify& notify) {
  Ask(what, asker, seconds);
  question_.tell = [this, messageId, notify](const Seat& seat) { Tell(seat, messageId, notify); };
  for (Seat& seat : seats_) {
    if (!IsAsked(seat)) continue;
    if (seat.answered == what) seat.answered = Question::None;
    seat.missedQuestion = !service_.IsOnline(seat.uid);
    if (!seat.missedQuestion) question_.tell(seat);
  }
}

template <class Answer>
std::function<void(const Answer&)> GameRoom::WhileUnchanged(std::function<void(const Answer&)> then) {
  return [room = weak_from_this(), game = gameId_, question = question_.what, sequence = sequence_,
          then](const Answer& answer) {
    const auto self = room.lock();
    if (!self || self->gameId_ != game || self->sequence_ != sequence || self->question_.what != question)
      return;
    then(answer);
    self->Flush();
  };
}
