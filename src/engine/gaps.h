#pragma once

#include <QStringList>

class QObject;

// What the client goes on without, though nothing of it should ever be missing. A player can do nothing about
// it, so it is told only on request: QT_LOGGING_RULES=gaps.warning=true. The tour fails on each.
namespace gaps {

void NoHandler(const QString& reply);
void NoAnswer(const QString& request);
void NoText(const QString& key);
void NoPicture(const QString& name);
void WrongListener(const QString& event);  // somebody waits for it where, or as what, it never comes

// A request is open until the object dies.
void Await(QObject* exchange, const QString& request);
QStringList Awaited();

}  // namespace gaps
