/*
 * Works out from the tree of items where a press, drag or turn of the wheel can land, and sends
 * the events a window system would send. For a press, the areas around the item are scrolled, a
 * hit test picks a place where nothing else takes it, and the one shared Pointer sends the events.
 * Pointer keeps its place and held button between calls, so a move has to come before a press.
 * Pause runs the client's events between steps, so items can vanish meanwhile, which QPointers
 * notice.
 */
#include "tests/hand.h"

#include <QtGui/qtestsupport_gui.h>
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QInputMethodEvent>
#include <QPointingDevice>
#include <QQuickWindow>
#include <QRegularExpression>
#include <QThread>

#include <algorithm>
#include <cmath>
#include <ranges>

#include "engine/literals.h"
#include "platform/profile.h"
#include "ui/kit/ui_rows.h"
#include "ui/shell/press_guard.h"
#include "ui/ui_root.h"

// What Qt's own test library uses: as if the window system had told it, double clicks included.
QT_BEGIN_NAMESPACE
Q_GUI_EXPORT void qt_handleMouseEvent(QWindow* window, const QPointF& local, const QPointF& global,
                                      Qt::MouseButtons state, Qt::MouseButton button, QEvent::Type type,
                                      Qt::KeyboardModifiers modifiers, int timestamp);
Q_GUI_EXPORT void qt_handleKeyEvent(QWindow* window, QEvent::Type type, int key,
                                    Qt::KeyboardModifiers modifiers, const QString& text, bool repeated,
                                    ushort count);
Q_GUI_EXPORT bool qt_sendShortcutOverrideEvent(QObject* receiver, ulong timestamp, int key,
                                               Qt::KeyboardModifiers modifiers, const QString& text,
                                               bool repeated, ushort count);
QT_END_NAMESPACE

