/*
 * Keeps one handler per path and passes it the request together with a Reply callback, so an
 * answer is given by calling back instead of by returning a value.
 */
#pragma once

#include <QTcpServer>

#include <map>

#include "service/handlers.h"

// A small HTTP/1.1 server on loopback with a table of paths.
class WebServer : public QObject {
 public:
  using Reply = std::function<void(const WebReply&)>;
  using Handler = std::function<void(const WebRequest&, Reply)>;

  bool Listen(int port);
  // Qt reports 0 here until the server listens.
  int Port() const { return server_.serverPort(); }
  // A second handler for the same path replaces the first.
  void SetHandler(const QString& path, Handler handler) { handlers_[path] = std::move(handler); }
  void AnswerLate(int ms) { lateMs_ = ms; }  // but for the controls

 private:
  struct Connection;
  void Accept();
  void Read(const std::shared_ptr<Connection>& connection);
  void Serve(const std::shared_ptr<Connection>& connection, const WebRequest& request, bool keepAlive);
  const Handler* Find(const QString& path) const;

  QTcpServer server_;
  int lateMs_ = 0;
  std::map<QString, Handler> handlers_;
};
