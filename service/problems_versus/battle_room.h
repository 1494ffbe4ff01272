#pragma once

#include <array>

#include "problems_versus/messages/game_ldvs.pb.h"
#include "service/problems/problem_set.h"
#include "service/problems_versus/skill_cards.h"

namespace ldvs = proto::game_ldvs;

// One race: everybody gets the same problems, each on a clock of his own. The most right answers win, and
// between equals who had them first: a mistake lifts nobody, and without a right answer everybody is last.
// Who leaves before his last answer gives the race up; after it, his place and his coins are safe. The
// clients judge the moves and report only how a problem ended.
//
// An operation that a player asks for gives the result code of its reply, and tells the others itself.
class BattleRoom {
 public:
  static constexpr int kServerId = 1;

  struct Setup {
    int id = 0;
    int matchType = 0;
    ldvs::GameRule rule;
    std::vector<qint64> players, house;
  };

  BattleRoom(Service& service, Setup setup);

  const Setup& GetSetup() const { return setup_; }
  const ldvs::RoomKey& Key() const { return key_; }
  ldvs::GameStatus State() const { return state_; }
  bool IsClosed() const { return state_ == ldvs::E_GS_UNKNOWN; }
  bool IsRunning() const { return !IsClosed() && state_ != ldvs::E_GS_OVER; }
  bool Seats(qint64 uid) const;  // a person who hasn't left
  int People() const;

  int Enter(qint64 uid, ldvs::EnterRoomResponse& response);
  int Report(qint64 uid, const ldvs::QuestionAnswerStatus& answer);
  int PlayCard(qint64 uid, int kind, int index);
  int Agree(qint64 uid, bool agrees);
  void Leave(qint64 uid);
  void LoseTouch(qint64 uid);  // his clock goes on
  ldvs::QuestionInfo QuestionOf(qint64 uid) const;

  void Advance(double seconds);
  void GoDown(int seconds);  // as if the server restarted: the race waits that long for its players

 private:
  struct Seat {
    qint64 uid = 0;
    bool house = false, online = true, left = false, agrees = false;
    std::vector<const Problem*> problems;
    std::vector<ldvs::AnswerResultType> answers;
    std::array<int, SkillCards::kKinds + 1> cardsPlayed{};
    int rest = 0;         // seconds of it that a wrong answer has earned him
    double pause = 0;     // until the next problem is on his board
    double timeLeft = 0;  // for that problem
    double timeUsed = 0;
    double lastRightAt = 0;  // of the time used
    double away = 0;         // since he was last online
    double thinks = 0;       // of the house: until it answers
    int rank = 1;

    int Index() const { return static_cast<int>(answers.size()); }
    bool HasAnsweredAll() const { return answers.size() == problems.size(); }
    bool GaveUp() const { return left && !HasAnsweredAll(); }
    bool IsRacing() const { return !left && !HasAnsweredAll(); }
    bool IsResting() const { return rest > 0 && pause > 0; }
    bool IsAbsent() const;  // for longer than a link takes to come back
    int Right() const;
  };

  Seat& SeatOf(qint64 uid);
  const Seat& SeatOf(qint64 uid) const;
  void Deal();
  const Problem* Draw(int grade, const std::vector<const Problem*>& except) const;
  void Pose(Seat& seat, int rest, double pause);
  void Settle(Seat& seat, ldvs::AnswerResultType result);
  void RunClock(Seat& seat, double seconds);
  void Rank();
  void AnnounceStart();
  void Finish();
  void Reward(const Seat& seat, ldvs::GameOverNotify& notify);
  void AwaitRematch(double seconds);
  void Close();
  bool IsDeserted() const;
  void SetOnline(Seat& seat, bool online);

  ldvs::PlayerStatus StatusOf(const Seat& seat) const;
  template <class Message>
  void AddPlayers(Message& message) const;
  template <class Message>
  void AddCards(const Seat& seat, Message& message) const;
  void TellCards(const Seat& seat);
  void Tell(const Seat& seat, int messageId, const google::protobuf::MessageLite& message);
  void TellAll(int messageId, const google::protobuf::MessageLite& message);

  Service& service_;
  const Setup setup_;
  ldvs::RoomKey key_;
  std::vector<Seat> seats_;
  ldvs::GameStatus state_ = ldvs::E_GS_PLAYING;
  double patience_ = 0;  // for the rematch, or for the players' return
};
