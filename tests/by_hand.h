#pragma once

#include <QObject>
#include <QStringList>

// Does with a control of the window what an operation of its object stands for, by the way that a person has:
// "Press" presses it, "Select" opens a drop-down list and presses the row. False when no way is known for it;
// throws Trouble (hand.h) when the way is barred.
bool DoByHand(QObject* control, const QString& operation, const QStringList& texts);
