/*
 * Holds what a moderator sees and edits of a player, and works out what has changed.
 * ParaseUserInfo makes the loaded state from the profile; the edits go into a second copy, with
 * ChooseGrade for the rank, and GetCompareResult turns the difference into a request and a
 * question to confirm. Take then carries a saved part over into a copy. GradeInfo puts grades,
 * titles and the AI mark into one range of keys, which ChooseGrade takes apart again.
 */
#include "service_desk/moderator/gm_player_data.h"

#include "foundation/display/ui_helper.h"
#include "http/cgi/cgi_maker.h"
#include "service_desk/messages/gm.pb.h"

namespace {
// Keys below 100 are ordinary grades and those from 100 professional ones; both are stored as
// Grade. From 200 the offset is the Occupation, while 300 and 400 stand for one flag each.
constexpr int kFirstProKey = 100, kUncertifiedKey = 200, kAmateurSixKey = 300, kAiKey = 400;
}

// Score isn't part of this profile and keeps its initial value, so it has to be filled in
// separately before copies are compared.
GMPalyerData GMPalyerData::ParaseUserInfo(const Json& profile) {
  const auto number = [&](const char* key) { return CGIMaker::GetJsonInt(profile, key); };
  GMPalyerData player;
  player.UserName = CGIMaker::GetJsonString(profile, "username");
  player.Sign = CGIMaker::GetJsonString(profile, "signature");
  player.Uid = CGIMaker::GetJsonUint(profile, "uid");
  player.Gold = CGIMaker::GetJsonLong(profile, "money");
  player.Grade = number("dan");
  player.Sex = number("gender") != 0;
  // Lets wins and losses through and drops any other character.
  for (const QChar result : CGIMaker::GetJsonString(profile, "danrecentroundinfo"))
    if (result == kLoss || result == kWin) player.AddToRecent(result);
  player.totalwin = number("totalwin");
  player.totallost = number("totallost");
  player.totalequal = number("totalequal");
  player.IsAI = number("ai");
  player.Occupation = number("occupation");
  player.Za6 = number("za6");
  return player;
}

QString GMPalyerData::RecentSigns() const {
  return QString(Recent).remove(kEmpty).replace(kWin, u'+').replace(kLoss, u'-');
}

// Whatever the key doesn't set is taken from loaded and not from the current state, so choosing
// 203 and then 20 leaves no trace of 203. Key 200 alone also clears Za6 and IsAI.
void GMPalyerData::ChooseGrade(int key, const GMPalyerData& loaded) {
  const bool clears = key == kUncertifiedKey;
  Grade = key < kUncertifiedKey ? key : loaded.Grade;
  Occupation = key >= kUncertifiedKey && key < kAmateurSixKey ? key - kUncertifiedKey : loaded.Occupation;
  Za6 = key == kAmateurSixKey ? 1 : clears ? 0 : loaded.Za6;
  IsAI = key == kAiKey ? 1 : clears ? 0 : loaded.IsAI;
}

void GMPalyerData::Take(EditKind kind, const GMPalyerData& saved) {
  // Both are put aside first, because the assignment for a profile overwrites the whole object.
  // Each kind thus brings over its own part and leaves edits of the others pending.
  const qint64 gold = kind == EditKind::Money ? saved.Gold : Gold;
  const int score = kind == EditKind::Score ? saved.Score : Score;
  if (kind == EditKind::Profile) *this = saved;
  Gold = gold;
  Score = score;
}

