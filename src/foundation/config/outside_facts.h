#pragma once

#include <QString>

#include <functional>

// What the configuration and the display rules ask about the signed-in player and this version. The features
// that know come later in the build; the client connects them here at start.
struct OutsideFacts {
  std::function<int()> selfCountry = [] { return 0; };    // the signed-in player's country code
  std::function<bool()> selfIsGM = [] { return false; };  // whether they are a moderator
  std::function<bool()> versionInReview = [] {
    return true;
  };  // by the app store, until version control knows

  std::function<QString()> channelId = [] { return QString(); };  // of the installation

  static OutsideFacts& Inst() {
    static OutsideFacts facts;
    return facts;
  }
};
