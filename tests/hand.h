#pragma once

#include <QLineF>
#include <QObject>
#include <QString>

#include <vector>

class QQuickItem;
class UIRows;

// Why something can't be done now.
struct Trouble {
  QString text;
};

// A person's hand at the client's window: a mouse in the desktop layout, a finger on phones. It presses
// places, so it can't reach what is hidden, inert, cut off or covered; what only needs scrolling it scrolls
// to. Whatever doesn't work throws Trouble.
namespace hand {

// What draws a control object, or a row of a list: an item in sight of the template.
QQuickItem* Drawing(const QObject* part);
QString WhyHidden(const QObject* part);  // when there is none
QQuickItem* DrawnRow(const UIRows* rows, int index);
QQuickItem* DrawnList(const UIRows* rows);  // null when it isn't in sight

// Inside of an item: what is pressed, by the name that is shown or read out; null when there is none. And
// what somebody presses who means all of it.
QQuickItem* Named(QQuickItem* item, const QString& pattern);
QQuickItem* MainPlace(QQuickItem* item);

void Press(QQuickItem* item, Qt::MouseButton button = Qt::LeftButton, int milliseconds = 30);
void PressAt(QQuickItem* item, const QPointF& place);
void Drag(QQuickItem* item, const QPointF& from, const QPointF& to);
void Wheel(QQuickItem* item, int notches);  // over its middle; down where positive
void PressKey(int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier);
// Without a look at what is there: a press of the mouse, in either layout, or fingers that come down one
// after the other; then they slip along their ways and let go.
void SlipMouse(const QLineF& way);
void SlipFingers(const std::vector<QLineF>& ways);
void Write(const QString& text);  // through the input method, to what has the keyboard

void Pause(int milliseconds);  // the client goes on meanwhile

}  // namespace hand
