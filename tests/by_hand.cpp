/*
 * Carries out operations on controls with mouse and keyboard, so that a test fails where a person
 * would be stuck. DoByHand looks up the operation in kWays and runs the first way that fits the
 * control's type. The ways find what is drawn for the control, act on it through the functions in
 * hand, and several then check that it had an effect. A barred way ends in a thrown Trouble that
 * says why, while an operation without a way gives false.
 */
#include "tests/by_hand.h"

#include <QDeadlineTimer>
#include <QQuickItem>
#include <QRegularExpression>

#include <algorithm>
#include <map>

#include "engine/literals.h"
#include "game_view/board/chess_board_base.h"
#include "tests/hand.h"
#include "ui/kit/controls.h"
#include "ui/root_state.h"
#include "ui/shell/ui_page_tab_item.h"
#include "ui/ui_manager.h"

namespace {

// Gives the item on the screen, or throws with the reason why there is none, so callers needn't
// check for null.
QQuickItem* Drawn(const QObject* part) {
  if (QQuickItem* item = hand::Drawing(part)) return item;
  // It may belong to a row that is out of sight.
  for (const QObject* row = part; row; row = row->parent()) {
    // Climbs from the part to the list it sits in and has that row drawn. The climb goes on
    // afterwards, as a list may itself be in a row of another one.
    const auto* rows = qobject_cast<const UIRows*>(row->parent());
    if (rows && rows->IndexOf(row) >= 0) hand::DrawnRow(rows, rows->IndexOf(row));
  }
  if (QQuickItem* item = hand::Drawing(part)) return item;
  throw Trouble{hand::WhyHidden(part)};
}

// Presses and then makes sure that a button has told of it, since something lying over it could
// have taken the press. Parts other than buttons are pressed without this check.
void Press(UIPart* part) {
  // A press can close the page and destroy the button, so it is held by a pointer that turns null;
  // a button that is gone is not blamed for its silence.
  const QPointer<UIButton> button = qobject_cast<UIButton*>(part);
  if (!button || button->OpenDoubleClick()) return hand::Press(Drawn(part));  // the latter tells it later
  bool isHeard = false;
  // Ends the connection when the function returns, so that no later click writes to a variable
  // that is gone.
  QObject ear;
  QObject::connect(button, &UIButton::clicked, &ear, [&isHeard] { isHeard = true; });
  hand::Press(Drawn(part));
  if (!isHeard && button) throw Trouble{u"it took no press"_s};
}

// --- Rows ---

// What the buttons in a row are called on the screen, by what they tell the list.
const std::map<QString, QString> kNames = {
    {u"collect"_s, u"(取消)?收藏"_s}, {u"delete"_s, u"删除"_s},         {u"like"_s, u"点赞"_s},
    {u"describe"_s, u"查看说明"_s},   {u"forget"_s, u"从列表中移除"_s}, {u"buy"_s, u"兑换"_s},
    {u"trend"_s, u".*>>"_s},
};

// Gives a pattern for the words on the screen. Names and titles are escaped because they are plain
// text, while those in kNames are patterns already. An unknown word gives an empty name, and the
// row's main place is pressed.
QString NameIn(const UIRows& rows, int index, const QString& what) {
  if (what != u"name") return kNames.contains(what) ? kNames.at(what) : QString();
  const QString title = rows.Value(index, u"title"_s).toString();  // whom the row is about
  return QRegularExpression::escape(title.isEmpty() ? rows.Value(index, u"name"_s).toString() : title);
}

// Presses a place in the row and compares what the list then tells with what was meant.
void PressRow(UIRows* rows, int index, const QString& what) {
  QQuickItem* row = hand::DrawnRow(rows, index);
  if (!row) throw Trouble{u"no such row is in sight"_s};
  const QString name = NameIn(*rows, index, what);
  QQuickItem* place = name.isEmpty() ? hand::MainPlace(row) : hand::Named(row, name);
  if (!place) throw Trouble{u"the row has nothing called "_s + name};
  QStringList heard;
  const QPointer<UIRows> alive(rows);
  QObject ear;
  QObject::connect(rows, &UIRows::pressed, &ear,
                   [&heard](int i, const QString& told) { heard += u"%1 %2"_s.arg(i).arg(told); });
  // A menu is opened by the right button and "hold" by a long press; the rest are short presses.
  if (what == u"menu")
    hand::Press(place, Qt::RightButton);
  else
    hand::Press(place, Qt::LeftButton, what == u"hold" ? 1200 : 30);
  // For row 2 and "buy" the first thing told must start with "2 buy". With no word given it is "2
  // ", which accepts whatever that row tells.
  const QString wanted = u"%1 %2"_s.arg(index).arg(what);
  if (alive && (heard.isEmpty() || !heard.first().startsWith(wanted)))
    throw Trouble{u"the row told \"%1\", not \"%2\""_s.arg(heard.join(u"; "_s), wanted)};
}

// --- Other controls ---

void Select(UIDropDown* list, int index) {
  // A list that is already open gets no press, which could close it.
  if (!list->Open()) Press(list);
  QQuickItem* row = hand::DrawnRow(list->Items(), index);
  if (!row) throw Trouble{u"the list doesn't open"_s};
  hand::Press(row);
}

// Drags the thumb from where it is to the place of the new value.
void Slide(const UISlider* slider, double value) {
  if (value > slider->MaxValue()) throw Trouble{u"it only goes to %1"_s.arg(slider->MaxValue())};
  QQuickItem* item = Drawn(slider);
  const auto number = [item](const char* name) { return item->property(name).toDouble(); };
  const double thumb = item->property("handle").value<QQuickItem*>()->width();
  // The middle of the thumb travels over the width less one thumb. With a range of 0 to 10, no
  // padding, a width of 220 and a thumb of 20, the value 5 lies at 10 + 0.5 * 200 = 110.
  const auto place = [&](double value) {
    const double part = (value - slider->MinValue()) / (slider->MaxValue() - slider->MinValue());
    return QPointF(number("leftPadding") + thumb / 2 + part * (number("availableWidth") - thumb),
                   item->height() / 2);
  };
  hand::Drag(item, place(slider->Value()), place(value));
}

// Selecting everything first makes the new text replace the old. An empty text has nothing to
// write, so the selection is deleted.
void Type(UIInput* input, const QString& text) {
  if (!input->Focused()) hand::Press(Drawn(input));
  hand::PressKey(Qt::Key_A, Qt::ControlModifier);
  text.isEmpty() ? hand::PressKey(Qt::Key_Delete) : hand::Write(text);
}

void Submit(UIInput* input) {
  if (!input->Focused()) hand::Press(Drawn(input));
  hand::PressKey(Qt::Key_Return);
}

void Tap(ChessBoardBase* board, int x, int y) {
  // The board's own geometry turns the crossing into a place, so the tap fits whatever size it is
  // drawn in.
  hand::PressAt(Drawn(board), board->Geometry().PositionOf(x, y));
}

// Counts the visible popups, by which Close notices that a question has come up.
int Popups() {
  const auto popups = UIManager::Inst().GetCanvas(CanvasType::CanvasGameLogicPopup)->childItems();
  return static_cast<int>(std::ranges::count_if(popups, &QQuickItem::isVisible));
}

// Tries the ways in turn: the cross on the page's tab, a button named close or back, and the
// Escape key if there is neither.
void Close(UIBase* view) {
  if (view->pcPage && view->pcPage->tabItem) return Press(view->pcPage->tabItem->btnClose);
  const QPointer<UIBase> open(view);
  // Counted before the press: any change in the number is taken as an answer to it, even if the
  // view stays.
  const int popups = Popups();
  QQuickItem* button = hand::Named(view, u"关闭|返回"_s);
  button ? hand::Press(button) : hand::PressKey(Qt::Key_Escape);
  // It may ask first, or only have gone back to an earlier page of its own.
  for (QDeadlineTimer limit(500); open && open->isVisible() && Popups() == popups; hand::Pause(15))
    if (limit.hasExpired()) throw Trouble{u"it stays open"_s};
}

// --- All of them ---

using Way = std::function<bool(QObject*, const QStringList&)>;

template <class Control, class F>
Way For(F act) {
  // A control of another type gives false, which lets the search go on to the next way. A failure
  // in the act itself is thrown and doesn't count as "no way".
  return [act](QObject* object, const QStringList& texts) {
    auto* control = qobject_cast<Control*>(object);
    if (control) act(control, texts);
    return control != nullptr;
  };
}

using Texts = const QStringList&;
// Entries of the same name keep their order here, so "Press" tries a list of rows before it tries
// a plain part.
const std::multimap<QString, Way> kWays = {
    {u"Press"_s, For<UIRows>([](auto* rows, Texts t) { PressRow(rows, t.value(0).toInt(), t.value(1)); })},
    {u"Press"_s, For<UIPart>([](auto* part, Texts) { Press(part); })},
    {u"PressRight"_s, For<UIPart>([](auto* part, Texts) { hand::Press(Drawn(part), Qt::RightButton); })},
    {u"PressLong"_s, For<UIPart>([](auto* part, Texts) { hand::Press(Drawn(part), Qt::LeftButton, 1200); })},
    {u"Select"_s, For<UIDropDown>([](auto* list, Texts t) { Select(list, t.value(0).toInt()); })},
    {u"Drag"_s, For<UISlider>([](auto* slider, Texts t) { Slide(slider, t.value(0).toDouble()); })},
    {u"Type"_s, For<UIInput>([](auto* input, Texts t) { Type(input, t.value(0)); })},
    {u"Submit"_s, For<UIInput>([](auto* input, Texts) { Submit(input); })},
    {u"Tap"_s,
     For<ChessBoardBase>([](auto* board, Texts t) { Tap(board, t.value(0).toInt(), t.value(1).toInt()); })},
    {u"Close"_s, For<UIBase>([](auto* view, Texts) { Close(view); })},
    {u"PressEsc"_s, For<RootState>([](auto*, Texts) { hand::PressKey(Qt::Key_Escape); })},
};

}  // namespace

bool DoByHand(QObject* control, const QString& operation, const QStringList& texts) {
  const auto [first, last] = kWays.equal_range(operation);
  // Stops at the first way that takes the control, so that one operation is not carried out twice.
  return std::any_of(first, last, [&](const auto& way) { return way.second(control, texts); });
}
