/*
 * Builds the bank's filter page from two trees, levels and categories, and keeps the chosen ids in
 * curSelectHard and curSelectCata. Init fills these from the stored filter, builds the trees and
 * their buttons, and then marks the selection. After a press, the changed tree is read back into
 * its list, and that list decides what the other tree offers. Nothing reaches the service until
 * OnConfirm, but the count and the descriptions already follow the lists.
 */
#include "problems/view/bank/lad_bank_filter.h"

#include <QElapsedTimer>

#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"
#include "game/talk.h"
#include "problems/bank/lad_bank_service.h"
#include "problems/problem_texts.h"
#include "ui/kit/theme/game_setting_data.h"

namespace {

std::unique_ptr<FilterNode> LevelTree(const LadBankService& bank) {
  auto root = std::make_unique<FilterNode>(FilterNode::kLevels, u"题目难度"_s);
  for (const SettingDropDownData& level : GameSettingData::LadDoOneHardList()) {
    FilterNode::Ids holders;
    // Turns the bank's data round: there each sub-category lists its levels, here each level
    // collects its sub-categories. If sub-category 1 has levels 1 and 2, and sub-category 2 has
    // only level 2, then level 2 gets both ids and level 1 gets {1}.
    for (const auto& [id, nums] : bank.questionNumDicts)
      if (std::ranges::count(nums, level.key, &proto::game_ld_bank::QuestionNum::level) > 0)
        holders.push_back(id);
    root->AddChildNode(std::make_unique<FilterNode>(level.key, level.des, holders));
  }
  return root;
}

std::unique_ptr<FilterNode> CategoryTree(const LadBankService& bank) {
  auto root = std::make_unique<FilterNode>(FilterNode::kCategories, u"题目分类"_s);
  for (const auto& category : bank.bankCatagoriesList) {
    // The group is an "all" node itself: the category's name becomes the title of its grid, while
    // its button keeps the default name.
    auto group =
        std::make_unique<FilterNode>(FilterNode::kCategories, QString::fromStdString(category.name()));
    for (const auto& sub : category.subcategories()) {
      FilterNode::Ids levels;
      for (const auto& num : sub.nums()) levels.push_back(num.level());
      group->AddChildNode(std::make_unique<FilterNode>(sub.id(), QString::fromStdString(sub.name()), levels));
    }
    // Attached only when its sub-categories are in, because AddChildNode copies the group's levels
    // to the root at that moment. A category without sub-categories gets no grid.
    if (group->HasChild()) root->AddChildNode(std::move(group));
  }
  return root;
}

template <class NameOf>
QString FilterNames(const FilterNode::Ids& ids, NameOf nameOf) {
  QStringList names;
  for (const int id : ids) names.append(nameOf(id));
  // With nothing chosen the text is a single space, not an empty string.
  return names.isEmpty() ? u" "_s : names.join(u'、');
}

}  // namespace

void LadBankFilter::Create() {
  // The position in this list plus 1 is the order's number in the filter: 1, 2 and 3 from left to
  // right. GetOrder and SetAllFilterItemState both count on it.
  for (const QString& name : {u"随机"_s, u"按难度"_s, u"按分类"_s}) {
    auto* toggle = new UIToggle;
    toggle->SetText(name);
    orders_.Add(toggle);
    togOrders->Add(toggle);
  }
  btnConfirm->OnClick(this, &LadBankFilter::OnConfirm);
  btnReset->OnClick(this, &LadBankFilter::OnReset);
  UIControllerBase::Create();
}

void LadBankFilter::RegEvent() {
  Msgs::Inst().Reg(FilterItem::kNodeChanged, this, &LadBankFilter::OnFilterNodeChanged);
}

void LadBankFilter::Init(const Args&) {
  // Without a stored filter both lists start empty and the order is 0, which selects the first
  // toggle.
  const auto filter = LadBankService::Inst().FilterParams.value_or(proto::game_ld_bank::FilterParams());
  curSelectHard = {filter.levels().begin(), filter.levels().end()};
  curSelectCata = {filter.categories().begin(), filter.categories().end()};
  InitFilterNodes();
  SetAllFilterItemState(filter.order());
}

