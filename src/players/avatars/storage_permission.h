#pragma once

#include <QObject>

#include <functional>

// Runs `action` once the phone lets the client use its pictures, asking for that if need be; otherwise tells
// the `refusal`.
void WithStorage(QObject* owner, const QString& refusal, std::function<void()> action);
