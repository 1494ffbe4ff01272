// The players' talks in a game: draws, counting, judgements, and another game. Taking back begins with the
// moves.
#include <cmath>

#include "net/messages/error.pb.h"
#include "service/game/estimates.h"
#include "service/game/game_room.h"

using namespace proto::game;
using namespace proto::error;
using namespace KOBAChess;
using enum ::StoneColor;

namespace {

// A little longer than the clients show their questions.
constexpr double kAnswerSeconds = 18, kRematchSeconds = 60, kEngineSeconds = 90;
// How often each player may ask for a count and for a verdict; a request that is refused by the
// checks before doesn't use one up.
constexpr int kCounts = 5, kJudgements = 3;

// Answers to the request for a verdict.
constexpr int kVerdictsUsedUp = 109038, kVerdictTooClose = 109039, kVerdictOpen = 109040,
              kVerdictBehind = 109041;

// What black gives: komi and, where stones count, half of his handicap; one stone is only the first move.
int KomiOf(const GameRule& rule) {
  // All in hundredths, like the komi of the rule: a handicap of 4 adds 200, which is two stones.
  // Handicap 1 adds nothing.
  const bool givesHandicap = rule.chess_rule() != E_JanpaneseRule && rule.handicap() > 1;
  return rule.komi() + (givesHandicap ? rule.handicap() * 50 : 0);
}

}  // namespace

// --- negotiations ---

bool GameRoom::IsAskedAway() const {
  return std::ranges::any_of(seats_, [this](const Seat& seat) { return seat.isOffline && IsAsked(seat); });
}

// Who has lost his link before our reply gives the same answer again.
int GameRoom::TakeAnswer(Seat& seat, Question what, bool accept) {
  if (question_.what != what || !IsAsked(seat)) return seat.answered == what ? 0 : kRefused;
  // Noted before the question is closed, so that the same answer sent twice gets 0 the second
  // time, though no question is open then.
  seat.answered = what;
  // To count as linked, the asker must be online and have been so for kWordSeconds of this
  // question.
  const bool isLinked = service_.IsOnline(question_.asker->uid) && question_.linked >= kWordSeconds;
  // A yes to a rematch isn't carried out while the asker may be away, or the game would start
  // without him. It is kept in isAgreed; the first yes sets the waiting time anew, and repeated
  // ones don't prolong it.
  if (what == Question::Rematch && accept && !isLinked) {
    if (!std::exchange(question_.isAgreed, true)) question_.left = kAnswerSeconds;
    return 0;
  }
  // A proposed result is the one question that needs a yes from both players, so a single yes is
  // only noted here. Any other answer settles the question at once.
  seat.agrees = what == Question::Result && accept;
  // Must run before Settle, which empties question_: RefuseCount reads there what was asked.
  if (!accept) RefuseCount(seat);
  if (!seat.agrees) {
    Settle(accept);
  } else if (Other(seat).agrees) {
    // The second yes ends the game with the winner and points that OfferResult has put into
    // result_.
    question_ = {};
    End(static_cast<::StoneColor>(result_.winner()), EER_CALCULATE_END, result_.points());
  }
  return 0;
}

// Who refuses a count wants to play on. The other one, who has nothing left to do, passes as often as he
// likes, or he would have to fill his own territory. The refuser has his three passes: counts don't follow
// each other for ever.
void GameRoom::RefuseCount(const Seat& refuser) {
  // Called for a refusal of any kind; those of draws, take-backs and rematches change nothing
  // here.
  if (question_.what != Question::Count && question_.what != Question::Result) return;
  Other(refuser).passesFreely = true;
  // Kept as a number of moves, so that later code can tell how far the game has gone on since the
  // refusal.
  countRefusedAt_ = moves_.size();
}

