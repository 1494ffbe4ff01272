/*
 * Parses the problem set out of the resources on the first call and keeps it for the whole run, so
 * that the pointers handed out by Find stay good.
 */
#include "service/problems/problem_set.h"

#include <QFile>

#include "engine/literals.h"

const std::vector<Problem>& ProblemSet::All() {
  static const std::vector<Problem> kProblems = [] {
    QFile file(u":/service/problem_set.txt"_s);
    if (!file.open(QIODevice::ReadOnly)) qFatal("The problem set is not among the resources.");
    std::vector<Problem> problems;
    while (!file.atEnd()) {
      // The sgf is the fifth word, so a space inside it would cut it short.
      const QByteArrayList words = file.readLine().trimmed().split(' ');
      problems.push_back(
          {words[0].toInt(), words[1].toInt(), words[2] == "kill" ? Problem::Goal::Kill : Problem::Goal::Live,
           words[3] == "side" ? Problem::Place::Side : Problem::Place::Corner, words[4].toStdString()});
    }
    return problems;
  }();
  return kProblems;
}

// Takes the id as a position: the lines must stand in the order of their ids, from 1 and without a
// gap.
const Problem* ProblemSet::Find(int64_t id) {
  return id >= 1 && id <= std::ssize(All()) ? &All()[id - 1] : nullptr;
}