namespace {

constexpr int kStep = 15;         // milliseconds between two events of a hand
constexpr int kStandStill = 120;  // before letting go, so that nothing is thrown

QQuickItem* Everything() {
  return UiRoot::Window()->contentItem();
}

using hand::Pause;

// --- What the window shows ---

bool Is(const QObject* object, const char* property) {
  // A property that the object doesn't have counts as true, so asking a plain item whether it is
  // "enabled" or "interactive" doesn't rule it out.
  const QVariant value = object->property(property);
  return !value.isValid() || value.toBool();
}

// The buttons, rows, toggles and tabs.
bool IsPressable(const QQuickItem* item) {
  // The lookup covers inherited methods too, so a template built on a button counts without naming
  // its type here.
  return item->metaObject()->indexOfMethod("click()") >= 0;
}

// An item under a faded parent still reports its own opacity of 1, so the ancestors have to be
// asked as well.
bool IsTransparent(const QQuickItem* item) {
  for (; item; item = item->parentItem())
    if (item->opacity() < 0.05) return true;
  return false;
}

// A list keeps the items of rows that have gone, to use them again. They are neither drawn nor pressed.
bool IsKept(QQuickItem* item) {
  const QVariant index = item->property("index");
  // A row lies in the list's content item, and that in the list, hence two parents up. Whatever
  // has no index or lies elsewhere is not a kept row.
  QQuickItem* list = item->parentItem() && index.isValid() ? item->parentItem()->parentItem() : nullptr;
  if (!list || !list->inherits("QQuickItemView")) return false;
  QQuickItem* shown = nullptr;
  QMetaObject::invokeMethod(list, "itemAtIndex", Q_RETURN_ARG(QQuickItem*, shown), Q_ARG(int, index.toInt()));
  // The list names the item that now stands for this index. A leftover gets null or another item,
  // and is passed over.
  return shown != item;
}

// Back to front. The sort must be stable: among siblings of equal z the later one is painted on
// top. A, B and C with z 0, 1 and 0 come out as A, C, B, and callers walk that backwards.
std::vector<QQuickItem*> InPaintOrder(const QQuickItem* parent) {
  const auto children = parent->childItems();
  std::vector<QQuickItem*> items(children.begin(), children.end());
  std::ranges::stable_sort(items, {}, &QQuickItem::z);
  return items;
}

// The one on top of those that fit.
QQuickItem* Search(QQuickItem* item, const std::function<bool(const QQuickItem*)>& fits) {
  // Visibility is inherited, so a hidden item ends its whole branch. Below, children are asked
  // before their parent, so the innermost item that fits wins.
  if (!item->isVisible() || IsKept(item)) return nullptr;
  for (QQuickItem* child : InPaintOrder(item) | std::views::reverse)
    if (QQuickItem* found = Search(child, fits)) return found;
  return fits(item) ? item : nullptr;
}

// Whether a press at its place ends here. An item with handlers accepts every button, and leaves them to
// these.
bool TakesPresses(const QQuickItem* item) {
  // A flickable that is switched off lets the press through to what lies beneath it.
  if (item->inherits("QQuickFlickable")) return Is(item, "interactive");
  // An overlay or a text is judged from the start like an item with handlers: it takes a press by
  // an enabled tap handler of its own, or not at all.
  bool hasHandlers = item->inherits("QQuickOverlay") || item->inherits("QQuickText"), isTapped = false;
  for (const QObject* child : item->children()) {
    hasHandlers |= child->inherits("QQuickPointerHandler");
    isTapped |= child->inherits("QQuickTapHandler") && Is(child, "enabled");
  }
  // Mouse areas and controls deal with presses themselves, so a handler attached to them, say for
  // hovering, doesn't decide. On a plain item with nothing but a hover handler the press goes on
  // to what is below.
  if (hasHandlers && !item->inherits("QQuickMouseArea") && !item->inherits("QQuickControl")) return isTapped;
  return item->acceptedMouseButtons() & Qt::LeftButton && Is(item, "enabled");
}

// Finds who would get a press, going from the top down. Null means that nobody in this branch
// takes it, and the caller goes on with the next sibling below. A child may stick out of its
// parent, so being outside ends the search only where the parent clips.
QQuickItem* TakerAt(QQuickItem* item, const QPointF& place) {
  if (!item->isVisible() || !item->isEnabled() || IsKept(item)) return nullptr;
  const bool isInside = item->contains(item->mapFromScene(place));
  if (item->clip() && !isInside) return nullptr;
  bool isAsked = false;
  // Asks the item once at most; isAsked remembers that its turn has passed, even if it declined.
  const auto itself = [&]() -> QQuickItem* {
    isAsked = true;
    return isInside && TakesPresses(item) ? item : nullptr;
  };
  for (QQuickItem* child : InPaintOrder(item) | std::views::reverse) {
    // Children with a negative z lie beneath their parent. With children at z 2, 0 and -1 the
    // order is 2, 0, the item itself, -1.
    if (child->z() < 0 && !isAsked)
      if (QQuickItem* taker = itself()) return taker;
    if (QQuickItem* taker = TakerAt(child, place)) return taker;
  }
  return isAsked ? nullptr : itself();
}

// Not one of the buttons in a row, or something that lies inside a board to keep it from being used.
bool IsFor(const QQuickItem* taker, const QQuickItem* target) {
  // A target that takes presses itself must be the very one hit. Otherwise the climb stops at the
  // first pressable ancestor: a plain area inside a row stands for the row, but a button inside it
  // stands for itself.
  if (TakesPresses(target)) return taker == target;
  while (taker && taker != target && !IsPressable(taker)) taker = taker->parentItem();
  return taker == target;
}

// "AppButton 确定 in UICommonTip"
QString Name(const QQuickItem* item) {
  const auto type = [](const QObject* object) {
    // Types written in QML carry a generated ending: "AppButton_QMLTYPE_12" becomes "AppButton".
    return QString::fromLatin1(object->metaObject()->className()).section(u"_QML"_s, 0, 0);
  };
  if (!item) return u"nothing that takes presses"_s;
  // Built-in parts say little in a message, so it climbs to the nearest pressable item or type of
  // the client's own. If there is none, the item itself is named after all.
  const QQuickItem* known = item;
  while (known && !IsPressable(known) && type(known).startsWith(u"QQuick"_s)) known = known->parentItem();
  if (!known) known = item;
  QString name = type(known);
  for (const char* words : {"label", "hint"})
    if (const QString text = known->property(words).toString(); !text.isEmpty()) name += u' ' + text;
  const QQuickItem* view = known;
  while (view && view->property("selfUIType").toString().isEmpty()) view = view->parentItem();
  return view && view != known ? name + u" in "_s + view->property("selfUIType").toString() : name;
}

// Why nobody sees what draws a control object.
QString WhyHidden(QQuickItem* item, const QObject* part) {
  if (item->property("part").value<QObject*>() == part) {
    // Everything below a hidden item reports that it is invisible, so the last ancestor in the
    // climb that still does is the one that was switched off.
    const QQuickItem* hidden = item;
    while (hidden->parentItem() && !hidden->parentItem()->isVisible()) hidden = hidden->parentItem();
    return u"%1 is hidden with %2"_s.arg(Name(item), Name(hidden));
  }
  for (QQuickItem* child : item->childItems())
    if (const QString why = WhyHidden(child, part); !why.isEmpty()) return why;
  return {};
}

// What of it no edge cuts off, in the window's own measure.
QRectF SeenPart(const QQuickItem* item) {
  // An item 100 high at y 550 in a window 600 high leaves 50. Where nothing remains the rectangle
  // is empty, which callers have to check.
  QRectF seen = item->mapRectToScene(item->boundingRect()) & Everything()->boundingRect();
  for (const QQuickItem* parent = item; parent; parent = parent->parentItem())
    if (parent->clip()) seen &= parent->mapRectToScene(parent->boundingRect());
  return seen;
}

// Where it can be pressed, in its middle if possible.
QPointF FreePlace(QQuickItem* item) {
  const QRectF seen = SeenPart(item);
  // Less than three pixels either way counts as unseen.
  if (seen.width() < 3 || seen.height() < 3) throw Trouble{Name(item) + u" is out of sight"_s};
  const QQuickItem* above = nullptr;
  // Tries 25 places, the middle first. For a part of 100 by 40 at (10, 20) these are (60, 40),
  // then (40, 40), and so on along x before y changes.
  for (const double y : {0.5, 0.3, 0.7, 0.1, 0.9})
    for (const double x : {0.5, 0.3, 0.7, 0.1, 0.9}) {
      const QPointF place(seen.x() + x * seen.width(), seen.y() + y * seen.height());
      const QQuickItem* taker = TakerAt(Everything(), place);
      if (IsFor(taker, item)) return place;
      // The first one met in the way is nearest to the middle, and is the one to name in the
      // message.
      if (!above) above = taker;
    }
  throw Trouble{u"%1 lies over %2"_s.arg(Name(above), Name(item))};
}

void ExpectTaken(const QQuickItem* item) {
  // The hit test knows just the items; the client's own guard may still refuse. Asking it before
  // the pointer goes down makes that a Trouble with a name, not a press without effect.
  if (!PressGuard::Takes(item)) throw Trouble{Name(item) + u" takes no press yet"_s};
}

// --- The hand ---

bool IsFinger() {
  return !AppRoot::IsPCUI();
}

// The press that does it is none for a board. Of two clients on one display only one can be in front.
void BringToFront() {
  QWindow* window = UiRoot::Window();
  if (window->isActive()) return;
  window->requestActivate();
  // Waits a second at most and then goes on, active or not.
  for (QDeadlineTimer limit(1000); !window->isActive() && !limit.hasExpired();) Pause(kStep);
  Pause(2 * kStandStill);
}

void Touch(const QList<QPointF>& places, const QList<QEventPoint::State>& states) {
  // Created once and kept, since another call would register another device.
  static const QPointingDevice* screen = QTest::createTouchDevice();
  QWindow* window = UiRoot::Window();
  QList<QEventPoint> points;
  // The index serves as the id of the finger. It counts by the states, of which there may be fewer
  // than places: SlipFingers drops the states of lifted fingers from the end, so the ids of the
  // others stay.
  for (int i = 0; i < states.size(); ++i)
    points.append(QEventPoint(i, states[i], places[i], window->mapToGlobal(places[i])));
  qt_handleTouchEventv2(window, screen, points);
}

class Pointer {
 public:
  // Taken from the layout when the pointer is first used. SlipMouse changes it for a while.
  bool isFinger = IsFinger();