// Closes the open question: who asked hears the answer, and the game goes on as it says.
void GameRoom::Settle(bool accept, bool inTime) {
  // When the time runs out, silence counts as a refusal by whoever was still asked. This needs the
  // open question, so it stands before the exchange.
  if (!inTime)
    for (const Seat& seat : seats_)
      if (IsAsked(seat)) RefuseCount(seat);
  // The question is taken out and closed first, because the steps below may open the next one, as
  // StartCounting does; clearing it afterwards would wipe that out.
  const auto [what, asker, left, tell, linked, isAgreed] = std::exchange(question_, {});
  // Who is away hears of a refusal before anything else when he is back, or he would ask again.
  const auto answerTo = [&](Seat& seat, int messageId, const auto& answer) {
    Tell(seat, messageId, answer);
    // For an asker who is away, a refusal is also kept as a function to be run later. It holds
    // copies of the uid and the message, since the local answer is gone by then.
    if (!accept && (seat.isOffline || !IsHere(seat)))
      seat.tellRefusal = [this, uid = seat.uid, messageId, answer] {
        service_.Push(uid, ConstCfg::GAME_SVR, messageId, answer, kServerId);
      };
  };
  switch (what) {
    case Question::TakeBack: {
      UndoSetPieceAnswerRequest answer;
      answer.set_accept(accept);
      answerTo(*asker, GC_UNDO_SET_PIECE_ANSWER_NOTIFY, answer);
      // A granted request goes straight to TakeBack; only a refusal or a timeout resumes the game
      // as it stood.
      if (accept) return TakeBack(*asker);
      return Resume(inTime ? UNDO_SET_PIECE_NEGOTIATION_REFUSE : UNDO_SET_PIECE_NEGOTIATION_TIMEOUT);
    }
    case Question::Draw: {
      DrawAnswerRequest answer;
      answer.set_accept(accept);
      answer.set_requester_uid(asker->uid);
      answerTo(*asker, GC_DRAW_ANSWER_NOTIFY, answer);
      if (accept) return End(SC_NONE, EER_DRAW_AGREE);
      return Resume(inTime ? DRAW_NEGOTIATION_REFUSE : DRAW_NEGOTIATION_TIMEOUT);
    }
    case Question::Count:
    case Question::Result: {
      const bool isResult = what == Question::Result;
      CalculateAnswerNotify answer;
      answer.set_accept(accept);
      answer.set_type(isResult ? CPT_RESULT : CPT_START);
      answer.set_request_uid(asker->uid);
      answerTo(*asker, GC_CALCULATE_ANSWER_NOTIFY, answer);
      // The result was put to both players, so both hear that it has failed. A request to count
      // concerns only the one who made it.
      if (isResult) answerTo(Other(*asker), GC_CALCULATE_ANSWER_NOTIFY, answer);
      // From TakeAnswer a yes gets here only for Count, since two yeses to a result end the game
      // there. The engine now starts to count.
      if (accept) return StartCounting(*asker);
      if (isResult)
        return Resume(inTime ? CALCULATE_RESULT_NEGOTIATION_REFUSE : CALCULATE_RESULT_NEGOTIATION_TIMEOUT);
      return Resume(inTime ? CALCULATE_NEGOTIATION_REFUSE : CALCULATE_NEGOTIATION_TIMEOUT);
    }
    case Question::Rematch: {
      if (accept) {
        // The colours change; who gives a handicap goes on giving it.
        if (setup_.rule.handicap() == 0) std::swap(seats_[0].color, seats_[1].color);
        return Start();
      }
      ContinueGameResultNotify answer;
      answer.set_accept(false);
      *answer.mutable_room_key() = Key();
      answerTo(*asker, GC_CONTINUE_GAME_RESULT_NOTIFY, answer);
      // Who has refused in time knows it himself. After a timeout the other player must be told as
      // well, so that his question closes.
      if (inTime) return;
      ContinueGameCancelNotify over;  // a yes would come too late
      *over.mutable_room_key() = Key();
      over.set_cancel_uid(asker->uid);
      return Tell(Other(*asker), GC_CONTINUE_GAME_CANCEL_NOTIFY, over);
    }
    // The engine's work is held as a question too, so it has a time limit. If it fails, there is
    // no player to answer and the game simply goes on.
    case Question::Counting:
    case Question::Judging:
      return Resume(CALCULATE_HTTP_ABNORMAL);
    case Question::None:
      return;
  }
}

// The players' own clocks went on meanwhile.
void GameRoom::Resume(ResumeCountdownReason reason) {
  // Both get the clock of the player whose turn it is, so their displays agree again after the
  // pause.
  ResumeCountdownNotify notify;
  notify.set_reason(reason);
  *notify.mutable_countdown() = Countdown(ToMove());
  TellBoth(GC_RESUME_COUNTDOWN_NOTIFY, notify);
}

