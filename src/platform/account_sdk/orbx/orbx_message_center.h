#pragma once

#include <deque>
#include <mutex>

#include "engine/singleton_mono.h"
#include "platform/account_sdk/orbx/orbx_account_records.h"

namespace Nimbo::ORBX {

// Takes every result of the account SDK, on whatever thread it comes, and hands them to their features: one a
// frame, in order, on the main thread. Only what the library waits for is answered at once, where it asks.
class ORBXMessageCenter : public SingletonMono<ORBXMessageCenter> {
 public:
  void Init();
  void BeforeDrop();

  static QString OnORBXRet(int methodId, const QString& ret);  // the library's callback; lets nothing escape

  // The library's second way: a text with the method id, "@&@" and the JSON; the second one in Base64.
  void OnWakeLogin(const QString& result);
  void OnORBXMessage(const QString& result);

  // The last wake-up, readable as soon as it was reported.
  std::optional<ORBXLoginRet> GetWakeUpLoginRet() const;
  void ClearWakeUpLoginRet();

 protected:
  void Update() override;

 private:
  struct RetArgsWrapper {
    int MethodId;
    QString RetJson;
  };
  static void ParaseDelegate(const RetArgsWrapper& result);
  static QString SynchronousDelegate(const RetArgsWrapper& result);
  static void Split(const QString& text);

  inline static std::mutex lock_;  // for both
  inline static std::deque<RetArgsWrapper> resultQueue_;
  inline static QString wakeUpLoginRet_;
};

}  // namespace Nimbo::ORBX
