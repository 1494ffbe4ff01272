#pragma once

#include <QPointer>

#include <memory>
#include <vector>

#include "engine/args.h"
#include "ui/kit/controls.h"

class FilterItem;

// One choice of the bank's filter. There are two trees of them, levels and categories; what is selected in
// one decides which choices of the other are offered. An "all" node stands for its children.
struct FilterNode {
  enum Tree { kLevels = 1, kCategories = 2 };
  using Ids = std::vector<int>;

  bool isActive = false;  // selected
  bool isShow = true;     // offered
  int extraType = kLevels;
  QString typeName;  // the title of its grid
  int nodeId = -1;
  QString nodeName = QStringLiteral("全部");
  bool isTotalNode = true;
  FilterNode* fatherNode = nullptr;
  std::vector<std::unique_ptr<FilterNode>> childrenNodes;
  Ids showParams;  // the ids of the other tree with which it holds problems
  QPointer<FilterItem> item;

  FilterNode(Tree tree, const QString& title) : extraType(tree), typeName(title) {}  // an "all" node
  FilterNode(int id, const QString& name, Ids holdsWith)
      : nodeId(id), nodeName(name), isTotalNode(false), showParams(std::move(holdsWith)) {}

  // The child joins this node's tree, and this node holds problems wherever the child does.
  void AddChildNode(std::unique_ptr<FilterNode> child);
  void SetChildNodes(std::vector<std::unique_ptr<FilterNode>> children);
  void SetFatherNode(FilterNode* father) { fatherNode = father; }
  bool HasChild() const { return !childrenNodes.empty(); }
  bool HasFather() const { return fatherNode != nullptr; }

  bool HasChildNodeShow() const;
  bool NodeShowByCtrlNodes(const Ids& ids) const;
  bool IsAllChildNodeActive() const;               // of those offered
  void SetAllNodeActiveStateById(const Ids& ids);  // selects them, and settles the "all" marks
  Ids GetAllActiveChildNonRepeatId() const;
};

// The button of a node; it is drawn as selected while the node is.
class FilterItem : public UIButton {
  Q_OBJECT

 public:
  // Events, both with the tree whose selection changed; the first also with the ids now selected there.
  inline static const QString kControlChanged = QStringLiteral("OnControlNodeChanged");
  inline static const QString kNodeChanged = QStringLiteral("FilterNodeChanged");

  using UIButton::UIButton;
  void Init(FilterNode* node);
  void UnReg();  // before its node goes

  void OnButtonChanged(bool forceOff);
  void SetActiveNode(bool active);
  void SetActiveByNodeState();
  void SetChildNodesState();
  void SetFatherNodesState();
  void OnControlNodeChanged(const Args& args);

 private:
  FilterNode* curNode = nullptr;
};

// A title, the button of an "all" node, and those of the choices right below that node.
class FilterGrid : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIRows, pool)  // of FilterItem

 public:
  using UIPart::UIPart;
  void Init(FilterNode* own) { node = own, SetUI(); }
  FilterNode* Node() const { return node; }
  void SetUI();
  void SetNode();
  void Recycle();
  void OnControlNodeChanged() { SetVisible(node->HasChildNodeShow()); }

 private:
  FilterNode* node = nullptr;
};
