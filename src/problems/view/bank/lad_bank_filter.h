#pragma once

#include <array>

#include "problems/view/bank/filter_node.h"
#include "ui/ui_controller_base.h"

// The panel on which the player chooses which problems of the bank to see, and in which order. It works on
// lists of its own; the bank hears of them when the player confirms.
class LadBankFilter : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(FilterGrid, hardFilter)
  UI_PART(FilterGrid, cataTitleFilter)
  UI_PART(UIRows, cataDetailPool)  // a FilterGrid for each category
  UI_PART(UIRows, togOrders)       // a UIToggle for each OrderType, from 1
  UI_PART(UIButton, btnConfirm)
  UI_PART(UIButton, btnReset)

 public:
  using UIControllerBase::UIControllerBase;

  void Create() override;
  void RegEvent() override;
  void Init(const Args& args = {}) override;  // builds the choices from the bank and marks its filter

  int GetQuestionCount() const;
  QString GetQuestionHardsDes() const;
  QString GetQuestionCataDes() const;

 private:
  void InitFilterNodes();
  void SetAllFilterItemState(int order);
  void OnFilterNodeChanged(const Args& args);
  void OfferLevels();
  void OfferCategories();
  void OnConfirm();
  bool UploadFilter();
  int GetOrder() const;
  void OnReset();

  UIToggleGroup orders_;
  std::unique_ptr<FilterNode> levels_, categories_;
  FilterNode::Ids curSelectHard, curSelectCata;
};
