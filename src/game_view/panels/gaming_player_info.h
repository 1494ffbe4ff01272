#pragma once

#include <array>

#include "board/rooms/room.h"
#include "game_view/board/i_board.h"
#include "players/avatars/player_head.h"
#include "ui/elements/quick_menu.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// One of the two players.
class PlayerFace : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("part of GamingPlayerInfo")
  UI_PART(UIButton, btnHead)  // opens the profile; the right button the moderator's menu
  UI_PART(UIImage, imgHead)
  UI_PART(UIText, textName)
  UI_PART(UIText, textGrade)
  UI_PART(UIText, textTaken)        // "提子 4"
  UI_PART(UIText, textFeiDaoCount)  // knives left
  UI_PART(UIPart, curPlayer)        // shown while the player is to move
  UI_VALUE(int, stone, Stone, 0)    // 1 black, 2 white

 public:
  using QObject::QObject;
  PlayerHead* const head = new PlayerHead(imgHead);
  GameUserInfoPtr info;
  UserPtr user;  // the full record; only moderators have it
};

// How the game ended: two lines, or one in the middle.
class ResultBoard : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("part of GamingPlayerInfo")
  UI_PART(UIText, UP)
  UI_PART(UIText, Down)
  UI_PART(UIText, MID)

 public:
  using UIPart::UIPart;
  void Set(const QString& up, const QString& down) { SetTexts(up, down, {}); }
  void Set(const QString& mid) { SetTexts({}, {}, mid); }

 private:
  void SetTexts(const QString& up, const QString& down, const QString& mid);
};

// The players of a game, whose turn it is, the move number, the rule, and in the end the result.
// Drawn by PlayerCard and GameInfoLine { info: view._playerInfo }.
class GamingPlayerInfo : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(PlayerFace, left)
  UI_PART(PlayerFace, right)
  UI_PART(UIText, textHandNum)  // "第121手"
  UI_PART(UIText, textGameTitle)
  UI_PART(UIButton, btnRule)  // opens and closes goRule; its text is the rule in a few words
  UI_PART(UIText, textKomi)   // "黑贴3又3/4子"
  UI_PART(UIPart, goRule)
  UI_PART(UIText, textGameTitle_1)  // title of the rule popup; then labels and values, a line each
  UI_PART(UIText, textRuleTitle)
  UI_PART(UIText, textRuleContent)
  UI_PART(UIImage, imgCurMover)    // who is to move
  UI_PART(ResultBoard, imgResult)  // in its place once the game is over
  UI_PART(UIText, textChiZiDes)    // capture games: how many stones win
  UI_PART(UIPart, goFeiDaoHeader)  // flying-knife games: shows the knives left
  UI_PART(QuickMenu, QMenu)
  Q_PROPERTY(bool ownGame READ IsOwnGame NOTIFY ownGameChanged)  // the user plays, as the left player

 public:
  // The end reason of a game whose result nobody knows: its description is shown.
  static constexpr int kNoResult = -1;

  explicit GamingPlayerInfo(QObject* parent);

  // The left player is black or white; in a game of the user's own that is the user.
  virtual void InitModule(std::shared_ptr<Room> room, bool isGameEnd, ModuleUsage usage, bool playerIsBlack);
  void SetGameTitleText(const QString& title) { textGameTitle->SetText(title); }
  void SetRuleText(const QString& title, const QString& ruleTitles, const QString& ruleValues);
  void SetChiZiDisplay(bool on);
  void SetFeiDaoDisplay(bool on);
  virtual void SetCurMarksState(bool isGameEnd);
  virtual void UpdatePlayerInfo();
  void UpDateFeiDaoNum();
  bool IsLeftTurn() const;
  // In the line that says whose turn it is, until the next move.
  void ShowOpponentsPass(bool show);
  void ShowAwaitedAnswer(bool show);  // the opponent's

  // Whether this game's result alone would change a player's grade. While that isn't known: yes.
  bool WillUpgrade() const;
  virtual void OnPlayerHeadClick(qint64 uid);
  bool IsOwnGame() const { return usage_ == ModuleUsage::Game; }

  // What the rule popup says of a rule: komi and times, one line each.
  static QString RuleLabels();
  static QString RuleValues(const GameRule& rule);

 signals:
  void ownGameChanged();

 protected:
  void FixedUpdate() override;
  ModuleUsage Usage() const { return usage_; }
  Room* CurRoom() const { return room_.get(); }

 private:
  void SetGameRule(const GameRule& rule);
  void ShowName(PlayerFace* face);
  void ShowGameResult();
  void ShowTurn();
  void OpenModeratorMenu(const PlayerFace* face);

  ModuleUsage usage_ = ModuleUsage::None;
  std::shared_ptr<Room> room_;
  int passedAt_ = -1;  // stones played when the opponent passed
  int askedAt_ = -1;   // and when he was asked
  int names_ = 0;      // which lookup the names belong to
};
