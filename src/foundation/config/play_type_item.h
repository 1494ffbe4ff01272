#pragma once

#include <QMetaType>
#include <QString>

#include <memory>
#include <vector>

// The playing fields that a player can choose in the hall, in groups by kind of game. GameConfigMgr fills
// them from the configuration; the hall, the match screen and the running game share the entries by
// reference.
struct PlayTypeItem {
  enum class ChoiceSceneType {
    Board_19 = 0,
    Board9_13 = 100,
    New_Board_19 = 200,
    New_Board_9_13 = 300,
    Board9_13_Grade_1 = 400,
    Board9_13_Grade_new = 450,
    SihuoTiScene = 500,
    FlyCut = 600,
  };

  struct PlayTypeInfo {
    int Index = 0;
    int SceneID = 0;  // the field id that the server matches on
    int OldIndex = -1;
    QString TitleDes, RuleDes;
    QString FixtureDes;  // text of the corner mark
    int FixtureImgLen = 0;
    int PlayTypeStyle = 0;  // 1: not listed
    int ItemBGStyle = 0;    // below 2 yellow, else green
    int FixtureStyle = 0;   // 1: the corner mark shows
    int BoardNum = 0;
    QString CombatDes;
    int TotalNum = 0, TimePerQuestion = 0, MaxPlayer = 0, LADType = 0;  // problem battles
    int JuShi = 0, DuMiao = 0, OverTimeCount = 0;  // main time and byo-yomi in seconds, number of periods
    QString Pay, Win, UseTime;                     // flying knife: ticket (empty: free), stake, time
    int OnlineNum = 0;

    void UpdateOnlineNum(int number) { OnlineNum = number; }
  };

  struct SceneTypeInfos {
    ChoiceSceneType roadType = ChoiceSceneType::Board_19;
    std::vector<std::shared_ptr<PlayTypeInfo>> typeInfos;

    void Add(std::shared_ptr<PlayTypeInfo> info) { typeInfos.push_back(std::move(info)); }
    int Count() const { return static_cast<int>(typeInfos.size()); }
  };
};

Q_DECLARE_METATYPE(std::shared_ptr<PlayTypeItem::PlayTypeInfo>)
Q_DECLARE_METATYPE(PlayTypeItem::ChoiceSceneType)
