#pragma once

#include <QObject>

#include <functional>

// Links the platform account to one of the older account system, which then takes its place; and the page on
// which an account is given up. All of it carries credentials, and goes only to an address that is safe.
struct AccountLinking {
  enum BindQUVOpType { BIND_QUV_OP_TYPE_BIND, BIND_QUV_OP_TYPE_UNBIND };
  static constexpr int kNoAnswer = -1;

  // A failure is logged and calls nobody.
  static void FetchInfo(QObject* owner, std::function<void(bool isLinked)> done);
  // The service's code, 0 when it is done.
  static void Operate(BindQUVOpType operation, const QString& nickName, const QString& password,
                      QObject* owner, std::function<void(int code)> done);

  static QString CancellationPage();  // never log it
  static void SignOutForGood();       // the next account is asked for its consent anew
};
