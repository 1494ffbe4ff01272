#pragma once

#include <QtGlobal>

#include <string>
#include <vector>

#include "service/problems/problem_set.h"

class Service;

// How the servers of this folder describe a problem to the client, and the days by which they count.
namespace problem_facts {

constexpr int kKinds = 4;  // counted from 1: to live, then to kill; each in a corner, then on a side
int KindOf(const Problem& problem);
std::string KindName(int kind);    // "角上做活"
std::string LevelName(int level);  // a problem's grade is its level in the client's table
std::string ThumbnailUrl(const Service& service, const Problem& problem);

// Fills in what the messages of all these servers tell of a problem under the same names.
template <class Message>
void Describe(const Problem& problem, Message& message) {
  message.set_eid(problem.id);
  message.set_knowledge_point(KindOf(problem));
  message.set_knowledge_desc(KindName(KindOf(problem)));
  if constexpr (requires { message.level(); }) message.set_level(problem.grade);
  if constexpr (requires { message.level_desc(); }) message.set_level_desc(LevelName(problem.grade));
  if constexpr (requires { message.chessbook(); }) message.set_chessbook(problem.sgf);
}

std::vector<const Problem*> OfGrade(int grade);
void Shuffle(std::vector<const Problem*>& problems, quint64 seed);  // the same seed, the same order

// Days since 1970, as they change in China.
qint64 Today();
qint64 StartOfDay(qint64 day);  // in seconds since 1970

}  // namespace problem_facts
