/*
 * Declares the family of message boxes. BaseBox holds the answer callback and the one reference to
 * the current box, and its four answer methods go through Answer, which removes the box before it
 * reports the button. NormalBox, TimerBox and TipBox build on one another and mainly carry data.
 * MessageBox derives from BaseBox directly and is the type that CreateBox returns.
 */
#pragma once

#include <QString>

#include <functional>
#include <memory>

#include "engine/literals.h"
#include "ui/tips/notification_manager.h"

// Declared ahead, since BaseBox names its own derived class in CreateBox and m_instance.
class MessageBox;

// The retired message boxes. Older callers still ask for them; nothing shows and no callback runs. New
// notices go through UIManager::ShowCommonTipSmall and ShowFloatOnTip.
class BaseBox : public NotificationBase {
 public:
  enum class EnumBoxType {
    OK,
    OKCancel,
    OKCancelTwo,
    OKCancelAndNoneClose,
    Tip,
    Ring,
    BoxRing,
    IKnow,
    TwoChoices
  };
  enum class EnumButtonClick { OK, Cancel, Close, AnotherChioce };
  using onBoxResultDele = std::function<bool(EnumButtonClick)>;

  enum class OnLabelChooseState { TextLabel, TextSprite };

  explicit BaseBox(onBoxResultDele boxCallback = {}) : m_boxCallback(std::move(boxCallback)) {}
  QString NotificationName() const override { return NotificationType::UIMessageBox; }
  void OnEscapeKeyBack() override {}

  // None unless NotificationManager has a box to give. With isTrue one that is open stays.
  static std::shared_ptr<MessageBox> CreateBox(onBoxResultDele boxCallback, bool isTrue = false);
  static void Destroy();
  void confirm() { Answer(EnumButtonClick::OK); }
  void cancel() { Answer(EnumButtonClick::Cancel); }
  void close() { Answer(EnumButtonClick::Close); }
  void AnotherChioce() { Answer(EnumButtonClick::AnotherChioce); }

  EnumBoxType BoxType = EnumBoxType::OK;

 protected:
  // One reference for all box types. It is weak, so that it doesn't keep a removed box alive; lock
  // it before use, as DestroyRing does.
  inline static std::weak_ptr<MessageBox> m_instance;
  onBoxResultDele m_boxCallback;

 private:
  // Ignores the bool that the callback returns.
  void Answer(EnumButtonClick button);
};

class NormalBox : public BaseBox {
 public:
  NormalBox(onBoxResultDele boxCallback, EnumBoxType type, QString title, QString content)
      : BaseBox(std::move(boxCallback)),
        m_boxType(type),
        m_strTile(std::move(title)),
        m_strContent(std::move(content)) {}

  // Separate from the inherited BoxType, which this constructor leaves at OK.
  EnumBoxType m_boxType;
  QString m_strTile, m_strContent;
};

class TimerBox : public NormalBox {
 public:
  using onTimerCallBack = std::function<bool()>;
  TimerBox(onBoxResultDele boxCallback, EnumBoxType type, QString title, QString content,
           onTimerCallBack changed, onTimerCallBack timedOut, int milliseconds)
      : NormalBox(std::move(boxCallback), type, std::move(title), std::move(content)),
        timer(milliseconds),
        m_ontimechang(std::move(changed)),
        m_ontimeout(std::move(timedOut)) {}

  // A time of 0 or less means that there is no timer. The class itself doesn't count the
  // milliseconds down.
  bool IsTimerBox() const { return timer > 0; }
  // Without a callback this does nothing, and the callback's result is dropped.
  void OnTimerChang() const {
    if (m_ontimechang) m_ontimechang();
  }
  void OnTimeOut() const {
    if (m_ontimeout) m_ontimeout();
  }

  int timer;
  onTimerCallBack m_ontimechang, m_ontimeout;
};

class TipBox : public TimerBox {
 public:
  // Can report only its timeout: the answer callback and the one for timer changes are passed on
  // empty.
  TipBox(QString title, QString content, onTimerCallBack timedOut, int milliseconds)
      : TimerBox({}, EnumBoxType::Tip, std::move(title), std::move(content), {}, std::move(timedOut),
                 milliseconds) {}
};

class MessageBox : public BaseBox {
 public:
  static void ShowBox(const QString& content) {}
  // The arguments are ignored, so a caller can't put work that must happen into boxCallback.
  static void ShowBox(const QString& title, const QString& content, const onBoxResultDele& boxCallback = {},
                      EnumBoxType type = EnumBoxType::OK) {}
  static void ShowRing(int timeout = 0, const QString& timeoutPrompt = u"网络连接超时，请稍后再试。"_s,
                       const std::function<void()>& timeoutAction = {}) {}
  static void DestroyRing();
  static void CloseWait();

  void OnReset() override;
};
