#pragma once

#include "engine/text/json.h"
#include "service_desk/moderator/gm_events.h"

// A player as a moderator edits him.
struct GMPalyerData {
  static constexpr QChar kLoss = u'0', kWin = u'1', kEmpty = u'3';

  QString UserName, Sign;
  quint32 Uid = 0;
  qint64 Gold = 0;
  int Grade = 0, Sex = 0, Score = 0;
  QString Recent;  // a character for each slot
  int totalwin = 0, totallost = 0, totalequal = 0;
  int IsAI = 0, Occupation = 0, Za6 = 0;

  static GMPalyerData ParaseUserInfo(const Json& profile);
  void AddToRecent(QChar result) { Recent += result; }
  void RemoveFromRecent(int num) { Recent.chop(num); }
  QString RecentSigns() const;  // "+" and "-", without the empty slots

  // A choice of the grade list: a grade, or from 200 on a certification or mark. It replaces the choice
  // before.
  void ChooseGrade(int key, const GMPalyerData& loaded);
  // The fields that a request of this kind changes.
  void Take(EditKind kind, const GMPalyerData& saved);
};

struct PlayerChanges {
  ModifyUserInfoDto dto;
  QString question;  // empty: nothing has changed
};
PlayerChanges GetCompareResult(const GMPalyerData& loaded, const GMPalyerData& pending);

// The choices of the grade list.
namespace GradeInfo {
std::vector<int> KeysFor(int role);
QString Name(int key);
int RecordSlots(int grade);  // how many recent results count at that grade
}  // namespace GradeInfo