int GameRoom::AskDraw(Seat& seat, const DrawRequest&) {
  // A request that is repeated while its question is open succeeds without being counted or asked
  // twice.
  if (IsAskedAgain(seat, Question::Draw)) return 0;
  if (!setup_.rule.allow_draw() || seat.draws >= kDraws || Stones() < setup_.rule.valid_round_num())
    return NEC_CANNOT_DRAW;
  if (!IsTurnOf(seat, {})) return kRefused;
  // Counted after all checks, so a request that comes too early or out of turn costs nothing.
  ++seat.draws;
  DrawConfirmNotify notify;
  notify.set_requester_uid(seat.uid);
  // The client is told 15 seconds while the room waits 18, so an answer given at the last moment
  // still arrives in time.
  notify.set_timeout(15);
  AskPlayers(Question::Draw, seat, kAnswerSeconds, GC_DRAW_CONFIRM_NOTIFY, notify);
  return 0;
}

int GameRoom::AnswerDraw(Seat& seat, const DrawAnswerRequest& request) {
  return TakeAnswer(seat, Question::Draw, request.accept());
}

int GameRoom::Resign(Seat& seat, const GiveUpRequest&) {
  // A resignation whose reply was lost comes again when the game is over already. It is known by
  // its result: the other has won by it, or the game was too short to count.
  const bool hasLost =
      result_.reason() == EER_OPP_RESIGN && result_.winner() == static_cast<int>(Other(seat).color);
  const bool isSaidAgain = hasLost || result_.reason() == EER_INVALIDGAME_ROUNDNUM_TOO_SMALL;
  // The old result answers only in a room at rest. While a game runs, the resignation is meant for
  // that game and goes on to End.
  if (state_ == proto::room::RGS_FREE && isSaidAgain) return 0;
  if (!IsRunning()) return NEC_PLAYER_NOT_IN_GAME;
  End(Other(seat).color, EER_OPP_RESIGN);
  return 0;
}

// --- counting ---

int GameRoom::AskCount(Seat& seat, const CalculateRequest&) {
  if (IsAskedAgain(seat, Question::Count)) return 0;
  // A knife of either player that hasn't flown yet blocks the count; 0 stands for none.
  if (seats_[0].knifeAt || seats_[1].knifeAt) return NEC_HAS_FLY_CUTTER_NOT_TRIGGER;
  if (seat.counts >= kCounts) return NEC_EXCEED_MAX_CALCULATE_REQUEST_NUM;
  if (Is(E_ChiziRule) || !IsTurnOf(seat, {})) return kRefused;
  ++seat.counts;
  CalculateConfirmNotify notify;
  notify.set_result(0);
  notify.set_type(CPT_START);
  notify.set_timeout(15);
  notify.set_request_uid(seat.uid);
  AskPlayers(Question::Count, seat, kAnswerSeconds, GC_CALCULATE_CONFIRM_NOTIFY, notify);
  return 0;
}

int GameRoom::AnswerCount(Seat& seat, const CalculateAnswerRequest& request) {
  // The type tells the two stages apart, so a late yes to counting isn't taken as a yes to the
  // result.
  return TakeAnswer(seat, request.type() == CPT_RESULT ? Question::Result : Question::Count,
                    request.accept());
}

void GameRoom::StartCounting(Seat& asker) {
  // Settle has just emptied question_. It is filled again here with the same asker, whom
  // OfferResult needs later.
  Ask(Question::Counting, asker, kEngineSeconds);
  // Without a judgement from the engine there is nothing to offer, and Settle closes the Counting
  // question and lets the game go on.
  engine_.Count(Position(), WhileUnchanged<std::optional<GnuGo::Judgement>>([this](const auto& judgement) {
                  judgement ? OfferResult(*judgement) : Settle(false);
                }));
}

// Black's lead after komi in hundredths, negative if White is ahead. By territory, a lead of 7
// with komi 650 gives 50. By area it is what Black has above half the board: 185 on 19x19 with
// komi 375 gives 18500 - 18050 - 375 = 75.
int GameRoom::BlackLead(const GoScore& score) const {
  const GameRule& rule = setup_.rule;
  if (Is(E_JanpaneseRule)) return score.Lead() * 100 - KomiOf(rule);
  const int half = rule.boardsize() * rule.boardsize() * 50;
  return static_cast<int>(std::lround(score.black.area * 100)) - half - KomiOf(rule);
}

