#pragma once

#include "analysis/messages/kairo.pb.h"
#include "service/handlers.h"

// The AI service answers under the id after the request's.

inline void AnswerAi(Service& service, const Call& call, const google::protobuf::MessageLite& response) {
  service.Reply(call, response, call.messageId + 1);
}

// handler(call, request) answers by itself, now or later.
template <class Request, class Handler>
void OnAiCall(Service& service, int messageId, Handler handler) {
  service.OnCall(ConstCfg::SVR_TYPE_KAIRO, messageId, [handler](const Call& call) {
    if (const auto request = NetMessage::DecodeProto<Request>(call.body)) handler(call, *request);
  });
}

// handler(call, request, response) fills a response that says success unless it is told otherwise.
template <class Request, class Response, class Handler>
void OnAi(Service& service, int messageId, Handler handler) {
  OnAiCall<Request>(service, messageId, [&service, handler](const Call& call, const Request& request) {
    Response response;
    response.set_errcode(0);
    handler(call, request, response);
    AnswerAi(service, call, response);
  });
}

// Calls add(item) for those of one page, counted from 0, and tells the response which one it is.
template <class Items, class Response, class Add>
void FillAiPage(const Items& items, int page, Response& response, Add add) {
  constexpr qint64 kPage = 20;
  const qint64 first = std::max(page, 0) * kPage;
  response.set_curpage(page);
  response.set_totalpage(static_cast<int>((std::ssize(items) + kPage - 1) / kPage));
  for (qint64 i = first; i < std::min<qint64>(first + kPage, std::ssize(items)); ++i) add(items[i]);
}
