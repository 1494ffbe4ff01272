#pragma once

#include <QString>

// One player's summary in the match information of a game that can be bet on.
struct CBetPlayerMatchInfo {
  qint64 m_uid = 0;
  int m_nWin = 0, m_nLose = 0;
  int m_nGradeWin = 0, m_nGradeLose = 0;  // of the last 20 games
  int m_nOtherPlayerWin = 0;              // against the other player

  // "id^won*lost^+-+…*…^wins"; a text with fewer parts changes nothing.
  void ParseFrom(const QString& text);
};

// An earlier game between the two.
struct CBetPlayerMatchGameInfo {
  QString m_strAddTime, m_strWinUserName;
  int m_nWinGrade = 0, m_nResultType = 0, m_nResultValue = 0, m_nTurnCount = 0;
  QString m_strCode;

  bool ParseFrom(const QString& text);  // false, and nothing changed, with fewer than six parts
};
