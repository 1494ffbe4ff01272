/*
 * Tests the controls as plain C++ objects, without a window or QML. Handlers made by Hear write
 * what they receive into heard_, and a test then compares the whole list, so that missing, extra
 * and misordered events all show. Where a control waits for time to pass, the test moves FrameLoop
 * on by hand.
 */
#include "ui/kit/controls.h"
#include "engine/literals.h"

#include <gtest/gtest.h>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"

class Controls : public testing::Test {
 protected:
  void TearDown() override { Services::DropAll(); }
  QObject owner_;
  QStringList heard_;
  // Makes a handler for an event with any number of values and joins them to the given word:
  // Hear("a") called with false notes "a false", and called with nothing just "a".
  auto Hear(const QString& what) {
    return [this, what](auto... value) {
      heard_ += (QStringList{what} + ... + QStringList{QVariant(value).toString()}).join(' ');
    };
  }
};

TEST_F(Controls, ButtonIsSilentWhenHiddenOrInertAndAfterItsOwner) {
  UIButton button;
  {
    // The first handler belongs to an owner that is gone before any press, so it must never run.
    // Of the three presses only the last finds the button both interactable and shown.
    QObject owner;
    button.OnClick(&owner, Hear("gone"));
  }
  button.OnClick(&owner_, Hear("click"));
  button.SetInteractable(false);
  button.Press();
  button.SetInteractable(true);
  button.Hide();
  button.Press();
  button.Show();
  button.Press();
  EXPECT_EQ(heard_, QStringList("click"));
}

// Each control is deleted in the middle of its own call, so Press, Submit and Select mustn't touch
// a member once the handler has run.
TEST_F(Controls, HandlerMayDeleteItsControl) {
  auto* button = new UIButton;
  button->OnClick(&owner_, [button] { delete button; });
  button->Press();
  auto* toggle = new UIToggle;
  toggle->OnChange(&owner_, [toggle] { delete toggle; });
  toggle->Press();
  auto* input = new UIInput;
  input->OnSubmit(&owner_, [input] { delete input; });
  input->Submit("x");
  auto* list = new UIDropDown;
  list->SetItems({{.des = "a", .action = [&] { delete list; }}});
  list->Select(0);
}

TEST_F(Controls, DoubleClickIsToldApartFromTwoSingleOnes) {
  UIButton button;
  button.SetOpenDoubleClick(true);
  button.OnClick(&owner_, Hear("one"));
  button.OnDoubleClick(&owner_, Hear("two"));
  for (int taps : {1, 2, 3}) {
    for (int i = 0; i < taps; ++i) button.Tap();
    // Taps alone report nothing new; the verdict falls after the pause. One tap then gives "one",
    // two give "two" and three give neither, so the sizes expected here are 0, 1 and 2.
    EXPECT_EQ(heard_.size(), std::min(taps - 1, 2));
    FrameLoop::Inst().TickSeconds(0.6);
  }
  EXPECT_EQ(heard_, (QStringList{"one", "two"}));
}

TEST_F(Controls, OneToggleOfAGroupIsOn) {
  UIToggleGroup group;
  UIToggle a, b;
  group.Add(&a);
  group.Add(&b);
  a.SetIsOnSilently(true);
  a.OnChange(&owner_, Hear("a"));
  b.OnChange(&owner_, Hear("b"));
  a.Press();  // stays on
  // The toggle that loses its place reports first, then the new one.
  b.SetIsOn(true);
  EXPECT_EQ(heard_, (QStringList{"a false", "b true"}));
  // Silence covers the whole group: b goes off without an event as well.
  a.SetIsOnSilently(true);
  EXPECT_EQ(heard_.size(), 2);
  EXPECT_FALSE(b.IsOn());
  group.SetAllTogglesOff();
  EXPECT_FALSE(group.ActiveToggle());
}

TEST_F(Controls, InputKeepsWhatItAccepts) {
  UIInput input;
  input.OnChange(&owner_, Hear("change"));
  input.OnEndEdit(&owner_, Hear("end"));
  input.SetCharacterLimit(3);
  input.Type(u"ab😀"_s);  // the face takes two units and isn't cut in half
  input.SetTextSilently("");
  input.SetDigitsOnly(true);
  input.Type("1a2");
  input.EndEdit();
  // Ending twice reports once, as the second call finds no edit to end.
  input.EndEdit();
  input.SetReadOnly(true);
  input.Type("9");
  EXPECT_EQ(heard_, (QStringList{"change ab", "change 12", "end 12"}));
}

TEST_F(Controls, DropDownRunsActionThenChoiceThenEvent) {
  UIDropDown list;
  Msgs::Inst().Reg("picked", &owner_,
                   [&](const Args& args) { heard_ += "event " + args[0].toString() + list.Text(); });
  list.OnChange(&owner_, Hear("change"));
  list.SetItems(
      {{.des = "一"}, {.des = "二", .action = Hear("action"), .mes_Name = "picked", .args = {"x"}}});
  list.SetItems(std::vector<UIDropDown::ItemData>{{.des = "三"}}, 3);  // refused
  list.Select(1);
  // The choice is already in place when the event is sent, since its handler reads the new text
  // from the list.
  EXPECT_EQ(heard_, (QStringList{"action", "change 1", "event x二"}));
  list.SetOptions({"a", "b", "c"}, 2);
  EXPECT_EQ(list.GetCurContent(), "c");
  list.SetItems(QStringList{"a"}, "picked", QStringList{"1", "2"});  // counts differ
  EXPECT_EQ(list.Items()->Count(), 3);
}

TEST_F(Controls, SliderStaysInItsRange) {
  UISlider slider;
  slider.SetWholeNumbers(true);
  slider.SetRange(1, 5);
  EXPECT_EQ(slider.Value(), 1);
  slider.OnChange(&owner_, Hear("value"));
  slider.Drag(3.4);
  // Rounds to 3 again, so there is no second event.
  slider.Drag(3.2);
  slider.SetValueSilently(4);
  slider.SetValue(99);
  // Lowering the maximum pulls the value from 5 to 2 without an event.
  slider.SetMaxValue(2);
  EXPECT_EQ(slider.Value(), 2);
  EXPECT_EQ(heard_, (QStringList{"value 3", "value 5"}));
}