void LadBankFilter::InitFilterNodes() {
  QElapsedTimer timer;
  timer.start();
  // The buttons in these grids let go of their nodes before the assignments below destroy the old
  // trees.
  for (int i = 0; i < cataDetailPool->Count(); ++i) cataDetailPool->Object<FilterGrid>(i)->Recycle();
  cataDetailPool->Clear();
  levels_ = LevelTree(LadBankService::Inst());
  categories_ = CategoryTree(LadBankService::Inst());
  // Init gives the nodes their buttons. This has to be done for both trees before any selection is
  // marked, as marking goes through each node's item.
  hardFilter->Init(levels_.get());
  cataTitleFilter->Init(categories_.get());
  for (const auto& category : categories_->childrenNodes) {
    auto* grid = new FilterGrid;
    grid->Init(category.get());
    cataDetailPool->Add(grid);
  }
  Log::Info(u"生成结点耗时=%1毫秒"_s.arg(timer.elapsed()));
}

void LadBankFilter::SetAllFilterItemState(int order) {
  OfferCategories();
  OfferLevels();
  // Clamped before it becomes an index: 0 and 1 give the first toggle, 3 the third, and 9 the
  // last.
  togOrders->Object<UIToggle>(std::clamp(order, 1, togOrders->Count()) - 1)->SetIsOn(true);
}

// --- The two trees steer each other ---

void LadBankFilter::OnFilterNodeChanged(const Args& args) {
  if (!levels_) return;
  if (Arg<int>(args, 0) == FilterNode::kCategories) {
    // Read from the nodes, which the button has already changed; only the other tree needs to be
    // offered anew.
    curSelectCata = categories_->GetAllActiveChildNonRepeatId();
    OfferLevels();
  } else if (Arg<int>(args, 0) == FilterNode::kLevels) {
    curSelectHard = levels_->GetAllActiveChildNonRepeatId();
    OfferCategories();
  }
}

void LadBankFilter::OfferLevels() {
  // Names the categories as the tree that changed, so their own buttons ignore the event and those
  // of the levels respond.
  Msgs::Inst().Fire(FilterItem::kControlChanged, MakeArgs(int(FilterNode::kCategories), curSelectCata));
  hardFilter->OnControlNodeChanged();
  // Follows the event because the "all" mark counts only what is offered. If the chosen
  // sub-category has only level 2, a selected level 2 is enough to mark "all", though level 1 is
  // not selected.
  levels_->SetAllNodeActiveStateById(curSelectHard);
}

void LadBankFilter::OfferCategories() {
  Msgs::Inst().Fire(FilterItem::kControlChanged, MakeArgs(int(FilterNode::kLevels), curSelectHard));
  cataTitleFilter->OnControlNodeChanged();
  // Each category's grid hides itself when none of its sub-categories is offered.
  for (int i = 0; i < cataDetailPool->Count(); ++i)
    cataDetailPool->Object<FilterGrid>(i)->OnControlNodeChanged();
  categories_->SetAllNodeActiveStateById(curSelectCata);
}

// --- The buttons ---

void LadBankFilter::OnConfirm() {
  // The page stays open when something is missing, and UploadFilter has then said what.
  if (UploadFilter()) SetShown(false);
}

bool LadBankFilter::UploadFilter() {
  QStringList missing;
  if (curSelectHard.empty()) missing.append(u"题目难度"_s);
  if (curSelectCata.empty()) missing.append(u"题目分类"_s);
  // Both lists must hold something; otherwise nothing is sent and the tip names one or both.
  if (missing.isEmpty())
    LadBankService::Inst().SetBankFilter(curSelectHard, curSelectCata, GetOrder());
  else
    InfoTip(u"请选择"_s + missing.join(u'和'));
  return missing.isEmpty();
}

int LadBankFilter::GetOrder() const {
  // Gives 0 when no toggle is on, else the position plus 1.
  return orders_.ActiveToggle() ? togOrders->IndexOf(orders_.ActiveToggle()) + 1 : 0;
}

void LadBankFilter::OnReset() {
  if (!levels_) return;  // the bank's catalogue has not come
  // Forcing a root off clears its whole tree, hidden choices included. The event it fires empties
  // the matching list, and with an empty list the other tree is no longer limited.
  levels_->item->OnButtonChanged(true);
  categories_->item->OnButtonChanged(true);
  togOrders->Object<UIToggle>(0)->SetIsOn(true);
}

// --- What is chosen, in words ---

int LadBankFilter::GetQuestionCount() const {
  return LadBankService::Inst().CountOf(curSelectHard, curSelectCata);
}

QString LadBankFilter::GetQuestionHardsDes() const {
  return FilterNames(curSelectHard, ProblemTexts::Level);
}

QString LadBankFilter::GetQuestionCataDes() const {
  const auto& names = LadBankService::Inst().questionNameDicts;
  // An id without a known name still takes its place in the list, as an empty entry.
  return FilterNames(curSelectCata, [&](int id) { return names.contains(id) ? names.at(id) : QString(); });
}
