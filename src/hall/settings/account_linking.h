#pragma once

#include <QObject>

#include <functional>
#include <optional>

// Links the platform account to one of the older account system, which then takes its place; and the page on
// which an account is given up. All of it carries credentials, and goes only to an address that is safe.
struct AccountLinking {
  enum BindQUVOpType { BIND_QUV_OP_TYPE_BIND, BIND_QUV_OP_TYPE_UNBIND };
  // Results beside the service's own.
  static constexpr int kNoAnswer = -1, kNotDone = -2;

  static void FetchInfo(QObject* owner, std::function<void(std::optional<bool> isLinked)> done);
  // The service's code, 0 when it is done. Without an answer it may have been done all the same: then the
  // state of the link tells, and kNoAnswer means that even this isn't known.
  static void Operate(BindQUVOpType operation, const QString& nickName, const QString& password,
                      QObject* owner, std::function<void(int code)> done);

  static QString CancellationPage();  // never log it
  static void SignOutForGood();       // the next account is asked for its consent anew
};
