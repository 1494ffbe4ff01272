/*
 * Shows a head from the backpack with its name, description and days left, and puts it on when the
 * button is pressed, using the item id that OnShow() has stored.
 */
#include "players/view/heads/ui_prop_head_view.h"

#include "engine/literals.h"
#include "hall/shop/backpack.h"
#include "protocol/transit/messages/transit.pb.h"
#include "ui/tips/talk.h"
#include "ui/tips/tidy_up.h"

void UIPropHeadView::RegEvents() {
  UIBase::RegEvents();
  btnUse->OnClick(this, [this] {
    Backpack::Inst().Use(itemId_, {}, btnUse, [this](int errorCode) {
      if (errorCode != 0) return InfoTip(u"使用失败"_s);
      InfoTip(u"修改头像成功"_s, TidyUp{Guarded(this, [this] { Close(); })});
    });
  });
}

void UIPropHeadView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const auto item = Arg<PropItemData>(args, 0);
  // Without a config there is no id to use and no name to show.
  if (!item.config) return Close();
  itemId_ = item.config->ItemID;
  imgPropIcon->SetSprite(Arg<QString>(args, 1));
  textName->SetText(item.config->ItemName);
  textDes->SetText(item.config->ItemDes);
  // Rich text must be on for the colour tag to work.
  textDate->SetRich(true);
  textDate->SetText(u"期限剩：<color=#9C6853>%1</color>天"_s.arg(item.DaysLeft()));
  textDate->SetVisible(item.invalidTime != 0);  // 0: for ever
}
