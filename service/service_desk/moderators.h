#pragma once

#include "service/handlers.h"

// What the files of the moderator server (30043) share.

constexpr int kNoPrivilege = 112101, kNotAPlayer = 102206;

// A request that only moderators may make. The handler gets the moderator and gives the result.
template <class Request, class Response, class Handler>
void OnModerator(Service& service, int messageId, Handler handler) {
  service.On<Request, Response>(
      ConstCfg::GM_SVR, messageId,
      [&service, handler](const Call& call, const Request& request, Response& response) {
        const Player* caller = service.players().Find(call.uid);
        const int result =
            caller && caller->IsModerator() ? handler(*caller, request, response) : kNoPrivilege;
        if constexpr (requires { response.set_result(0); })
          response.set_result(result);
        else if constexpr (requires { response.set_err_code(0); })
          response.set_err_code(result);
        else
          response.set_error_code(result);
      });
}

// Into the log of what moderators did; `op` is a proto::gm::GmOpType.
void LogOperation(Service& service, int op, const Player& moderator, const Player& player,
                  const QString& what, const QString& reason = {});
