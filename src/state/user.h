#pragma once

#include <QMetaType>
#include <QString>

#include <array>
#include <memory>

// A player's record. `UserInfoData::Self` is the signed-in player's; features make others for players they
// show. A field is 0 or empty until a reply has filled it.
struct User {
  enum class LoginSourceType { Normal = 0, Sennet_GameCenter = 1, Parlo_GameCenter = 2 };

  LoginSourceType SourceType = LoginSourceType::Normal;
  quint32 uid = 0;
  quint32 gameuin = 0;  // the game account's number, by which the player's own profile is asked for
  QString nickName;

  // As the user-info server reports them.
  int VespTong_gender = 0, area = 0, role = 0, role_level = 0;
  QString organization;
  int member_level = 0, deadline = 0, avatar = 0;
  qint64 money = 0;
  bool hide_game_record = true;
  int grade = 0;
  int total_win = 0, total_lost = 0, grade_win = 0, grade_lost = 0, promotion_win = 0, promotion_lost = 0;
  int friendly_win = 0, friendly_lost = 0, match_win = 0, match_lost = 0;
  QString last_perf;

  int registertime = 0;  // unix seconds; 0: not registered
  QString userName, englishname;
  QString surename;  // a second account linked to the player
  QString signature;
  quint8 NEXAGender = 77;
  QString NEXAHeaderUrl;
  int AccountType = 0;  // of the session: 1 chat app, 2 messenger
  int ClientType = 64;
  int country = 0;
  int grade_old = 0;  // the grade shown: -7..17 kyu, 18..35 dan, 100.. professional
  int li = 0;
  qint64 vespMoney = 0, diamond = 0;
  int totalwin = 0, totallost = 0, totalequal = 0, recentwin = 0, recentlose = 0;
  quint8 gender = 0;  // 0 male, 1 female, 2 unknown
  QString recent;     // results of the recent promotion games: "+" and "-"
  QString platalbumUrl;
  int avatarid = 0;  // -1: uploaded by the player
  int avatar_md5 = 0;
  int friendtype = 0;  // -1 self, 0 none, 1 followed, 100 platform friend
  int fansnum = 0;
  int occupation = 0;  // 1 professional, 2 world champion, 3 strong amateur, 4 national, 5 amateur champion
  int ai = 0;          // above 0: a program
  int qu6 = 0;
  std::array<int, 4> nCondition{};  // wins to go up two grades and one, losses to go down one and two
  int mark = 0;                     // 2 hides the coins
  int suregrade = 0;
  int accounttype = 0, mobileEchoraClienttype = 0;  // as the profile service reports them
  bool CanModifyGrade = false;
  int guide = 0;
  int condition1 = 0, condition2 = 0, condition3 = 0, condition4 = 0;
  bool IsGM = false;
  int Role = 0;  // of a moderator
  int member_type = 0;
  qint64 member_end_date = 0;  // unix seconds

  void reset();  // what log-out takes away: ids, names, pictures, money and moderator's rights

  bool IsAI() const;
  static int clientType();  // the session's code for its kind of account and device, 2..12
  int Viptype() const;      // 0 once the membership has ended
  QString VipEndTime() const;
  QString AuthenticationSpriteName() const;
};
using UserPtr = std::shared_ptr<User>;

Q_DECLARE_METATYPE(UserPtr)
