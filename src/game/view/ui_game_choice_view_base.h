#pragma once

#include "foundation/config/play_type_item.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

struct LadLocalFieldCfg;
namespace proto::game_match {
class FieldCfg;
}

// The hall of one kind of game: the player's standing and the fields to play on. It opens with the kind
// (PlayTypeItem::ChoiceSceneType); a tap on a field starts matching.
class UIGameChoiceViewBase : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("each layout has its own")
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textNick)
  UI_PART(UIText, textGrade)
  UI_PART(UIImage, imgHead)
  UI_PART(UIText, textBadge)  // the kind of games that count
  UI_PART(UIPart, panelUpDown)
  UI_PART(UIText, textWin2)  // wins still needed to go up two grades, and one
  UI_PART(UIText, textWin1)
  UI_PART(UIText, textLose1)  // losses until the player goes down one grade, and two
  UI_PART(UIText, textLose2)
  UI_PART(UIPart, panelLad)
  UI_PART(UIText, textAnswered)
  UI_PART(UIText, textChampion)
  UI_PART(UIText, textGold)
  UI_PART(UIButton, btnSecret)
  UI_PART(UIButton, btnHelpFeiDao)
  // title, time, people, mark, picture (texts, empty where the field has none), yellow (else green)
  UI_PART(UIRows, fields)
  UI_VALUE(bool, leftAligned, LeftAligned, false)

 public:
  using Kind = PlayTypeItem::ChoiceSceneType;
  using UIBase::UIBase;

  void Create() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void InitUI() override;

 protected:
  virtual void SetCommonInfo();
  virtual QString LadCount(const QString& name, int count, const QString& unit) const = 0;

  Kind curChoiceType = Kind::Board_19;

 private:
  using Info = std::shared_ptr<PlayTypeItem::PlayTypeInfo>;
  using Action = std::function<void()>;

  void ShowHeaderGroup();
  void InitGamePlayContent();
  void AddConfiguredItems();
  void AddLADItems();
  void AddItem(const QVariantMap& row, Action tap);
  void SetNonLADItem(const Info& info);
  void SetLADMatchItem(const proto::game_match::FieldCfg& field);
  void SetLADLocalItem(const LadLocalFieldCfg& entry);
  void OpenLADEntry(const LadLocalFieldCfg& entry);
  void OnLADNews();
  static void PullLADCounts();
  static QVariantMap TermRow(const QVariantMap& row);
  void ShowMatch(const Info& info);
  void OpenRandomQuestion();
  void CloseHall();
  void OnNotifyGameStartChocie(const Args&) { CloseHall(); }
  void OnFieldsChanged(const Args&) { RefreshPanel(); }

  void OnBtnSecretClick();
  void ReportClickJinNangMiJiRequest();
  void RequestSecret();
  void OnFeiDaoHelpClick();

  std::vector<QVariantMap> rows_;
  std::vector<Action> taps_;  // what a tap on each row does
};

class UIGameChoiceView_Mobile : public UIGameChoiceViewBase {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIGameChoiceViewBase::UIGameChoiceViewBase;

 protected:
  QString LadCount(const QString& name, int count, const QString& unit) const override;
};

// Also follows the numbers of players while it is open.
class UIGameChoiceView_PC : public UIGameChoiceViewBase {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIGameChoiceViewBase::UIGameChoiceViewBase;
  void RefreshPanel(const Args& args = {}) override;

 protected:
  QString LadCount(const QString& name, int count, const QString& unit) const override;
};
