#pragma once

#include <functional>
#include <vector>

#include "ui/kit/theme/game_setting_data.h"
#include "ui/kit/widgets/toggle_switch_page.h"
#include "ui/ui_base.h"

// One of the backgrounds to choose from.
class BackgroundItem : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by the settings page")
  UI_PART(UIToggle, tog)
  UI_PART(UIButton, preview)  // its sprite is the small picture

 public:
  using QObject::QObject;
};

// Every option of the client, and the account's actions. A change is stored, saved and announced as it is
// made; showing a value is never a change. Opened with the SettingType of the tab to show.
class UISettingView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ToggleSwitchPage, pageSwitchs)

  UI_PART(UIRows, bgItems)  // BackgroundItem
  UI_PART(UIToggle, togBGM)
  UI_PART(UIToggle, togFollowPiece)
  UI_PART(UIToggle, togScreenbottom)
  UI_PART(UIToggle, togBoardStyle_0)
  UI_PART(UIToggle, togBoardStyle_1)
  UI_PART(UIToggle, togScreenDir_0)
  UI_PART(UIToggle, togScreenDir_1)
  UI_PART(UIToggle, togScreenDir_2)
  UI_PART(UIButton, btnHelp)
  UI_PART(UIButton, btnAbout)
  UI_PART(UIButton, btnFeedback)

  UI_PART(UIDropDown, tmpDpGameHand)
  UI_PART(UIToggle, togPiecesTimer)
  UI_PART(UIToggle, togGamePieceSound)
  UI_PART(UIToggle, togGameCoordinate)
  UI_PART(UIToggle, togGameConfirm19)
  UI_PART(UIToggle, togGameConfirm13)
  UI_PART(UIToggle, togGameConfirm9)
  UI_PART(UIToggle, togUseJudgeInImmersion)

  UI_PART(UIDropDown, tmpDpWatchHand)
  UI_PART(UIToggle, togWatchSound)
  UI_PART(UIToggle, togWatchCoordinate)
  UI_PART(UIToggle, togWatchShowAllMsg)
  UI_PART(UIToggle, togWatchShowGrade4Msg)
  UI_PART(UIToggle, togWatchShowGrade9Msg)
  UI_PART(UIToggle, togWatchHideAllMsg)

  UI_PART(UIToggle, togLadSound)
  UI_PART(UIToggle, togLadCoordinate)
  UI_PART(UIToggle, togLadConfirm)
  UI_PART(UIToggle, togLadShowClasses)
  UI_PART(UIToggle, togLadOneChance)
  UI_PART(UIToggle, togLadTwoChance)
  UI_PART(UIDropDown, tmpDoOneHard)

  UI_PART(UIToggle, togShowMyRecord)
  UI_PART(UIButton, btnLimitCamera)
  UI_PART(UIButton, btnLimitStorage)
  UI_PART(UIButton, textCheckCamRule)
  UI_PART(UIButton, textCheckStorageRule)
  UI_PART(UIButton, btnUserAgreement)
  UI_PART(UIButton, btnPrivate)
  UI_PART(UIButton, btnChildPrivate)
  UI_PART(UIButton, btnThirdPartyShare)
  UI_PART(UIButton, btnBeiAnHao)
  UI_PART(UIButton, btnConnectAccount)
  UI_PART(UIButton, btnCancelAccount)

  UI_PART(UIImage, imageLogo)
  UI_PART(UIText, textAccount)
  UI_PART(UIButton, btnChangeAccount)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

  static void PowerRuleClick(int type);  // the rules of a permission: 0 storage, 1 voice, 2 camera, 3 photos

 protected:
  void OnApplicationPause(bool paused) override;
  void OnFGWReconnectSuccess(const Args&) override { AskForKeptSettings(); }

 private:
  struct Choice {
    UIToggle* toggle;
    int value;
  };
  // Each joins controls to one option: `stored` reads it, `choose` runs when a person picks another value.
  using Stored = std::function<int()>;
  using Choose = std::function<void(int value)>;
  void OfferChoices(const std::vector<Choice>& choices, Stored stored, Choose choose);
  void OfferList(UIDropDown* list, const std::vector<SettingDropDownData>& entries, Stored stored,
                 Choose choose);

  void AskForKeptSettings();  // those that the servers keep
  void OfferSwitches();
  void OfferBoardOptions();
  void OfferChatFilter();
  void OfferBackgrounds();
  void OfferProblemOptions();
  void OfferPrivacy();
  void OfferLinks();
  void SetTogsStatus();
  void RefreshPermissionState();

  void TogScreenDir(int direction);
  void ShowBackground(const QString& name);
  void OnTogMyRecordChanged(bool isOn);
  void OnBtnChangeAccountClick();
  void OnBtnCancelAccountClick();
  static void OnCancelAccountConfirm();
  void OnBtnConnectClick();

  std::vector<std::function<void()>> showOptions_;
};