void GameRoom::OfferResult(const GnuGo::Judgement& judgement) {
  const GoScore score(record_.boardData(), judgement.owners);
  const int lead = BlackLead(score);
  // A lead of exactly 0 has no winner, and the game ends as a draw if both accept.
  const ::StoneColor winner = lead > 0 ? SC_BLACK : lead < 0 ? SC_WHITE : SC_NONE;
  result_.set_winner(static_cast<int>(winner));
  result_.set_points(std::abs(lead));
  // A yes that was given to an earlier result must not count for this one, or a single answer
  // would end the game.
  for (Seat& seat : seats_) seat.agrees = false;

  CalculateConfirmNotify notify;
  notify.set_result(0);
  notify.set_type(CPT_RESULT);
  notify.set_timeout(15);
  notify.set_win_color(static_cast<int>(winner));
  // From hundredths to whole units: 75 becomes 0.75.
  notify.set_win_count(static_cast<float>(std::abs(lead)) / 100);
  notify.set_request_uid(question_.asker->uid);
  if (Is(E_JanpaneseRule)) {
    CalculateHttpResponse* count = notify.mutable_calculate_result();
    count->set_ret(0);
    count->set_komi(std::to_string(setup_.rule.komi()));
    count->set_black_points(std::to_string(score.black.territory));
    count->set_white_points(std::to_string(score.white.territory));
    count->set_black_capture(score.black.captured);
    count->set_white_capture(score.white.captured);
    count->set_board_size(setup_.rule.boardsize());
    count->set_judge_status(judgement.owners.toStdString());
  } else {
    notify.set_china_position_judge(judgement.owners.toStdString());
    notify.set_black_shuzi(static_cast<float>(score.black.area));
  }
  // Replaces the Counting question by the Result question, with the same asker; TakeAnswer then
  // waits for both players.
  AskPlayers(Question::Result, *question_.asker, kAnswerSeconds, GC_CALCULATE_CONFIRM_NOTIFY, notify);
  TellWitnesses(GC_CALCULATE_CONFIRM_NOTIFY, notify);
}

// --- judgements ---

int GameRoom::AskTerritory(Seat& seat, const JudgmentFormsRequest&) {
  if (gameId_ == 0 || Is(E_ChiziRule)) return kRefused;  // a finished game is judged, too
  // The estimate may come when the room is gone or more stones are played. So the lambda holds the
  // room weakly, and a copy of the board that the judgement belongs to.
  const auto answer = [room = weak_from_this(), uid = seat.uid,
                       board = record_.boardData()](const GnuGo::Judgement& judgement) {
    const auto self = room.lock();
    if (!self) return;
    const GoScore score(board, judgement.owners, judgement.lead);
    JudgmentFormsResultNotify notify;
    notify.set_result(0);
    CalculateHttpResponse* judge = notify.mutable_judge();
    // The client adds the captures, and shows points of territory under every rule, as watchers see them.
    const auto points = [](const GoScore::Side& side) {
      // With 30 points of territory and 4 captures this sends 26, and the client gets back to 30.
      return std::to_string(side.territory - side.captured);
    };
    judge->set_ret(0);
    judge->set_komi(QString::number(self->setup_.rule.komi() / 100.0).toStdString());
    judge->set_black_points(points(score.black));
    judge->set_white_points(points(score.white));
    judge->set_black_capture(score.black.captured);
    judge->set_white_capture(score.white.captured);
    judge->set_board_size(self->setup_.rule.boardsize());
    judge->set_judge_status(judgement.owners.toStdString());
    notify.set_china_position_judge(judgement.owners.toStdString());
    notify.set_black_shuzi(static_cast<float>(score.black.area));
    self->Tell(*self->SeatOf(uid), GC_JUDGMENT_FORMS_RESULT_NOTIFY, notify);
    // The answer arrives outside of a request, so the room must be flushed here.
    self->Flush();
  };
  // Returns 0 at once and sends the estimate later as a notice. No question is opened, so the game
  // isn't held up meanwhile.
  Estimates::Of(service_).Judge(Position(), setupStones_.size(), answer);
  return 0;
}