PlayerChanges GetCompareResult(const GMPalyerData& loaded, const GMPalyerData& pending) {
  PlayerChanges changes;
  ModifyUserInfoDto& dto = changes.dto;
  QStringList items, values;
  // Does two things: tells whether the field differs and, if so, notes its name and new value for
  // the question. Both lists therefore stay equally long and in the same order.
  const auto differs = [&](auto GMPalyerData::*field, const QString& item, const QString& value) {
    if (loaded.*field == pending.*field) return false;
    items += item;
    values += value;
    return true;
  };
  using Data = GMPalyerData;
  const QString grade = u"段位"_s;
  if (differs(&Data::UserName, u"用户名"_s, pending.UserName)) dto.Name = pending.UserName;
  // Money and score become differences, the other fields new values: 500 to 650 gives 150.
  if (differs(&Data::Gold, u"金币"_s, QString::number(pending.Gold))) dto.money = pending.Gold - loaded.Gold;
  if (differs(&Data::Grade, grade, UIHelper::GetGradeString(pending.Grade))) dto.grade = pending.Grade;
  if (differs(&Data::Occupation, grade, GradeInfo::Name(kUncertifiedKey + pending.Occupation)))
    dto.Occupation = pending.Occupation;
  if (differs(&Data::Za6, grade, u"业余6段"_s)) dto.Za6 = pending.Za6;
  if (differs(&Data::IsAI, grade, u"AI"_s)) dto.IsAI = pending.IsAI;
  if (differs(&Data::Sex, u"性别"_s, pending.Sex ? u"女"_s : u"男"_s)) dto.gender = pending.Sex;
  // Widened before subtracting, so two distant int scores can't overflow.
  if (differs(&Data::Score, u"澄弈积分"_s, u"%1分"_s.arg(pending.Score)))
    dto.score = qint64(pending.Score) - loaded.Score;
  if (QString signs = pending.RecentSigns(); signs != loaded.RecentSigns()) {
    // Has to come before the replacement below, which changes signs itself from "+-" to the words
    // shown.
    dto.recent = signs;
    items += u"最近战绩"_s;
    values += signs.isEmpty() ? u"空"_s : signs.replace(u'+', u'胜').replace(u'-', u'败');
  }
  dto.playeruid = pending.Uid;
  // An empty question means that nothing has changed.
  if (!items.isEmpty())
    changes.question =
        u"确定要修改用户\"%1\"的%2为%3?"_s.arg(loaded.UserName, items.join(u'、'), values.join(u'、'));
  return changes;
}

// A role other than the two named gets the widest grades but no titles. ROLE_GM gets the 25 keys
// from 0 to 24.
std::vector<int> GradeInfo::KeysFor(int role) {
  using Ranges = std::vector<std::pair<int, int>>;
  const Ranges ranges = role == proto::gm::ROLE_GM ? Ranges{{0, 24}}
                        : role == proto::gm::ROLE_OM
                            ? Ranges{{0, 27}, {100, 108}, {200, 205}, {300, 300}, {400, 400}}
                            : Ranges{{-7, 35}, {100, 117}};
  std::vector<int> keys;
  for (const auto& [first, last] : ranges)
    for (int key = first; key <= last; ++key) keys.push_back(key);
  return keys;
}

// Tests from the highest keys down, so each range needs just its lower bound. 202 takes word 2,
// 世界冠军; beyond 205 the name is empty.
QString GradeInfo::Name(int key) {
  if (key == kAiKey) return u"AI"_s;
  if (key == kAmateurSixKey) return u"业余6段"_s;
  if (key >= kUncertifiedKey)
    return u"无认证 职业认证 世界冠军 业余强豪 全国冠军 业余冠军"_s.section(u' ', key - kUncertifiedKey,
                                                                            key - kUncertifiedKey);
  // 0 is 18级, 17 is 1级 and 18 is 1段; a negative key continues downwards, with -7 as 25级.
  if (key < kFirstProKey) return key < 18 ? u"%1级"_s.arg(18 - key) : u"%1段"_s.arg(key - 17);
  const QString numerals = u"一二三四五六七八九十"_s;
  const int index = key - kFirstProKey;
  // 109 has index 9 and gives 十段; 110 has index 10 and gives 十 and 一, so 十一段.
  return u"职业%1%2段"_s.arg(index >= 10 ? u"十"_s : QString(), numerals.mid(index % 10, 1));
}

// The first row whose bound isn't below grade decides, so the bounds must ascend: 3 passes -1 and
// 2, stops at 5 and gives 12. Above 35 there are none.
int GradeInfo::RecordSlots(int grade) {
  constexpr std::pair<int, int> kUpTo[] = {{-1, 0},  {2, 10},  {5, 12},  {8, 14},  {12, 16},
                                           {15, 18}, {19, 19}, {25, 20}, {26, 28}, {35, 20}};
  for (const auto& [last, count] : kUpTo)
    if (grade <= last) return count;
  return 0;
}
