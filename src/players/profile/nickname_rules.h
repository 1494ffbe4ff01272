#pragma once

#include <QString>

// What a nickname may be, and how the screens that ask for one count it. A Chinese character counts 2, a
// Latin one 1.
class NicknameRules {
 public:
  static QString Check(const QString& name);    // what is wrong with it; empty when it may be used
  static int Counted(const QString& name);      // in Chinese characters, of which five fit
  static QString Counter(const QString& name);  // "3/5"
  static bool IsFull(const QString& name) { return Counted(name) > kMost; }
  static QString StartOf(const QString& typed);  // what a random name keeps of a typed one

  static constexpr int kMost = 5;
  static constexpr int kNarrowest = 3, kWidest = 10;
};
