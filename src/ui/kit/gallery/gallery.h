/*
 * Gathers the controls as named parts of one object, which a page receives as its "view" while C++
 * code works on the same parts directly.
 */
#pragma once

#include "ui/kit/controls.h"
#include "ui/kit/widgets/calendar_select.h"
#include "ui/kit/widgets/count_modifier.h"

// One of everything, for looking at the controls and for tests of how they are drawn.
class Gallery : public QObject {
  Q_OBJECT
  UI_PART(UIButton, btnPlain)
  UI_PART(UIButton, btnMain)
  UI_PART(UIButton, btnInert)
  UI_PART(UIButton, btnNew)
  UI_PART(UIText, textMarkup)
  UI_PART(UIText, textOurTags)
  UI_PART(UIToggle, togA)
  UI_PART(UIToggle, togB)
  UI_PART(UIToggle, togC)
  UI_PART(UIToggle, togSound)
  UI_PART(UIInput, input)
  UI_PART(UIInput, inputPassword)
  UI_PART(UIInput, inputLong)
  UI_PART(UIDropDown, dropDown)
  UI_PART(UISlider, slider)
  UI_PART(UIScroll, scroll)
  UI_PART(UIImage, image)
  UI_PART(UIRows, players)
  UI_PART(UIRows, lines)
  UI_PART(UIRows, nobody)
  UI_PART(UIRows, icons)
  UI_PART(UIRows, heads)
  UI_PART(CountModifier, count)
  UI_PART(CalendarSelect, calendar)

 public:
  // Gives the parts their starting state, on which tests rely: dropDown, for one, begins at choice
  // 1.
  explicit Gallery(QObject* parent = nullptr);
  // Mixes tags, a bare ampersand and an entity, so interpreting any of them would change what is
  // seen.
  static constexpr char kMarkup[] = "<img src=\"http://x/y.png\"> <b>bold</b> & &amp; <a href='z'>link</a>";
};
