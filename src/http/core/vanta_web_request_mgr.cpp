/*
 * Works through queued web requests at a limited pace. AddTask() starts a pass that schedules its
 * successor on the frame loop until the queue is found empty, and a pass with a free slot hands
 * the front task to DownLoad(). The slot comes back through `ended`, after the task's own finish
 * callback. m_AllFinish says that no pass is scheduled, not that the answers are in.
 */
#include "http/core/vanta_web_request_mgr.h"

#include "engine/frame_loop.h"
#include "foundation/log.h"
#include "http/core/callbacks.h"

namespace {
constexpr double kTimeout = 5;
// What a task of no known type asks for instead of its own address: nothing answers there.
const char kNowhere[] = "http://127.0.0.1:9/";
}  // namespace

void VantaWebRequestTask::Reset() {
  m_DownLoadBegin = nullptr;
  m_DownLoadFinish = nullptr;
  m_DownLoadError = nullptr;
  Log::Info("DownLoad webRequest Reset url : " + m_Url);
}

void VantaWebRequestTask::TieTo(QObject* owner) {
  // m_DownLoadError needs no tie, as OnCompleted() looks only at whether it is set.
  m_DownLoadBegin = TiedTo(owner, std::move(m_DownLoadBegin));
  m_DownLoadFinish = TiedTo(owner, std::move(m_DownLoadFinish));
}

WebRequestPtr VantaWebRequestTask::MakeRequest() const {
  switch (m_DownLoadType) {
    case DownLoadType::GET:
      return WebRequest::Get(m_Url);
    case DownLoadType::POST:
      return WebRequest::PostForm(m_Url, m_WWWForm);
    case DownLoadType::POSTMULTIPART:
      return WebRequest::PostMultipart(m_Url, m_FormSection);
    case DownLoadType::PUT:
      return WebRequest::Put(m_Url, m_BodyData.toUtf8());
    case DownLoadType::NONE:
      break;
  }
  return WebRequest::Get(kNowhere);
}

void VantaWebRequestTask::DownLoad(std::function<void()> ended) {
  const WebRequestPtr request = MakeRequest();
  // Runs before the time-out is set and the request is sent, so it can still add headers, but a
  // time-out it sets is replaced unless the task is a multipart upload.
  if (m_DownLoadBegin) m_DownLoadBegin(request);
  if (m_DownLoadType != DownLoadType::POSTMULTIPART)
    request->SetTimeout(kTimeout);  // an upload may take its time
  // The bare `this` holds because `ended`, as made by DownLoadQueue(), owns a pointer to the task.
  request->Send([this, ended = std::move(ended)](const WebRequestPtr& done) {
    OnCompleted(done);
    ended();  // whatever happened, or the queue would run out of slots
  });
}

void VantaWebRequestTask::OnCompleted(const WebRequestPtr& request) {
  const Finish finish = m_DownLoadFinish;  // may be reset while it runs
  if (!request->IsNetworkError()) {
    if (finish) finish(request);
    return;
  }
  Log::Error("m_DownLoadError: " + request->Error() +
             " webRequest.responseCode: " + QString::number(request->ResponseCode()));
  if (m_DownLoadError && finish) finish(request);
  Log::Error("DownLoad webRequest Error : " + request->Error());
  Log::Error("DownLoad webRequest Error url : " + m_Url);
}

void VantaWebRequestMgr::AddTask(VantaWebRequestTaskPtr task, QObject* owner) {
  if (!task) return;
  task->TieTo(owner);
  m_TaskQue.push_back(std::move(task));
  if (!m_AllFinish) return;
  // Cleared before the first pass, since a begin callback may add a task and would otherwise start
  // a second chain of passes.
  m_AllFinish = false;
  DownLoadQueue();
}

void VantaWebRequestMgr::Reset() {
  FrameLoop::Inst().Cancel(this, "queue");
  m_TaskQue.clear();
  // inFlight_ keeps its value: with ten tasks still running, CurrentCount() is 0, yet new tasks
  // wait for a slot.
  m_CurrentCount = 0;
  m_AllFinish = true;
  ++generation_;
}

void VantaWebRequestMgr::DownLoadQueue() {
  if (m_TaskQue.empty()) {
    m_AllFinish = true;
    return;
  }
  // Scheduled before the limit is checked, so a full queue looks again on a later pass instead of
  // stalling.
  FrameLoop::Inst().After(
      this, 0, [this] { DownLoadQueue(); }, "queue");
  if (inFlight_ >= m_MaxCount) return;
  ++m_CurrentCount;
  ++inFlight_;
  const VantaWebRequestTaskPtr task = m_TaskQue.front();
  m_TaskQue.pop_front();
  task->DownLoad([guard = QPointer<VantaWebRequestMgr>(this), generation = generation_, task] {
    if (!guard) return;
    --guard->inFlight_;
    // A task started before a Reset() frees its slot above but leaves the new count alone, which
    // would otherwise fall below zero.
    if (guard->generation_ == generation) --guard->m_CurrentCount;
  });
}