// The engine ends a game only for the one who is clearly ahead.
void GameRoom::AskVerdict(Seat& seat, std::function<void(int)> answer) {
  if (seat.judgements >= kJudgements) return answer(kVerdictsUsedUp);
  if (Is(E_ChiziRule) || !IsTurnOf(seat, {})) return answer(kRefused);
  ++seat.judgements;
  // Holds the game while the engine thinks, for 90 seconds at most.
  Ask(Question::Judging, seat, kEngineSeconds);
  engine_.Judge(
      Position(), WhileUnchanged<GnuGo::Judgement>([this, &seat, answer](const GnuGo::Judgement& judgement) {
        // The judging is over whatever comes out, so the question is closed before the game
        // resumes or ends.
        question_ = {};
        const int blackLead = BlackLead({record_.boardData(), judgement.owners, judgement.lead});
        // Seen from the one who asks: positive means that he is ahead, whichever colour he has.
        const int lead = seat.color == SC_BLACK ? blackLead : -blackLead;
        const int point = Is(E_JanpaneseRule) ? 200 : 100;  // that changes hands
        // A clear lead is half a point per line of the board by area and one by territory: on
        // 19x19 that is 950 or 1900 hundredths.
        const int clear = setup_.rule.boardsize() * point / 2;
        // Takes the worst case, that all open points go against the leader. By area on 19x19, a
        // lead of 1500 with 6 open points leaves 900, below 950, so it may turn; with 5 it leaves
        // 1000 and stands.
        const bool mayTurn = !judgement.IsSettled() && std::abs(lead) - judgement.open * point < clear;
        if (mayTurn || lead < clear) {
          Resume(CALCULATE_RESULT_ERROR);
          // An open position is named first, whoever leads. Otherwise a negative lead means
          // behind, and one from 0 to just below the limit means too close.
          return answer(mayTurn ? kVerdictOpen : lead < 0 ? kVerdictBehind : kVerdictTooClose);
        }
        // Answered before End, so the asker has his verdict before the news that the game is over.
        answer(0);
        End(seat.color, EER_AI_JUDGE);
      }));
}

// --- another game ---

int GameRoom::AskRematch(Seat& seat, const ContinueGameRequest&) {
  // A rematch is possible only between games, and not for a player who has been given a seat in
  // another room since.
  if (state_ != proto::room::RGS_FREE || seat.isElsewhere) return kRefused;
  if (IsAskedAgain(seat, Question::Rematch)) return 0;
  if (question_.what == Question::Rematch) return TakeAnswer(seat, Question::Rematch, true);  // both want it
  if (Other(seat).isElsewhere) return NEC_INVITE_TARGET_IN_GAME;
  // A house player has no connection of his own, so he isn't asked to be online.
  if (!Other(seat).house && !service_.IsOnline(Other(seat).uid)) return NEC_INVITE_TARGET_OFFLINE;
  if (!CanPay(seat)) return NEC_FIELD_NEED_MONEY_NOT_ENOUGH;
  if (!CanPay(Other(seat))) return NEC_OPPONENT_USER_FIELD_NEED_MONEY_NOT_ENOUGH;
  ContinueGameConfirmNotify notify;
  *notify.mutable_room_key() = Key();
  AskPlayers(Question::Rematch, seat, kRematchSeconds, GC_CONTINUE_GAME_CONFIRM_NOTIFY, notify);
  return 0;
}

int GameRoom::AnswerRematch(Seat& seat, const ContinueGameAnswerRequest& request) {
  return TakeAnswer(seat, Question::Rematch, request.accept());
}

int GameRoom::CancelRematch(Seat& seat, const ContinueGameCancelRequest&) {
  // He had said yes while the asker was away, and the game hasn't begun. Cancelling turns that yes
  // into a no, which settles the question.
  if (question_.isAgreed && IsAsked(seat)) return TakeAnswer(seat, Question::Rematch, false);
  // Without an open request of his own there is nothing to cancel. That is fine between games, but
  // once a game runs the cancel came too late and is refused.
  if (!IsAskedAgain(seat, Question::Rematch)) return IsRunning() ? kRefused : 0;
  // Closed without Settle: who cancels needs no answer, and only the other one has to be told.
  question_ = {};
  ContinueGameCancelNotify notify;
  *notify.mutable_room_key() = Key();
  notify.set_cancel_uid(seat.uid);
  Tell(Other(seat), GC_CONTINUE_GAME_CANCEL_NOTIFY, notify);
  return 0;
}

// Whoever still waits for him hears that there is no rematch.
void GameRoom::GoElsewhere(Seat& seat) {
  seat.isElsewhere = true;
  // If the rematch was his own request, he withdraws it. Otherwise he says no to the other's,
  // which has no effect when no such question is open to him.
  if (IsAskedAgain(seat, Question::Rematch))
    CancelRematch(seat, {});
  else
    TakeAnswer(seat, Question::Rematch, false);
  // GameServer::Open calls this from outside of the old room's requests, so the notices must be
  // flushed here.
  Flush();
}
