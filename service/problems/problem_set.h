#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Black is to move, on 13 lines; exactly one first move is right, and a ko counts as a failure.
struct Problem {
  enum class Goal { Live, Kill };
  enum class Place { Corner, Side };

  int id = 0;     // from 1
  int grade = 0;  // 1 for beginners, up to ProblemSet::kGrades
  Goal goal = Goal::Live;
  Place place = Place::Corner;
  std::string sgf;  // its title is "黑先做活" or "黑先杀白"; a right line ends in the comment "正解"
};

// The life-and-death problems of the local service, as tools/make_problems made them.
class ProblemSet {
 public:
  static constexpr int kGrades = 5;

  static const std::vector<Problem>& All();  // by id, and so by grade
  static const Problem* Find(int64_t id);    // none when unknown
};
