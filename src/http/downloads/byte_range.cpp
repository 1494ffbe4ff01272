/*
 * Builds requests for a stretch of a file's bytes and judges by status and headers whether an
 * answer is that stretch. Both ends of a range are inclusive.
 */
#include "http/downloads/byte_range.h"

#include <QRegularExpression>

WebRequestPtr RangeRequest(const QString& url, qint64 from, qint64 to) {
  const WebRequestPtr request = WebRequest::Get(url);
  request->SetHeader("Range",
                     "bytes=" + QByteArray::number(from) + '-' + (to < 0 ? "" : QByteArray::number(to)));
  request->SetHeader("Accept-Encoding", "identity");  // offsets count the file's own bytes
  return request;
}

bool IsRangeAnswer(const WebRequest& answer, qint64 from, qint64 to) {
  static const QRegularExpression form("^bytes (\\d+)-(\\d+)/");
  const auto match = form.match(QString::fromLatin1(answer.ResponseHeader("Content-Range")));
  // The answer may end earlier than asked but must begin exactly at from: for 100-199, 100-150
  // passes and 101-199 doesn't.
  return answer.ResponseCode() == 206 && match.hasMatch() && match.captured(1).toLongLong() == from &&
         (to < 0 || match.captured(2).toLongLong() <= to);
}

qint64 ContentLength(const WebRequest& answer) {
  bool known = false;
  const qint64 length = answer.ResponseHeader("Content-Length").toLongLong(&known);
  return known ? length : -1;
}
