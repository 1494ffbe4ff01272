#pragma once

#include <QByteArray>
#include <QHash>
#include <QImage>
#include <QObject>
#include <QPointer>
#include <QString>

#include <functional>
#include <list>
#include <vector>

#include "engine/singleton.h"
#include "http/core/web_request.h"

// A finished download. The same record reaches everybody who asks for the address.
struct DownCache {
  QByteArray data;
  QString text;
  QImage tex;  // when the first request for the address asked for a picture
  QString url;
  QString hashKey;  // of the request that started the download
};

// Downloads an address once for any number of callers. Who asks while it runs is called when it ends; who
// asks later is called at once, with the kept result. A caller is known by its owner and counts once for an
// address. When the network fails nobody is called, and the next request starts anew.
class HttpTool : public QObject, public SingletonBase<HttpTool> {
 public:
  enum class Handler { Bytes, Texture };
  using CallBack = std::function<void(const DownCache&)>;
  using TextureCallBack = std::function<void(const QImage&, const QString& url, const QString& hashKey)>;

  void Download(const QString& url, const QString& hashKey, QObject* owner, CallBack callBack,
                Handler handle = Handler::Bytes);
  // A GIF comes as no picture.
  void DownloadTexture(const QString& url, const QString& hashKey, QObject* owner, TextureCallBack callBack);

  void RemoveHandle(
      const QString& url);  // forgets its callers; it isn't started any more, but a running one goes on
  void RemoveHandle(const QString& url, QObject* owner);
  void RemoveTexTask(const QString& url) { m_texCallBack.remove(url); }
  void RemoveTexTask(const QString& url, QObject* owner);

 private:
  template <class F>
  struct Caller {
    QPointer<QObject> owner;
    F callback;
  };
  template <class F>
  using Callers = std::vector<Caller<F>>;
  struct TaskInfo {
    Callers<CallBack> m_callBacks;
    Handler Handle = Handler::Bytes;
  };
  struct Waiting {
    QString url, hashKey;
  };

  template <class F>
  static void AddCallBack(Callers<F>* callers, QObject* owner, F callback);
  template <class F>
  static bool RemoveCallBack(Callers<F>* callers, QObject* owner);  // whether none is left
  bool IsUnderWay(const QString& url) const;
  void CastTask(const Waiting& task);
  void RealDownload(const Waiting& task);
  void HandleDownload(const Waiting& task, const WebRequest& request);
  void StartWaiting();
  void DeliverTexture(const DownCache& cache);

  static constexpr size_t kMaxRunning = 4;
  static constexpr int kTimeout = 5;
  QHash<QString, DownCache> m_cacheDownload;
  QHash<QString, TaskInfo> m_taskCallBack;
  std::list<Waiting> m_waitDownloadTask;
  std::vector<QString> m_curDownloadTask;
  QHash<QString, Callers<TextureCallBack>> m_texCallBack;
};
