/*
 * Gives tests a loopback HTTP server with scripted answers, and a way to wait for a result. Bytes
 * gather in a property of their socket until a whole request is there; it is then recorded, passed
 * to `answer`, and answered after the chosen delay. Until() drives Qt's events and the frame loop
 * on the calling thread, so client and server both get to run while a test waits in it.
 */
#pragma once

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>
#include <QTimer>

#include <functional>
#include <vector>

#include "engine/frame_loop.h"

// For tests: a web server on loopback that keeps every request as it came over the wire and answers as told.
class TestServer : public QTcpServer {
 public:
  struct Request {
    QByteArray method, target, head, body;
    // A header's value; null when it wasn't sent.
    QByteArray Header(const QByteArray& name) const {
      for (const QByteArray& line : head.split('\n'))
        if (line.left(name.size() + 1).compare(name + ':', Qt::CaseInsensitive) == 0)
          return line.mid(name.size() + 1).trimmed() + "";
      return {};
    }
  };
  struct Answer {
    int status = 200;
    QByteArray body = {};
    QByteArray headers = {};  // whole lines, each with "\r\n"
    qint64 breakAfter = -1;   // closes the connection after so many bytes of the body
    bool hang = false;        // does so without closing it
    int delayMs = 0;
    // Without a Content-Length, the closing of the connection marks the end of the body.
    bool noLength = false;
  };

  TestServer() {
    answer = [](const Request&) { return Answer(); };
    // No port is given, so the system picks a free one, which Url() reads back.
    listen(QHostAddress::LocalHost);
    connect(this, &QTcpServer::newConnection, this, [this] {
      while (QTcpSocket* socket = nextPendingConnection()) {
        connect(socket, &QTcpSocket::readyRead, this, [this, socket] { Read(socket); });
        connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
      }
    });
  }
  ~TestServer() override { disconnect(); }

  QString Url(const QString& path = "/") const {
    return "http://127.0.0.1:" + QString::number(serverPort()) + path;
  }

  std::function<Answer(const Request&)> answer;
  std::vector<Request> requests;
  int open = 0, mostOpen = 0;  // requests without their answer

 private:
  void Read(QTcpSocket* socket) {
    QByteArray data = socket->property("data").toByteArray() + socket->readAll();
    // A read may bring part of a request or several at once. The loop takes out the complete ones,
    // and the rest is stored for the next readyRead.
    for (;;) {
      const qsizetype end = data.indexOf("\r\n\r\n");
      if (end < 0) break;
      Request request;
      request.head = data.left(end + 2);
      // A missing header converts to 0, so a request without a body is complete at its blank line.
      const qsizetype length = request.Header("Content-Length").toLongLong();
      if (data.size() < end + 4 + length) break;
      request.body = data.mid(end + 4, length);
      data.remove(0, end + 4 + length);
      const auto words = request.head.left(request.head.indexOf('\r')).split(' ');
      request.method = words.value(0);
      request.target = words.value(1);
      requests.push_back(request);
      // Counted before the delay starts, so `open` includes requests whose answer is still being
      // held back.
      mostOpen = std::max(mostOpen, ++open);
      const Answer given = answer(request);
      // The client may hang up during the delay. The guard is null then, and Send() still lowers
      // `open`.
      QTimer::singleShot(given.delayMs, this,
                         [this, guard = QPointer(socket), given] { Send(guard, given); });
    }
    socket->setProperty("data", data);
  }
  void Send(QTcpSocket* socket, const Answer& given) {
    --open;
    if (!socket) return;
    QByteArray head = "HTTP/1.1 " + QByteArray::number(given.status) + " X\r\n" + given.headers;
    head += given.noLength ? "Connection: close\r\n"
                           : "Content-Length: " + QByteArray::number(given.body.size()) + "\r\n";
    // A body that is cut short still goes out under its full Content-Length: with 10 bytes and a
    // breakAfter of 4, the client waits for 6 more.
    socket->write(head + "\r\n" + (given.breakAfter < 0 ? given.body : given.body.left(given.breakAfter)));
    if ((given.breakAfter >= 0 && !given.hang) || given.noLength) socket->disconnectFromHost();
  }
};

// Runs events and the frame loop in real time until `reached` holds; false after `seconds`.
inline bool Until(const std::function<bool()>& reached, double seconds = 60) {
  QElapsedTimer timer;
  timer.start();
  for (int ticks = 0; !reached();) {
    if (timer.elapsed() > seconds * 1000) return false;
    QCoreApplication::processEvents();
    // processEvents() leaves deferred deletions pending when no event loop is running, so they are
    // delivered here.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    // Catches up with the time that has passed, so one slow round of events may be followed by
    // several ticks before `reached` is asked again.
    for (; ticks < timer.elapsed() * FrameLoop::kTicksPerSecond / 1000; ++ticks) FrameLoop::Inst().Tick();
    QThread::usleep(200);
  }
  return true;
}
