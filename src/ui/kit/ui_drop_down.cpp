/*
 * Keeps the rows of a drop-down list and its current choice. A click runs through the row's
 * OnItemClick into SetValue, which shows the choice and reports it if it changed; SetCurItemShow
 * only shows it. Foreign code can run at several points and may delete the row or the list, so the
 * steps after it work on copies and guarded pointers.
 */
#include "ui/kit/ui_drop_down.h"

#include <QPointer>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"

void UIDropDownItem::Init(const DropDownItemData& data) {
  itemData = data;
  SetDes(data.des);
  SetSprite(data.sprite);
}

void UIDropDownItem::OnItemClick() {
  // The action may take the row, and the list with it, away.
  const DropDownItemData data = itemData;
  const QPointer<UIDropDownItem> self = this;
  if (data.action) data.action();
  // Skipped if the action removed the row, while the event below is still fired from the copy.
  if (self && data.intAction0) data.intAction0(data.intArg0);
  if (!data.mes_Name.isEmpty()) Msgs::Inst().Fire(data.mes_Name, data.args);
}

void UIDropDown::SetOptions(const QStringList& texts, int cur) {
  std::vector<ItemData> datas;
  for (const QString& text : texts) datas.push_back({.des = text});
  // Must come before the clamp, whose upper bound would be -1 for an empty list. With three texts,
  // a `cur` of 7 becomes 2.
  if (datas.empty()) return Clear();
  SetItems(datas, std::clamp(cur, 0, static_cast<int>(texts.size()) - 1));
}

// Both checks stand before the clearing, so bad input is logged and leaves the old rows and choice
// in place.
void UIDropDown::SetItems(const std::vector<ItemData>& datas, int cur) {
  if (datas.empty()) return Log::Error(u"List数据无效"_s);
  if (cur < 0 || cur >= static_cast<int>(datas.size())) return Log::Error(u"索引长度超出范围"_s);
  items_->Clear();
  for (const ItemData& data : datas) AddRow(data);
  SetCurItemShow(cur);
}

void UIDropDown::SetItems(const QStringList& desList, const QString& mesName, const QStringList& mesArgs) {
  // Texts and arguments pair up by position; lists of different lengths change nothing.
  if (desList.isEmpty() || desList.size() != mesArgs.size()) return;
  std::vector<ItemData> datas;
  for (int i = 0; i < desList.size(); ++i)
    datas.push_back({.des = desList[i], .mes_Name = mesName, .args = {mesArgs[i]}});
  SetItems(datas);
}

void UIDropDown::AddItem(const QString& des, const QString& mesName, const Args& args, bool autoChange) {
  AddRow({.des = des, .mes_Name = mesName, .args = args});
  if (autoChange) SetCurItemShow(items_->Count() - 1);
}

void UIDropDown::AddRow(const ItemData& data) {
  auto* row = new UIDropDownItem;
  row->Init(data);
  // The count before the row is added is the index it will get. This and the next assignment
  // replace whatever the caller put into these two fields.
  row->itemData.intArg0 = items_->Count();
  row->itemData.intAction0 = [list = QPointer(this)](int index) {
    if (list) list->SetValue(index);
  };
  items_->Add(row);
}

// An index without a row changes nothing, not even whether the list is open.
void UIDropDown::SetCurItemShow(int index) {
  const auto* row = items_->Object<UIDropDownItem>(index);
  if (!row) return;
  curIndex_ = index;
  SetText(row->Des());
  SetSprite(row->Sprite());
  SetOpen(false);
  Q_EMIT currentChanged();
}

void UIDropDown::SetValueSilently(int index) {
  SetCurItemShow(index);
}

void UIDropDown::SetValue(int index) {
  // Listeners of currentChanged run inside SetCurItemShow and may delete the list, hence the
  // guard. Picking the current row again closes the list but reports nothing.
  const int before = curIndex_;
  const QPointer<UIDropDown> self = this;
  SetCurItemShow(index);
  if (self && curIndex_ != before) Q_EMIT valueChanged(curIndex_);
}

// Works on a hidden or disabled list too; Select is the one that checks.
void UIDropDown::ClickItem(int index) {
  if (auto* row = items_->Object<UIDropDownItem>(index)) row->OnItemClick();
}

void UIDropDown::Select(int index) {
  if (Usable()) ClickItem(index);
}

void UIDropDown::Clear() {
  items_->Clear();
  // The index is 0 with no rows as well, so a SetValue(0) after new rows are added isn't reported
  // as a change.
  curIndex_ = 0;
  SetText({});
  SetSprite({});
  Q_EMIT currentChanged();
}
