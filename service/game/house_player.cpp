/*
 * Lets the house fill a seat in a game room. Advance is given the seconds gone by and acts when
 * the seat has to move or to answer. MakePlan draws a waiting time and asks the engine, whose
 * reply lands in the plan later; once the time is up and the reply is there, Advance plays or
 * answers. Each situation has a plan of its own, so a late reply to an old one can't touch the
 * new.
 */
#include "service/game/house_player.h"

#include <QRandomGenerator>

using namespace proto::game;
using Question = GameRoom::Question;

void HousePlayer::Advance(GameRoom& room, GameRoom::Seat& seat, double seconds) {
  const bool isAsked = room.IsAsked(seat);
  const bool isToMove =
      room.State() == proto::room::RGS_PLAY && room.Open() == Question::None && &room.ToMove() == &seat;
  if (!isAsked && !isToMove) return;
  const bool isKnown = plan_->game == room.Key().create_time() && plan_->sequence == room.Sequence() &&
                       plan_->question == room.Open();
  // What is still open after it has acted comes anew: its count was refused, say, and nothing else has
  // changed.
  if (!isKnown || plan_->done) MakePlan(room, seat);
  plan_->wait -= seconds;
  if (plan_->done || plan_->wait > 0 || (!plan_->move && !plan_->accept)) return;
  // Set before acting, so a plan is used once even when the room refuses it; if the seat is still
  // due at the next call, a new plan is made.
  plan_->done = true;
  // The plan was made for the same open question, here none, and in that case MakePlan asks for
  // nothing but a move; so the move is there.
  if (isToMove) return Play(room, seat, *plan_->move);

  const auto answer = [&](auto request, auto ask) {
    request.set_accept(*plan_->accept);
    (room.*ask)(seat, request);
  };
  CalculateAnswerRequest count;
  // Count and Result share one request and differ only in this type; both take the default branch
  // below.
  count.set_type(room.Open() == Question::Result ? CPT_RESULT : CPT_START);
  switch (room.Open()) {
    case Question::TakeBack:
      return answer(UndoSetPieceAnswerRequest(), &GameRoom::AnswerTakeBack);
    case Question::Draw:
      return answer(DrawAnswerRequest(), &GameRoom::AnswerDraw);
    case Question::Rematch:
      return answer(ContinueGameAnswerRequest(), &GameRoom::AnswerRematch);
    default:
      return answer(count, &GameRoom::AnswerCount);
  }
}

void HousePlayer::MakePlan(GameRoom& room, const GameRoom::Seat& seat) {
  const GameClock& clock = seat.clock;
  // Caps the wait of 1 to 5 seconds when time is short. With 40 seconds of main time and periods
  // of 12 the cap is max(2, 3) = 3; with no main time left it is 12 / 3 = 4.
  const double most = clock.main > 0 ? std::max(clock.main / 20, clock.period / 4) : clock.period / 3;
  plan_ = std::make_shared<Plan>();
  plan_->game = room.Key().create_time();
  plan_->sequence = room.Sequence();
  plan_->question = room.Open();
  plan_->wait = pace_ * std::min(1 + QRandomGenerator::global()->generateDouble() * 4, most);
  const int points = room.GetSetup().rule.boardsize() * room.GetSetup().rule.boardsize();
  switch (room.Open()) {
    case Question::None:
      return engine_.Move(room.Position(), strength_,
                          [plan = plan_](const GoMove& move) { plan->move = move; });
    case Question::Count:  // once the borders are drawn
      // On 19 lines this takes more than 361 / 4 = 90 stones, counted when the engine is asked,
      // not when it replies.
      return engine_.Judge(room.Position(), [plan = plan_, late = room.Stones() > points / 4](
                                                const GnuGo::Judgement& judgement) {
        plan->accept = late && judgement.IsSettled();
      });
    case Question::Draw:  // when it is that close
      // The room may be gone when the judgement comes, so it is held weakly. A missing room, or a
      // judgement that isn't the engine's, means no.
      return engine_.Judge(
          room.Position(), [plan = plan_, late = room.Stones() > points / 3,
                            self = room.weak_from_this()](const GnuGo::Judgement& judgement) {
            BoardData board;
            const auto there = self.lock();
            plan->accept = late && judgement.byEngine && there && there->Position().Replay(&board) &&
                           std::abs(there->BlackLead({board, judgement.owners, judgement.lead})) <= 200;
          });
    default:
      // Taking back, a rematch and the result of a count are agreed to, though after the same
      // wait.
      plan_->accept = true;
  }
}

void HousePlayer::Play(GameRoom& room, GameRoom::Seat& seat, const GoMove& move) {
  SetPieceRequest request;
  request.set_color(static_cast<proto::game::StoneColor>(seat.color));
  request.set_x(move.x);
  request.set_y(move.y);
  // The room returns 0 when it accepts. Each step is tried only after the one before it was
  // refused: the move, a pass, a request to count, and last a plain move. An engine's pass begins
  // at the second step.
  if (!move.IsPass() && room.Move(seat, request) == 0) return;
  if (room.Pass(seat, {}) == 0 || room.AskCount(seat, {}) == 0) return;
  BoardData board;
  room.Position().Replay(&board);
  const GoMove other = plain_go::Move(board);
  request.set_x(other.x);
  request.set_y(other.y);
  room.Move(seat, request);
}
