#pragma once

#include <QString>

#include <optional>

// How the links of the service go wrong, for tests. Switches are separated by commas and replace the former
// ones; an empty text ends all of them. They come from --misbehave, or at run time from
//   POST /control/misbehave?switches=delay=200,split
struct Misbehaviour {
  int delayMs = 0;    // delay=MS: all that the links carry waits that long
  bool drop = false;  // drop: requests get no answer; drop=TYPE or drop=TYPE:ID: only those of a server type
  int dropType = 0, dropId = 0;
  bool lose = false;  // lose, lose=TYPE or lose=TYPE:ID: these are done, but their answers get lost
  int loseType = 0, loseId = 0;
  int lateMs = 0;  // late=MS: answers to requests, also of the web services, wait that long; notices don't
  bool split = false;   // split: frames go out byte by byte
  bool stale = false;   // stale: gateway logins are answered as if they were an earlier attempt
  bool refuse = false;  // refuse: nobody can connect
  double restartSeconds =
      0;  // restart=SECONDS: all links break at once, and nobody can connect for that long

  bool Drops(int serverType, int messageId) const {
    return drop && (!dropType || dropType == serverType) && (!dropId || dropId == messageId);
  }
  bool Loses(int serverType, int messageId) const {
    return lose && (!loseType || loseType == serverType) && (!loseId || loseId == messageId);
  }
  static std::optional<Misbehaviour> Read(const QString& switches);  // nothing when one isn't known
};
