#include "players/view/heads/ui_prop_head_view.h"

#include "engine/literals.h"
#include "hall/shop/backpack.h"
#include "players/profile/profile_service.h"
#include "players/view/edits/item_use.h"
#include "ui/ui_manager.h"

void UIPropHeadView::RegEvents() {
  UIBase::RegEvents();
  btnUse->OnClick(this, [this] { UseItem(itemId_, {}, this, &UIPropHeadView::OnUsed); });
}

void UIPropHeadView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const auto item = Arg<PropItemData>(args, 0);
  if (!item.config) return Close();
  itemId_ = item.config->ItemID;
  imgPropIcon->SetSprite(Arg<QString>(args, 1));
  textName->SetText(item.config->ItemName);
  textDes->SetText(item.config->ItemDes);
  textDate->SetRich(true);
  textDate->SetText(u"期限剩：<color=#9C6853>%1</color>天"_s.arg(item.DaysLeft()));
  textDate->SetVisible(item.invalidTime != 0);  // 0: for ever
}

void UIPropHeadView::OnUsed(const QByteArray& body) {
  const auto reply = TransitNetEvents::upPack<proto::UseItemResponse>(body);
  if (!reply || !reply->has_item_id() || reply->item_id() != itemId_) return;
  const bool used = reply->error_code() == 0;
  if (used) ProfileService::Inst().RequestUpdateSelfInfo();
  UIManager::Inst().ShowCommonTipSmall(used ? u"修改头像成功"_s : u"使用失败"_s);
}