  static Pointer& Inst() {
    static Pointer pointer;
    return pointer;
  }

  void MoveTo(const QPointF& place) {
    place_ = place;
    // A mouse moves with or without a button. A finger in the air sends nothing, and just its
    // place is remembered for the next touch.
    if (!isFinger)
      Mouse(QEvent::MouseMove, Qt::NoButton);
    else if (held_)
      Touch({place_}, {QEventPoint::Updated});
  }
  void Down(Qt::MouseButton button = Qt::LeftButton) {
    BringToFront();
    // Set before the event goes out, because the state sent with a press includes the button that
    // went down.
    held_ = button;
    isFinger ? Touch({place_}, {QEventPoint::Pressed}) : Mouse(QEvent::MouseButtonPress, button);
  }
  void Up() {
    // Cleared first for the same reason: the state sent with a release no longer has the button.
    const Qt::MouseButton button = std::exchange(held_, Qt::NoButton);
    isFinger ? Touch({place_}, {QEventPoint::Released}) : Mouse(QEvent::MouseButtonRelease, button);
  }
  // Mouse and wheel events share this clock. Qt tells a double click by the time between two
  // presses, so the stamps have to run on.
  quint64 Time() const { return clock_.elapsed(); }
  // Goes there in steps, as a hand does.
  void Glide(const QPointF& to) {
    // Kept apart because MoveTo changes place_ at every step. From 0 to 80 it stops at 10, 20 and
    // so on to exactly 80, in 120 ms.
    const QPointF from = place_;
    constexpr int kSteps = 8;
    for (int i = 1; i <= kSteps; ++i) MoveTo(from + (to - from) * i / kSteps), Pause(kStep);
  }

