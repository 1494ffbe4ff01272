#pragma once

#include <QObject>

#include <deque>
#include <functional>
#include <optional>

// Answers of which each wrong one costs a try. They are given one after the other. When the server stays
// silent, it is asked how things stand before an answer is given again, so that none counts twice.
class CountedAnswers : public QObject {
 public:
  struct Answer {
    int term = 0, stage = 0;
    qint64 problem = 0;
    bool isRight = false;
    int tries = 0;  // that are left until it is counted; `send` may fill that in
  };
  // `look` asks how things stand; its reply calls OnLooked(), its time-out OnSilence().
  CountedAnswers(std::function<void(Answer&)> send, std::function<void()> look)
      : send_(std::move(send)), look_(std::move(look)) {}

  void Give(const Answer& answer);
  void Clear();
  bool Empty() const { return open_.empty(); }
  bool HasUnsent() const { return inDoubt_ || open_.size() > 1; }  // what is asked now would overtake one
  bool IsRight() const { return !open_.empty() && open_.front().isRight; }  // the one on its way

  std::optional<Answer>
  Take();  // with the server's reply: the answer that it is about; the next one goes out
  void OnSilence();
  // Gives the answer if it has arrived after all, and else sends it again.
  std::optional<Answer> OnLooked(const std::function<bool(const Answer&)>& hasArrived);

 private:
  std::function<void(Answer&)> send_;
  std::function<void()> look_;
  std::deque<Answer> open_;
  bool inDoubt_ = false;
};
