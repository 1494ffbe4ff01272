#pragma once

#include <QPointF>

#include <optional>

#include "chat/lost_lines.h"
#include "chat/room/chat_info.h"
#include "chat/view/input/chat_pickers.h"
#include "game/messages/game.pb.h"
#include "ui/elements/quick_menu.h"
#include "ui/kit/widgets/ui_face_input.h"
#include "ui/ui_controller_base.h"

// The rows of a chat, newest last; ChatList draws them. A row is pressed with "name" (its sender), "menu"
// (the right button), "hold" (a long press), "link" or "trend".
class ChatRows : public UIRows {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(bool, scrolledUp, ScrolledUp, false)  // the reader has left the end
  UI_VALUE(QPointF, pointer, Pointer, {})        // where a row was pressed last, for a menu

 public:
  using UIRows::UIRows;
  Q_INVOKABLE void ToLatest() {
    SetScrolledUp(false);
    ScrollToEnd();
  }
  void ToEarliest() {  // what was said before comes in above it
    ScrollTo(0, true);
    SetScrolledUp(LastSeen() < Count() - 1);
  }
};

// What every chat has: its rows, a field that shows faces, the face picker, the quick words, and a menu. A
// chat derives from it and says what sending means; its template holds a ChatList, a ChatInputBar and a
// QuickMenuPanel.
class ChatPanel : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(ChatRows, mLoopListView)
  UI_PART(UIFaceInput, inputField)
  UI_PART(UIButton, btnFace)
  UI_PART(UIButton, btnSend)
  UI_PART(ChatFaceView, faceView)
  UI_PART(BtnQuickWord, btnQuickWord)  // hidden until OfferQuickWords
  UI_PART(QuickMenu, QMenu)

 public:
  static constexpr int kPlayersLimit = 60;  // characters; moderators have none
  static constexpr int kMostFaces = 3;

  explicit ChatPanel(QObject* parent);
  virtual void OnBtnSendClick() = 0;  // the button, or the enter key in a field that isn't empty
  void OnBtnFaceClick();
  void OfferKeyboard();  // not on phones, where a keyboard would cover the chat
  void ResetToInit();    // closes both pickers
  void HandOnText();     // what is being written, to the page that follows

  bool onShowTip = false;  // the tip of Refuse() has not been confirmed

 protected:
  void Create() override;
  virtual void OnFacePicked(int index) { inputField->InsertFace(index); }
  void OfferQuickWords(bool offer, std::function<void(const QString& word)> send);
  bool IsOffline();  // then nothing is sent, and the text stays where it is

  // Lines that were sent and never answered come back into the field, one at a time, while nothing else
  // stands there. What has left it again was sent once more, or isn't wanted.
  virtual QString Place() const { return {}; }  // as LostLines knows it; empty: it keeps none
  void OfferLost();
  void OnNewPlace(bool keepsTyped);  // the field is another chat's now; what was typed comes along or waits
  std::optional<LostLines::Line> TakeLost(const QString& content);  // that is sent once more
  void Refuse(const QString& why);
  bool IsRefusing();

  QString lastSaid;  // as it was typed; empty once it was lost, so that it can be said again

  static bool IsModerator();
  static QString TrimEnd(QString text);
  void OpenProfile(qint64 uid);
  // At the pointer; only moderators get one. `reason` is the text that it is about.
  void ShowModeratorMenu(qint64 uid, const QString& reason = {},
                         const std::optional<proto::game::RoomKey>& room = std::nullopt);

 private:
  void OnFieldChanged();
  void KeepTyped(const QString& place);

  QString offered_;                         // the lost line that stands in the field
  std::optional<LostLines::Line> touched_;  // the one that stands there changed, and may be changed back
  QString place_;                           // whose the field was until OnNewPlace
};
