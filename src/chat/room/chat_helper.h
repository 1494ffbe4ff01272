#pragma once

#include <QString>

// The fixed phrases of a game, with their voices, and the names of the faces. An unknown id gives an empty
// text.
struct ChatHelper {
  static constexpr int kPhrases = 11;
  static constexpr int kFemale = 2;  // in this table only: a player's record counts 0 and 1

  static QString GetChatString(int id);
  // The female voices 10 and 11 tell of a promotion; her call of atari is 12.
  static QString GetChatSoundName(int id, int Gender);
  static QString GetStringChatSoundName(const QString& info, int Gender);  // empty when it is no phrase
  static QString GetChatExpressionName(int id);
};
