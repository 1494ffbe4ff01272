#pragma once

#include <QtGlobal>

class Service;
class Store;

// What each player has done with problems, wherever he met them: alone or in a battle.
//   ProblemLibrary(service).NoteAnswer(uid, problem.id, right);
class ProblemLibrary {
 public:
  explicit ProblemLibrary(Service& service);

  // A wrong answer puts the problem among his wrong ones, where it stays until he solves it there.
  void NoteAnswer(qint64 uid, qint64 eid, bool right);
  void NoteChampion(qint64 uid);  // he has won a battle
  bool HasDone(qint64 uid, qint64 eid) const;

 private:
  Store& store_;
};