 private:
  Pointer() { clock_.start(); }
  void Mouse(QEvent::Type type, Qt::MouseButton button) {
    QWindow* window = UiRoot::Window();
    qt_handleMouseEvent(window, place_, window->mapToGlobal(place_), held_, button, type, Qt::NoModifier,
                        static_cast<int>(Time()));
  }

  QPointF place_;
  Qt::MouseButton held_ = Qt::NoButton;
  QElapsedTimer clock_;
};

void Drag(const QPointF& from, const QPointF& to) {
  Pointer& pointer = Pointer::Inst();
  pointer.MoveTo(from);
  pointer.Down();
  pointer.Glide(to);
  Pause(kStandStill);
  pointer.Up();
}

void Turn(const QPointF& place, const QPoint& notches) {
  // Qt counts 120 for a notch and takes positive as away from the user, so the sign is turned: one
  // notch down is sent as -120.
  QWheelEvent turn(place, UiRoot::Window()->mapToGlobal(place), {}, notches * -120, Qt::NoButton,
                   Qt::NoModifier, Qt::NoScrollPhase, false);
  turn.setTimestamp(Pointer::Inst().Time());
  QCoreApplication::sendEvent(UiRoot::Window(), &turn);
}

QPointF ContentPlace(const QQuickItem* area) {
  // Scroll compares these before and after to tell whether anything moved.
  return {area->property("contentX").toDouble(), area->property("contentY").toDouble()};
}

// Moves what a scrolled area shows, to the left and up where the distance is positive: by the wheel, or a
// finger. False when it stays where it is.
bool Scroll(const QPointer<QQuickItem>& area, QPointF distance) {
  const QRectF seen = SeenPart(area);
  if (!Is(area, "interactive") || seen.isEmpty()) throw Trouble{Name(area) + u" can't be scrolled"_s};
  const QPointF start = ContentPlace(area);
  if (IsFinger()) {
    // Both ends of the drag have to lie within what is seen. With 400 in sight, a distance of 300
    // is cut to 140, and the finger goes from 140 below the middle to 140 above it.
    const QPointF most(seen.width() * 0.35, seen.height() * 0.35);
    distance = {std::clamp(distance.x(), -most.x(), most.x()), std::clamp(distance.y(), -most.y(), most.y())};
    Drag(seen.center() + distance, seen.center() - distance);
  } else {
    Pointer::Inst().MoveTo(seen.center());
    constexpr double kNotch = 72;  // what one notch of the wheel moves; n at once move n times n as far
    const auto notches = [](double way) {
      // The root undoes the square: 288 is four times 72, which takes two notches. Any distance
      // but 0 gets at least one, so 20 still moves.
      return way == 0 ? 0 : (way > 0 ? 1 : -1) * std::max(1, qRound(std::sqrt(std::abs(way) / kNotch)));
    };
    Turn(seen.center(), {notches(distance.x()), notches(distance.y())});
  }
  // A press on something that moves would only stop it. It may take a while to begin.
  for (QDeadlineTimer begin(500); area && ContentPlace(area) == start && !begin.hasExpired();) Pause(kStep);
  // It rests when its place is the same after 60 ms and it no longer calls itself moving. If it
  // never began, this ends at once.
  QPointF former = start;
  while (area && (ContentPlace(area) != former || area->property("moving").toBool()))
    former = ContentPlace(area), Pause(4 * kStep);
  return area && ContentPlace(area) != start;
}

// Scrolls whatever it lies in, until its middle is in sight or nothing moves any more.
void BringIntoSight(const QPointer<QQuickItem>& item) {
  // From the innermost area outwards: each one brings the item to its own edges, and the next then
  // moves that area.
  for (QPointer<QQuickItem> area = item->parentItem(); area; area = area->parentItem()) {
    if (!area->inherits("QQuickFlickable")) continue;
    int tries = 0;
    for (bool moves = true; moves;) {
      // How far the middle lies outside, 0 within. At y 700 in an area 500 high it is 200.
      const QPointF middle = item->mapToItem(area, item->boundingRect().center());
      const QPointF off = middle - QPointF(std::clamp(middle.x(), 0.0, area->width()),
                                           std::clamp(middle.y(), 0.0, area->height()));
      if (off.isNull()) break;
      if (++tries > 20) throw Trouble{Name(item) + u" can't be scrolled to"_s};
      // Some way beyond the edge; but a wheel may go further than it was told, and back again.
      const auto way = [tries](double off, double length) {
        // The extra way shrinks with the tries, so that going to and fro comes to an end: 200 off
        // in a height of 500 gives about 367 at first, and 233 at the fifth try.
        return off == 0 ? 0 : off + std::copysign(length / 3 / tries, off);
      };
      moves = Scroll(area, {way(off.x(), area->width()), way(off.y(), area->height())});
      // Scroll lets the client run, which may have destroyed either of them.
      if (!item || !area) throw Trouble{u"it went away while it was scrolled to"_s};
    }
  }
}

}  // namespace

