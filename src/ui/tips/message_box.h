#pragma once

#include <QString>

#include <functional>

#include "engine/literals.h"

// The retired message boxes. Older callers still ask for them; nothing shows and no callback runs. New
// notices go through UIManager::ShowCommonTipSmall and ShowFloatOnTip.
class BaseBox {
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

  static void Destroy() {}
};

class MessageBox : public BaseBox {
 public:
  static void ShowBox(const QString& content) {}
  static void ShowBox(const QString& title, const QString& content, const onBoxResultDele& boxCallback = {},
                      EnumBoxType BoxType = EnumBoxType::OK) {}
  static void ShowRing(int timeout = 0, const QString& timeoutPrompt = u"网络连接超时，请稍后再试。"_s,
                       const std::function<void()>& timeoutAction = {}) {}
  static void DestroyRing() {}
  static void CloseWait() {}
};
