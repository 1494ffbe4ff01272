#pragma once

#include <QObject>

#include <deque>
#include <functional>
#include <memory>

#include "engine/singleton.h"
#include "http/core/web_request.h"

enum class DownLoadType { NONE = 0, GET = 1, POST = 2, POSTMULTIPART = 3, PUT = 4 };

// What the player-profile lookup offers its callers on top of a queued request: error code and body text.
using WebRequestCallBack = std::function<void(qint64, const QString&)>;

// A web request for the queue below. Fill it in one line:
//   auto task = std::make_shared<VantaWebRequestTask>(url, DownLoadType::GET, onFinish);
// The finish callback sees every answer, also a 404, and looks at the request's error text and response code
// itself; of a network failure it hears only when the task has an error callback too, which is never called.
class VantaWebRequestTask {
 public:
  using Begin = std::function<void(const WebRequestPtr&)>;
  using Finish = std::function<void(const WebRequestPtr&)>;
  using Error = std::function<void(const WebRequestPtr&, VantaWebRequestTask*)>;

  VantaWebRequestTask(const QString& url, DownLoadType type, Finish finish, Begin begin = {},
                      Error error = {})
      : m_DownLoadBegin(std::move(begin)),
        m_DownLoadFinish(std::move(finish)),
        m_DownLoadError(std::move(error)),
        m_DownLoadType(type),
        m_Url(url) {}
  VantaWebRequestTask(const QString& url, DownLoadType type, const WebForm& form, Finish finish,
                      Begin begin = {}, Error error = {})
      : VantaWebRequestTask(url, type, std::move(finish), std::move(begin), std::move(error)) {
    m_WWWForm = form;
  }
  VantaWebRequestTask(const QString& url, DownLoadType type, const QString& body, Finish finish,
                      Begin begin = {}, Error error = {})
      : VantaWebRequestTask(url, type, std::move(finish), std::move(begin), std::move(error)) {
    m_BodyData = body;
  }
  VantaWebRequestTask(const QString& url, DownLoadType type, const std::vector<WebSection>& sections,
                      Finish finish, Begin begin = {}, Error error = {})
      : VantaWebRequestTask(url, type, std::move(finish), std::move(begin), std::move(error)) {
    m_FormSection = sections;
  }

  void Reset();                // forgets the three callbacks
  void TieTo(QObject* owner);  // they are silent once it is gone

  Begin m_DownLoadBegin;
  Finish m_DownLoadFinish;
  Error m_DownLoadError;
  DownLoadType m_DownLoadType;
  QString m_Url;
  WebForm m_WWWForm;
  QString m_BodyData;
  std::vector<WebSection> m_FormSection;

 private:
  friend class VantaWebRequestMgr;
  void DownLoad(std::function<void()> ended);
  WebRequestPtr MakeRequest() const;
  void OnCompleted(const WebRequestPtr& request);
};
using VantaWebRequestTaskPtr = std::shared_ptr<VantaWebRequestTask>;

// Runs web requests in the order in which they were added: at most one is started in a frame, and at most ten
// are in flight.
class VantaWebRequestMgr : public QObject, public SingletonBase<VantaWebRequestMgr> {
 public:
  void AddTask(VantaWebRequestTaskPtr task, QObject* owner = nullptr);  // its callbacks are tied to the owner
  void Reset();  // drops what waits; tasks in flight go on

  int CurrentCount() const { return m_CurrentCount; }

 private:
  void DownLoadQueue();

  std::deque<VantaWebRequestTaskPtr> m_TaskQue;
  const int m_MaxCount = 10;
  int m_CurrentCount = 0;
  bool m_AllFinish = true;
  int inFlight_ = 0;    // with the tasks that a Reset() left running
  int generation_ = 0;  // raised by Reset(), so that older tasks no longer touch m_CurrentCount
};