// The client's events run inside this call, on the same thread. A plain pointer to an item may
// dangle afterwards, so callers that go on with one hold a QPointer.
void hand::Pause(int milliseconds) {
  for (QDeadlineTimer end(milliseconds); !end.hasExpired(); QThread::msleep(1))
    QCoreApplication::processEvents();
}

QString hand::WhyHidden(const QObject* part) {
  // Unlike Search, this walk enters hidden items too. An empty answer means that no item has this
  // part.
  const QString why = ::WhyHidden(Everything(), part);
  return why.isEmpty() ? u"nothing draws it"_s : why;
}

QQuickItem* hand::Drawing(const QObject* part) {
  const auto draws = [part](const QQuickItem* item) {
    return item->property("part").value<QObject*>() == part;
  };
  // Several items may have the same part, the frame as well as the button in it. One that can be
  // pressed is preferred, and the second search takes whatever there is.
  const auto presses = [&](const QQuickItem* item) { return IsPressable(item) && draws(item); };
  QQuickItem* item = Search(Everything(), presses);
  return item ? item : Search(Everything(), draws);
}

QQuickItem* hand::DrawnList(const UIRows* rows) {
  const auto shows = [rows](const QQuickItem* item) {
    return item->property("model").value<QObject*>() == rows;
  };
  return Search(Everything(), shows);
}

