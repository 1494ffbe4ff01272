/*
 * Holds the choices of a filter as a tree and ties each to a button. A press changes its node,
 * then the nodes below it, announces the change with kNodeChanged, and last settles the nodes
 * above. A kControlChanged event from the other tree decides anew which nodes are offered. Parents
 * own their children, while a button only points to its node, so it must let go with UnReg before
 * the node is destroyed.
 */
#include "problems/view/bank/filter_node.h"

#include <algorithm>

#include "foundation/msgs.h"

static bool HasFilterId(const FilterNode::Ids& ids, int id) {
  return std::ranges::find(ids, id) != ids.end();
}

static void AddFilterIds(FilterNode::Ids& ids, const FilterNode::Ids& more) {
  // Keeps the order of first appearance: {1, 2} with {2, 3} added gives {1, 2, 3}.
  for (const int id : more)
    if (!HasFilterId(ids, id)) ids.push_back(id);
}

// --- FilterNode ---

void FilterNode::AddChildNode(std::unique_ptr<FilterNode> child) {
  child->SetFatherNode(this);
  child->extraType = extraType;
  // The ids go up one level only, at this moment. A subtree must therefore be complete before it
  // is attached, or its later ids would be lacking further up.
  AddFilterIds(showParams, child->showParams);
  childrenNodes.push_back(std::move(child));
}

void FilterNode::SetChildNodes(std::vector<std::unique_ptr<FilterNode>> children) {
  childrenNodes.clear();
  for (auto& child : children) AddChildNode(std::move(child));
}

bool FilterNode::HasChildNodeShow() const {
  return std::ranges::any_of(childrenNodes, [](const auto& child) {
    // A nested "all" node counts by what is offered below it, not by its own isShow.
    return child->isTotalNode ? child->HasChildNodeShow() : child->isShow;
  });
}

bool FilterNode::NodeShowByCtrlNodes(const Ids& ids) const {
  if (showParams.empty()) return isTotalNode;  // nothing in the whole other tree goes with it
  // No ids means no restriction. With showParams {1, 2}, the ids {2, 5} offer this node and {3}
  // does not.
  return ids.empty() || std::ranges::any_of(ids, [this](int id) { return HasFilterId(showParams, id); });
}

bool FilterNode::IsAllChildNodeActive() const {
  return std::ranges::all_of(childrenNodes,
                             [](const auto& child) { return child->isActive || !child->isShow; });
}

void FilterNode::SetAllNodeActiveStateById(const Ids& ids) {
  // Only ever selects, and goes through item, so each node concerned needs its button first.
  if (!isTotalNode && HasFilterId(ids, nodeId)) item->SetActiveNode(true);
  for (const auto& child : childrenNodes) child->SetAllNodeActiveStateById(ids);
  // Runs after the children are set. One leaf is enough to settle this node and all above it; a
  // node whose last child is an "all" node leaves that to the levels below.
  if (HasChild() && !childrenNodes.back()->isTotalNode) childrenNodes.back()->item->SetFatherNodesState();
}

FilterNode::Ids FilterNode::GetAllActiveChildNonRepeatId() const {
  Ids ids;
  for (const auto& child : childrenNodes) {
    if (!child->isTotalNode && child->isActive) AddFilterIds(ids, {child->nodeId});
    AddFilterIds(ids, child->GetAllActiveChildNonRepeatId());
  }
  return ids;
}

// --- FilterItem ---

void FilterItem::Init(FilterNode* node) {
  // Comes first because it also clears curNode; it keeps a second Init from registering the button
  // twice.
  UnReg();
  curNode = node;
  node->item = this;
  SetText(node->nodeName);
  SetActiveByNodeState();
  OnClick(this, [this] { OnButtonChanged(false); });
  Msgs::Inst().Reg(kControlChanged, this, &FilterItem::OnControlNodeChanged);
}

void FilterItem::UnReg() {
  RemoveAllListeners();
  Msgs::Inst().UnReg(kControlChanged, this);
  curNode = nullptr;
}

void FilterItem::OnButtonChanged(bool forceOff) {
  SetActiveNode(!forceOff && !curNode->isActive);
  // The nodes below must be set before the event, since its listener collects the selected ids
  // from them. "All" nodes add no id of their own, so those above can wait until after it.
  SetChildNodesState();
  Msgs::Inst().Fire(kNodeChanged, MakeArgs(curNode->extraType));
  SetFatherNodesState();
}

void FilterItem::SetActiveNode(bool active) {
  curNode->isActive = active;
  SetActiveByNodeState();
}

// What is selected stays in sight, also when nothing in the other tree goes with it.
void FilterItem::SetActiveByNodeState() {
  SetSelected(curNode->isActive);
  SetVisible(curNode->isShow || curNode->isActive);
}

void FilterItem::SetChildNodesState() {
  for (const auto& child : curNode->childrenNodes) {
    // Selecting reaches only the children on offer, while deselecting also reaches hidden ones.
    if (!curNode->isActive || child->isShow) child->item->SetActiveNode(curNode->isActive);
    child->item->SetChildNodesState();
  }
}

void FilterItem::SetFatherNodesState() {
  // From the nearest upwards, as each node's new state counts in the check of the one above it.
  for (FilterNode* node = curNode->fatherNode; node; node = node->fatherNode)
    node->item->SetActiveNode(node->IsAllChildNodeActive());
}

void FilterItem::OnControlNodeChanged(const Args& args) {
  // The event names the tree whose selection changed, and that tree's own choices are not limited
  // by it.
  if (Arg<int>(args, 0) == curNode->extraType) return;
  curNode->isShow = curNode->NodeShowByCtrlNodes(Arg<FilterNode::Ids>(args, 1));
  SetActiveByNodeState();
}

// --- FilterGrid ---

void FilterGrid::SetUI() {
  textTitle->SetText(node->typeName);
  SetNode();
}

void FilterGrid::Recycle() {
  for (int i = 0; i < pool->Count(); ++i) pool->Object<FilterItem>(i)->UnReg();
  pool->Clear();
}

void FilterGrid::SetNode() {
  Recycle();
  const auto add = [this](FilterNode* shown) {
    auto* item = new FilterItem;
    item->Init(shown);
    pool->Add(item);
  };
  add(node);
  // A nested "all" node is left out here; it heads a grid of its own.
  for (const auto& child : node->childrenNodes)
    if (!child->isTotalNode) add(child.get());
}
