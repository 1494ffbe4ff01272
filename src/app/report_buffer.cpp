/*
 * Posts the waiting records as one JSON body and drops them when the service answers with result
 * 0. After any other reply they stay until the next call of Post.
 */
#include "app/report_buffer.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"

void ReportBuffer::Post() {
  if (underWay_ || Count() < least_) return;
  underWay_ = true;
  const Json body = Json::MakeMap({{"records", records_.Clone()}});
  HttpRequest::Inst().Request(HttpRequest::PostJson, url_(), body, this,
                              [this, sent = Count()](const QString& reply) { OnReply(reply, sent); });
}

void ReportBuffer::OnReply(const QString& reply, int sent) {
  // Cleared before the early returns, or one bad reply would block all later posts.
  underWay_ = false;
  const Json answer = CGIMaker::ReadObject(reply);
  if (!answer.IsMap()) return;                  // a page of somewhere on the way, or nothing
  const int result = answer["result"].ToInt();  // a service that has nothing to say took them
  Log::Info(u"%1 Result %2 count: %3"_s.arg(QLatin1String(name_)).arg(result).arg(Count()));
  if (result != 0) return;
  Json::List& records = *records_.MutableItems();
  // Only the front part was sent: with 5 posted and 2 added meanwhile, those 2 remain.
  records.erase(records.begin(), records.begin() + sent);
}