QQuickItem* hand::DrawnRow(const UIRows* rows, int index) {
  QPointer<QQuickItem> list = DrawnList(rows);
  if (!list) return nullptr;
  const auto at = [&](int i) {
    QQuickItem* item = nullptr;
    // Views and repeaters have different names for the same question.
    const char* operation = list->inherits("QQuickItemView") ? "itemAtIndex" : "itemAt";
    QMetaObject::invokeMethod(list, operation, Q_RETURN_ARG(QQuickItem*, item), Q_ARG(int, i));
    return item;
  };
  // Rows out of sight don't exist.
  double pages = 0.8;
  for (bool moves = true; moves && list && !at(index) && list->inherits("QQuickFlickable");) {
    // The first row that exists tells on which side the wanted one lies.
    int first = 0;
    while (first < rows->Count() && !at(first)) ++first;
    // Pages is the share of the list to scroll by, with its direction. Looking for row 30 it
    // starts with 0.8; if the first row is then 35 it turns to -0.4, and if that overshoots again,
    // to 0.2. Halving makes it settle.
    if ((index < first) != (pages < 0)) pages *= -0.5;  // it went too far
    // A list without an orientation gives 0, which isn't Horizontal, and is scrolled vertically.
    const bool isAcross = list->property("orientation").toInt() == Qt::Horizontal;
    moves = Scroll(list, isAcross ? QPointF(pages * list->width(), 0) : QPointF(0, pages * list->height()));
  }
  return list ? at(index) : nullptr;
}

QQuickItem* hand::Named(QQuickItem* item, const QString& pattern) {
  // The pattern has to match the whole label or the whole hint, not a piece of it.
  const QRegularExpression name(QRegularExpression::anchoredPattern(pattern));
  return Search(item, [&](const QQuickItem* part) {
    if (!IsPressable(part)) return false;
    return part->property("label").toString().contains(name) ||
           part->property("hint").toString().contains(name);
  });
}

QQuickItem* hand::MainPlace(QQuickItem* item) {
  if (IsPressable(item)) return item;
  QQuickItem* largest = item;
  double most = 0;
  // The test never fits, which turns the search into a walk through all that is visible. Of
  // equally large ones the first met stays, and without any pressable one the item itself.
  Search(item, [&](const QQuickItem* part) {
    const double area = part->width() * part->height();
    if (IsPressable(part) && area > most) most = area, largest = const_cast<QQuickItem*>(part);
    return false;
  });
  return largest;
}

void hand::Press(QQuickItem* item, Qt::MouseButton button, int milliseconds) {
  if (IsFinger() && button == Qt::RightButton) milliseconds = 1200;  // a finger stays instead
  const QPointer<QQuickItem> target(item);
  // Scrolling can't change this, so it is checked first.
  if (!item->isEnabled() || IsTransparent(item)) throw Trouble{Name(item) + u" is inert"_s};
  BringIntoSight(target);
  Pointer& pointer = Pointer::Inst();
  // The mouse arriving may change what is there, and the item may be moving. So the place is
  // looked for again after a step.
  pointer.MoveTo(FreePlace(target));
  Pause(kStep);
  if (!target) throw Trouble{u"it went away before it was pressed"_s};
  const QPointF place = FreePlace(target);  // where it is now, if it moves
  ExpectTaken(target);
  pointer.MoveTo(place);
  pointer.Down(button);
  Pause(milliseconds / 2);
  // The press isn't quite still: halfway through it slips by one pixel, and has to count as a
  // press all the same.
  pointer.MoveTo(place + QPointF(1, 0));
  Pause(milliseconds / 2);
  pointer.Up();
}

void hand::PressAt(QQuickItem* item, const QPointF& place) {
  const QPointer<QQuickItem> target(item);
  BringIntoSight(target);
  const QPointF there = item->mapToScene(place);
  QQuickItem* taker = TakerAt(Everything(), there);
  // Here the place is given, so no other is tried when something covers it.
  if (!IsFor(taker, item)) throw Trouble{u"%1 lies over %2"_s.arg(Name(taker), Name(item))};
  ExpectTaken(taker);
  Pointer& pointer = Pointer::Inst();
  pointer.MoveTo(there);
  pointer.Down();
  Pause(kStep);
  pointer.MoveTo(there + QPointF(1, 0));
  Pause(kStep);
  pointer.Up();
}

