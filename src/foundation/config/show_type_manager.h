#pragma once

#include "engine/literals.h"
#include "engine/singleton.h"
#include "engine/text/xml.h"

#include <QStringList>

#include <map>
#include <optional>
#include <vector>

struct ShowTypeInfo {
  int ShowType = 0;
  QString ShowTypeName;
  int ShowTypeNum = 0;
};

struct GradeRule {
  int boardsize = 0, mingrade = 0, maxgrade = 0;
};

struct BtnInfo {
  QString name, icon;
  int type = 0;
  QString eventKey;
};

struct ShowInfo {
  QString title;
  int s = 0, num = 0, BaseTime = 0, changnum = 0;
  bool isquick = false;
  float playerNumPosx = 0;
  bool isShowPlayerNum = false;
  int BoardSize = 0, ButtonType = 0;
};

// One button of the main page.
struct MainPageFuncButton {
  QString buttonName, des, iconName;
  bool platWin = false, platMac = false, platPad = false, platPhone = false, platMiniGame = false;
  int platForm = 0;
  bool isGMOnly = false;

  bool CanBtnShow() const;  // in this layout and for the signed-in player
};

// One of the hall's match buttons.
struct MatchButton {
  int ShowRule = 0, ShowBtn = 0, ShowPos = 0;
  QString Label;
};

// The field ids behind the match buttons.
struct SceneIds {
  int XiuXian_9_Quick = 17369, XiuXian_9_Slow = 22369, XiuXian_13_Quick = 19369, XiuXian_13_Slow = 24369;
  int DuanWei_9_Quick = 16369, DuanWei_9_Slow = 21369, DuanWei_13_Quick = 18369, DuanWei_13_Slow = 23369;
  int DuanWei_19_Quick = 25369, DuanWei_19_Slow = 20369;
  int Combat19SpecialBtn3 = 26369, Combat19SpecialBtn4 = 20369;
};

// Display rules, clock presets and field ids of the hall, and the main page's buttons. Every value starts
// built in; Init replaces what the downloaded common-info document holds.
class ShowTypeManager : public SingletonBase<ShowTypeManager> {
 public:
  static ShowTypeManager& GetInstance() { return Inst(); }

  void Init();  // the built-in addresses
  // Reads the sections in a fixed order. The first value that is no number ends it: what was read before
  // stays.
  void Init(const XmlDocument& document);
  void InitMainFuncBtnDict();  // from the downloaded button file, else from the built-in one

  const MainPageFuncButton* FindFuncButton(const QString& key) const;

  QStringList aiPlayerUids;
  QString PCDefaultHeaderUrl,
      PCCustomHeaderUrl;  // {0}: the picture's number; the player's id, "/" and its MD5

  // In the file's order; empty until loaded.
  std::vector<std::pair<QString, MainPageFuncButton>> mainPageFuctBtnDict;

  // Kept for completeness: read from the document, and by nothing else. The playing fields that the hall
  // offers come from common_info.h.
  void ClearScene();
  void AddScene(const ShowTypeInfo& info);  // the first of a ShowType stays
  const ShowTypeInfo* FindSceneInfoById(int showType) const;
  const GradeRule* FindGradeRuleBySize(int boardSize) const;  // the last of them

  std::vector<ShowTypeInfo> m_ShowTypeList;
  std::vector<GradeRule> m_GradeRules;
  std::map<QString, BtnInfo> ShowBtns;
  int NetType = 1;
  std::vector<ShowInfo> ShowInfos19, ShowInfos13or9;
  bool ShortMessageShow = true;
  QStringList jieShuoTitles, jieshuoNames;
  QString YiziTitle, YiziTip;
  std::vector<QStringList> Yizititledes;
  int YIziAdd = 2;
  int m_ListRefreshDelay = 30, m_ViewRefreshDelay = 30;
  int m_mainBroadcastListCount = 3, m_mainPlayChessListCount = 2;
  int m_3DanLimit = 20, m_4DanLimit = 21, m_5DanLimit = 22, m_6DanLimit = 23;
  int m_ReadTime = 20, m_readTime13Lu = 20, m_CountDown = 3;
  bool isShowKairo = true;
  int m_sharetype = 1;
  QString m_shareurl;
  int LogLevel = 0;

  // Clock presets: seconds a period, number of periods, minutes of main time
  int CountdownTime9Quick = 20, CountdownTime13Quick = 20, CountdownTime19Quick = 30, CountdownCountQuick = 3;
  int BaseTime9Quick = 1, BaseTime13Quick = 1, BaseTime19Quick = 1;
  int CountdownTime9Slow = 30, CountdownTime13Slow = 30, CountdownTime19Slow = 30;
  int CountdownTime19Btn3Special = 30, CountdownTime19Btn4Special = 30, CountdownCountSlow = 3;
  int BaseTime9Slow = 5, BaseTime13Slow = 10, BaseTime19Slow = 20, BaseTime19Speical = 30;

  MatchButton Combat9Quick{1, 1, 231, u"9路1分钟场"_s};
  MatchButton Combat9Slow{1, 1, 93, u"9路5分钟场"_s};
  MatchButton Combat13Quick{1, 1, -80, u"13路1分钟场"_s};
  MatchButton Combat13Slow{1, 1, -236, u"13路10分钟场"_s};
  MatchButton Combat19Quick{1, 1, 111, u"5分钟场"_s};
  MatchButton Combat19Slow{0, 1, -103, u"协商规则"_s};
  MatchButton Combat19SpecialBtn3{1, 1, -252, u"30分钟场"_s};
  MatchButton Combat19SpecialBtn4{0, 0, 263, u"19路对弈"_s};

  SceneIds SceneID;

 private:
  void Read(const XmlDocument& document);
};
