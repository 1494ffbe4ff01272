#pragma once

#include <QStringList>

#include <functional>

#include "ui/kit/controls.h"

// The face picker; hidden until it is opened.
class ChatFaceView : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIRows, pool)  // sprite, name

 public:
  explicit ChatFaceView(QObject* parent = nullptr);
  void InitFace(std::function<void(int index)> action);
  static int CountEmojis(const QString& text) { return static_cast<int>(text.count(u"<sprite=")); }

 private:
  std::function<void(int)> action_;
};

// The list of quick words; hidden until it is opened.
class ChatQuickView : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIRows, pool)     // text
  UI_PART(UIText, showTxt)  // all of the entry under a moderator's pointer: his are long

 public:
  explicit ChatQuickView(QObject* parent = nullptr);
  void InitQuickWord(const QStringList& multiWordList,
                     std::function<void(int index)> action);  // keys or texts
  void Show(bool isActive, const QString& content);
  Q_INVOKABLE void Hover(int index, bool isOver);

 private:
  QStringList wordList;
  std::function<void(int)> action_;
};

// The button of the quick words with its list: the eleven phrases of a game, or a moderator's own.
class BtnQuickWord : public QObject {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnQuickWord)
  UI_PART(ChatQuickView, quickView)

 public:
  explicit BtnQuickWord(QObject* parent = nullptr);
  void Init(std::function<void(const QString& word)> sendAction);
  void QuickWord() { quickView->SetVisible(!quickView->Visible()); }
  void Hide() { quickView->Hide(); }
};