void hand::Drag(QQuickItem* item, const QPointF& from, const QPointF& to) {
  BringIntoSight(item);
  const QPointF start = item->mapToScene(from);
  QQuickItem* taker = TakerAt(Everything(), start);
  // A list is dragged by its rows, so anything inside a flickable may be where the drag starts.
  // For other items the usual rule holds.
  const bool isRow = item->inherits("QQuickFlickable") && item->isAncestorOf(taker);
  if (!isRow && !IsFor(taker, item)) throw Trouble{u"%1 lies over %2"_s.arg(Name(taker), Name(item))};
  ExpectTaken(taker);
  ::Drag(start, item->mapToScene(to));
}

void hand::SlipMouse(const QLineF& way) {
  Pointer& pointer = Pointer::Inst();
  // The phone layout gets a mouse for this one press, and its finger back at the end.
  const bool wasFinger = std::exchange(pointer.isFinger, false);
  pointer.MoveTo(way.p1());
  pointer.Down();
  Pause(kStep);
  if (!way.isNull()) pointer.Glide(way.p2());
  pointer.Up();
  pointer.isFinger = wasFinger;
}

void hand::SlipFingers(const std::vector<QLineF>& ways) {
  BringToFront();
  QList<QPointF> places;
  QList<QEventPoint::State> states;
  // An event has to list all fingers that are down. After sending, every state falls back to
  // stationary, so the next round marks just those that change.
  const auto tell = [&] { Touch(places, states), states.fill(QEventPoint::Stationary), Pause(kStep); };
  for (const QLineF& way : ways) {
    places += way.p1();
    states += QEventPoint::Pressed;
    tell();
  }
  constexpr int kSteps = 8;
  for (int step = 1; step <= kSteps; ++step) {
    for (int i = 0; i < places.size(); ++i) {
      // A way without length is a finger that rests. If all rest, no event is sent in this step.
      if (ways[i].isNull()) continue;
      places[i] = ways[i].pointAt(double(step) / kSteps);
      states[i] = QEventPoint::Updated;
    }
    if (states.contains(QEventPoint::Updated)) tell();
  }
  // The last finger goes up first. Its state is removed after the event has told of the release.
  for (; !states.isEmpty(); states.removeLast()) states.last() = QEventPoint::Released, tell();
}

void hand::Wheel(QQuickItem* item, int notches) {
  const QPointF place = SeenPart(item).center();
  Pointer::Inst().MoveTo(place);
  // One notch at a time, since several at once would go further than their sum.
  for (int i = 0; i < std::abs(notches); ++i) Turn(place, {0, notches > 0 ? 1 : -1}), Pause(4 * kStep);
}

void hand::PressKey(int key, Qt::KeyboardModifiers modifiers) {
  QWindow* window = UiRoot::Window();
  // Codes below Escape are characters. With Ctrl or Alt a key writes nothing.
  const bool writes = key < Qt::Key_Escape && !(modifiers & ~Qt::ShiftModifier);
  // Letter keys have the code of the capital: A alone writes "a", with Shift "A".
  const QString text = !writes ? QString() : modifiers ? QString(QChar(key)) : QString(QChar(key)).toLower();
  // A shortcut that answers uses the key up, so neither press nor release follows.
  if (qt_sendShortcutOverrideEvent(window, 0, key, modifiers, text, false, 1)) return;
  qt_handleKeyEvent(window, QEvent::KeyPress, key, modifiers, text, false, 1);
  Pause(kStep);
  qt_handleKeyEvent(window, QEvent::KeyRelease, key, modifiers, text, false, 1);
}

void hand::Write(const QString& text) {
  QInputMethodEvent words;
  words.setCommitString(text);
  // The text arrives whole, without single keys, which suits Chinese. Something must have the
  // focus already.
  QCoreApplication::sendEvent(UiRoot::Window()->focusObject(), &words);
}
