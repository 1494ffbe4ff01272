/*
 * Collects callers by address in one map: the first starts the fetch, later ones join it, and its
 * end answers them in the order they came.
 */
#include "http/legacy/download_manager.h"

#include <QPointer>

#include "http/core/callbacks.h"
#include "http/core/web_request.h"

bool DownloadManager::Download(const QString& url, DownloadCallbackDelegate callback, QObject* owner) {
  callback = TiedTo(owner, std::move(callback));
  if (const auto running = m_DownloadCallbackMap.find(url); running != m_DownloadCallbackMap.end()) {
    running->second.push_back(std::move(callback));
    return true;
  }
  // Checked after the search, so joining a running fetch works even when all places are taken.
  if (m_DownloadCallbackMap.size() >= kMaxDownloaders) return false;
  m_DownloadCallbackMap[url].push_back(std::move(callback));
  WebRequest::Get(url)->Send([guard = QPointer(this), url](const WebRequestPtr& request) {
    if (!guard) return;
    const bool failed = !request->Error().isEmpty();
    const DownloadInfo info{failed ? QByteArray() : request->Data(), request->Error(), url};
    // Taken out before the calls, so a waiter that asks for the address again starts a new fetch.
    const auto waiting = guard->m_DownloadCallbackMap.extract(url);
    for (const auto& waiter : waiting.mapped())
      if (waiter) waiter(info);
  });
  return true;
}
