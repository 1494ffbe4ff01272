/*
 * Puts the controls into the states worth looking at: inert, marked with a red point, chosen,
 * filled. Values are set silently where the control offers it. The same markup goes into a text, a
 * choice and a player's name, the three places where a test looks for it shown as typed.
 */
#include "ui/kit/gallery/gallery.h"

#include "engine/literals.h"
#include "engine/storage/resources.h"

Gallery::Gallery(QObject* parent) : QObject(parent) {
  btnInert->SetInteractable(false);
  btnNew->SetRedPoint(true);
  btnNew->SetNote("12");
  textMarkup->SetText(kMarkup);
  textOurTags->SetRich(true);
  textOurTags->SetText("执黑 <color=red>胜</color>，<b>林间一石</b> <color=green>+18</color> <img src=x> &");
  auto* group = new UIToggleGroup(this);
  // The toggles join before one is switched on, so the group knows which is active.
  for (UIToggle* toggle : {togA, togB, togC}) group->Add(toggle);
  togA->SetIsOnSilently(true);
  togC->SetRedPoint(true);
  togSound->SetIsOnSilently(true);
  inputPassword->SetTextSilently("secret");
  dropDown->SetOptions({"分先", "让先", "让2子", "让3子", kMarkup}, 1);
  slider->SetRange(0, 10);
  slider->SetValueSilently(4);
  count->SetLimitValue(9, 1);
  // A fixed moment, so that pictures don't change with the day.
  calendar->InitShowTime(QDateTime(QDate(2027, 5, 9), QTime(7, 5)));
  image->SetSprite("Board/black");
  const char* const names[] = {"听雨", "石渡", "青衫", "半山", kMarkup, "长庚"};
  for (int i = 0; i < 6; ++i)
    players->Add({{"name", names[i]}, {"grade", u"%1段"_s.arg(i + 1)}, {"free", i == 2}});
  for (int i = 0; i < 30; ++i) lines->Add({{"text", u"第 %1 手"_s.arg(i + 1)}});
  for (const QString& name : Resources::List("Icons", ResourceType::Picture)) icons->Add({{"name", name}});
  for (const char* folder : {"DefaultAvatar", "Faces", "Badges", "Flags"})
    for (const QString& name : Resources::List(folder, ResourceType::Picture))
      heads->Add({{"name", u"%1/%2"_s.arg(folder, name)}});
}
