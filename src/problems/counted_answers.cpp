#include "problems/counted_answers.h"

#include "problems/waiting.h"

static const QString kNextAnswer = u"next answer"_s;

void CountedAnswers::Give(const Answer& answer) {
  open_.push_back(answer);
  if (open_.size() == 1) send_(open_.front());
}

void CountedAnswers::Clear() {
  FrameLoop::Inst().CancelAll(this);
  open_.clear();
  inDoubt_ = false;
}

std::optional<CountedAnswers::Answer> CountedAnswers::Take() {
  // While the next one has yet to go out, the reply is a doubled one.
  if (open_.empty() || FrameLoop::Inst().IsPending(this, kNextAnswer)) return {};
  const Answer answer = open_.front();
  open_.pop_front();
  inDoubt_ = false;
  // Not before the reply has told what is left.
  if (!open_.empty())
    FrameLoop::Inst().After(
        this, 0, [this] { send_(open_.front()); }, kNextAnswer);
  return answer;
}

void CountedAnswers::OnSilence() {
  if (open_.empty()) return;
  inDoubt_ = true;
  OnceLinked(this, look_);
}

std::optional<CountedAnswers::Answer> CountedAnswers::OnLooked(
    const std::function<bool(const Answer&)>& hasArrived) {
  if (!inDoubt_) return {};
  if (hasArrived(open_.front())) return Take();
  inDoubt_ = false;
  send_(open_.front());
  return {};
}
