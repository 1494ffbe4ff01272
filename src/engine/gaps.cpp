/*
 * Logs what the client lacks as warnings of one category, and keeps a table of requests still
 * open. Await() enters a request under its exchange object and that object's destruction removes
 * it, so Awaited() gives those whose object still lives.
 */
#include "engine/gaps.h"

#include <QHash>
#include <QLoggingCategory>
#include <QObject>

namespace gaps {
namespace {

// Warnings lie below this threshold, so they stay silent until a logging rule enables them.
Q_LOGGING_CATEGORY(lcGaps, "gaps", QtCriticalMsg)

void Tell(const char* kind, const QString& what) {
  qCWarning(lcGaps, "%s: %s", kind, qUtf8Printable(what));
}

QHash<const QObject*, QString>& OpenRequests() {
  static auto& open = *new QHash<const QObject*, QString>;  // exchanges may die with the application
  return open;
}

}  // namespace

void NoHandler(const QString& reply) {
  Tell("a reply without a handler", reply);
}
void NoAnswer(const QString& request) {
  Tell("a request without an answer", request);
}
void NoText(const QString& key) {
  Tell("a missing text", key);
}
void NoPicture(const QString& name) {
  Tell("a missing picture", name);
}
void WrongListener(const QString& event) {
  Tell("an event that its listeners can't hear", event);
}

void Await(QObject* exchange, const QString& request) {
  OpenRequests().insert(exchange, request);
  // The pointer serves only as a key here; the object is already being destroyed.
  QObject::connect(exchange, &QObject::destroyed, [exchange] { OpenRequests().remove(exchange); });
}

QStringList Awaited() {
  return OpenRequests().values();
}

}  // namespace gaps
