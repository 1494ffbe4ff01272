#pragma once

#include <QByteArray>
#include <QPointer>
#include <QString>

#include <functional>
#include <memory>
#include <vector>

class QNetworkReply;

// Fields of a form, in the order in which they are sent.
using WebForm = std::vector<std::pair<QString, QString>>;

// One section of a multipart body; with a file name it is a file, else a plain field.
struct WebSection {
  QString name;
  QByteArray data;
  QString fileName, contentType;
};

class WebRequest;
using WebRequestPtr = std::shared_ptr<WebRequest>;

// One HTTP exchange: made, configured, sent once, and afterwards the record of its outcome. It keeps itself
// alive while it runs. Only http and https addresses are fetched, and no cookie is kept. Everything happens
// on the main thread, and the completion is never called from inside Send().
class WebRequest : public std::enable_shared_from_this<WebRequest> {
 public:
  using Done = std::function<void(const WebRequestPtr&)>;
  // Takes a block of the body as it arrives; false ends the exchange with an abort.
  using Sink = std::function<bool(const QByteArray&)>;
  // Sees the answer's status and headers before its body; false ends the exchange with an abort.
  using Head = std::function<bool(const WebRequest&)>;
  using Progress = std::function<void(qint64 sent, qint64 total)>;

  static WebRequestPtr Get(const QString& url);
  static WebRequestPtr Post(const QString& url, const QByteArray& body);
  static WebRequestPtr Put(const QString& url, const QByteArray& body);
  static WebRequestPtr PostForm(const QString& url, const WebForm& form);
  static WebRequestPtr PostMultipart(const QString& url, std::vector<WebSection> sections);
  ~WebRequest();

  void SetHeader(const QByteArray& name, const QByteArray& value);
  void SetTimeout(double seconds) { timeout_ = seconds; }  // for the whole exchange; 0: none
  void SetSink(Sink sink) { sink_ = std::move(sink); }     // instead of collecting the body in Data()
  // An exchange in which nothing is sent or received for so long ends as a network failure; 30 s unless set.
  void SetSilenceLimit(double seconds) { silence_ = seconds; }
  // So does one whose collected body grows beyond this; 32 MB unless set.
  void SetSizeLimit(qint64 bytes) { mostBytes_ = bytes; }
  void SetUploadProgress(Progress progress) { progress_ = std::move(progress); }
  void SetHead(Head head) { head_ = std::move(head); }
  void Send(Done done);
  void Send(QObject* owner, Done done);  // silent when the owner is gone
  void Abort();                          // ends a running exchange as a network failure

  bool IsDone() const { return done_; }
  // Set for a network failure and for an HTTP status of 400 and above; empty on success. May hold the
  // address.
  const QString& Error() const { return error_; }
  bool IsNetworkError() const { return networkError_; }  // no connection, broken off, time-out, abort
  int ResponseCode() const { return status_; }           // 0 before the answer has begun
  QByteArray ResponseHeader(const QByteArray& name) const;
  const QByteArray& Data() const { return data_; }
  QString Text() const { return QString::fromUtf8(data_); }
  QString Url() const { return url_; }  // after a redirect, where the answer came from

  // The address as it goes out: what a URL may not hold is escaped, everything else stays as built, but for
  // two things that mean the same to every server: escapes have capital digits, and an escaped letter is
  // written plain.
  static QByteArray WireUrl(const QString& url);
  // Form encoding of keys and values; a space becomes `space`.
  static QByteArray Escape(const QString& text, const QByteArray& space = "%20");
  static QByteArray FormBody(const WebForm& form);

 private:
  WebRequest(const QByteArray& verb, const QString& url, const QByteArray& body)
      : verb_(verb), url_(url), body_(body) {}
  static WebRequestPtr Make(const QByteArray& verb, const QString& url, const QByteArray& body = {});
  void WatchForSilence();
  void GiveUp();
  void TakeHead();
  void TakeBody();
  void Refuse();
  void Finish();

  QByteArray verb_;
  QString url_;
  QByteArray body_;
  std::vector<WebSection> sections_;
  std::vector<std::pair<QByteArray, QByteArray>> headers_, answerHeaders_;
  double timeout_ = 0, silence_ = 30;
  qint64 mostBytes_ = 32 << 20;
  Progress progress_;
  Sink sink_;
  Head head_;
  Done callback_;
  QPointer<QNetworkReply> reply_;
  QString error_;
  QByteArray data_;
  int status_ = 0;
  bool networkError_ = false, done_ = false, headTaken_ = false, refused_ = false;
};
