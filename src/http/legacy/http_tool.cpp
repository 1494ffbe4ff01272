/*
 * Runs at most four downloads at a time, queues the rest and answers repeated requests from
 * memory. A request goes from Download through CastTask to RealDownload; HandleDownload then keeps
 * the answer and calls the callers, and StartWaiting moves a queued address up. Picture callers
 * have a list of their own: the tool asks for the bytes under its own name, and DeliverTexture
 * passes the result on to them.
 */
#include "http/legacy/http_tool.h"

#include "foundation/log.h"
#include "http/legacy/http_mgr.h"
#include "http/pictures/image_loader.h"

template <class F>
void HttpTool::AddCallBack(Callers<F>* callers, QObject* owner, F callback) {
  const auto same = [owner](const auto& caller) { return caller.owner == owner; };
  if (std::ranges::none_of(*callers, same)) callers->push_back({owner, std::move(callback)});
}

template <class F>
bool HttpTool::RemoveCallBack(Callers<F>* callers, QObject* owner) {
  std::erase_if(*callers, [owner](const auto& caller) { return caller.owner == owner; });
  return callers->empty();
}

bool HttpTool::IsUnderWay(const QString& url) const {
  return std::ranges::find(m_curDownloadTask, url) != m_curDownloadTask.end() ||
         std::ranges::find(m_waitDownloadTask, url, &Waiting::url) != m_waitDownloadTask.end();
}

void HttpTool::Download(const QString& url, const QString& hashKey, QObject* owner, CallBack callBack,
                        Handler handle) {
  if (!callBack || !owner) return;
  // The callback gets a copy of the record, which stays whole even if the call leads to an
  // insertion that moves the table's entries.
  if (const auto known = m_cacheDownload.constFind(url); known != m_cacheDownload.constEnd())
    return callBack(DownCache(*known));
  // This has to be asked before operator[] adds the entry, or the first request's handler would
  // never be set.
  const bool isNew = !m_taskCallBack.contains(url);
  TaskInfo& task = m_taskCallBack[url];
  if (isNew) task.Handle = handle;
  AddCallBack(&task.m_callBacks, owner, std::move(callBack));
  // After RemoveHandle an address can still be running without callers; a new request then joins
  // that download.
  if (!IsUnderWay(url)) CastTask({url, hashKey});
}

void HttpTool::DownloadTexture(const QString& url, const QString& hashKey, QObject* owner,
                               TextureCallBack callBack) {
  if (!callBack || !owner) return;
  // The caller goes on the list first, because Download may deliver a kept result before it
  // returns.
  AddCallBack(&m_texCallBack[url], owner, std::move(callBack));
  Download(
      url, hashKey, this, [this](const DownCache& cache) { DeliverTexture(cache); }, Handler::Texture);
}

void HttpTool::DeliverTexture(const DownCache& cache) {
  const QImage picture = cache.data.startsWith("GIF") ? QImage() : cache.tex;
  for (const auto& caller : m_texCallBack.take(cache.url))
    if (caller.owner) caller.callback(picture, cache.url, cache.hashKey);
}

void HttpTool::CastTask(const Waiting& task) {
  if (m_curDownloadTask.size() >= kMaxRunning) {
    m_waitDownloadTask.push_back(task);
  } else {
    m_curDownloadTask.push_back(task.url);
    // Capturing by reference works because Create runs the routine before it returns.
    HttpMgr::Inst().Create([&] { RealDownload(task); });
  }
}

void HttpTool::RealDownload(const Waiting& task) {
  const WebRequestPtr request = WebRequest::Get(task.url);
  request->SetTimeout(kTimeout);
  request->Send([guard = QPointer(this), task](const WebRequestPtr& done) {
    if (!guard) return;
    std::erase(guard->m_curDownloadTask, task.url);  // a caller may ask for it again at once
    if (done->IsNetworkError()) {
      guard->m_taskCallBack.remove(task.url);
      Log::Error(task.url + " is error or downloadHandler is null");
    } else {
      guard->HandleDownload(task, *done);
    }
    if (guard) guard->StartWaiting();
  });
}

void HttpTool::HandleDownload(const Waiting& task, const WebRequest& request) {
  // Taking the callers out first lets a callback ask for or remove this address without disturbing
  // the loop below.
  const TaskInfo info = m_taskCallBack.take(task.url);
  DownCache cache{request.Data(), request.Text(), {}, task.url, task.hashKey};
  if (info.Handle == Handler::Texture) cache.tex = ImageLoader::DecodePicture(cache.data);
  // An error page is delivered like any answer, but the next request asks the server again.
  if (request.ResponseCode() < 400 && !m_cacheDownload.contains(task.url)) m_cacheDownload[task.url] = cache;
  for (const auto& caller : info.m_callBacks)
    if (caller.owner) caller.callback(cache);
  Log::Info("download end : " + task.url);
}

void HttpTool::StartWaiting() {
  // A callback may have filled the free place already; without this test CastTask would send the
  // first in line to the back.
  if (m_waitDownloadTask.empty() || m_curDownloadTask.size() >= kMaxRunning) return;
  const Waiting next = m_waitDownloadTask.front();
  m_waitDownloadTask.pop_front();
  CastTask(next);
}

void HttpTool::RemoveHandle(const QString& url) {
  m_taskCallBack.remove(url);
  m_waitDownloadTask.remove_if([&url](const Waiting& task) { return task.url == url; });
}

// The queue is left alone here, so a waiting download still runs after its last caller has gone.
void HttpTool::RemoveHandle(const QString& url, QObject* owner) {
  const auto task = m_taskCallBack.find(url);
  if (task != m_taskCallBack.end() && RemoveCallBack(&task->m_callBacks, owner)) m_taskCallBack.erase(task);
}

void HttpTool::RemoveTexTask(const QString& url, QObject* owner) {
  const auto task = m_texCallBack.find(url);
  if (task != m_texCallBack.end() && RemoveCallBack(&*task, owner)) m_texCallBack.erase(task);
}
