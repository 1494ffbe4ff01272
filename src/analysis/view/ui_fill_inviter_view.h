#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Finds a player by id or name, and names them as who invited the user.
class UIFillInviterView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIInput, input)
  UI_PART(UIButton, btnSearch)
  UI_PART(UIButton, btnConfirm)
  UI_PART(UIText, textWrongTip)
  UI_PART(UIPart, player)
  UI_PART(UIImage, imagePlayerHead)
  UI_PART(UIText, textPlayerName)
  UI_PART(UIText, textPlayerGrade)

 public:
  explicit UIFillInviterView(QQuickItem* parent = nullptr);

  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void OnSearchClick();
  void OnSearchSuccess(const Args& args);
  void OnSearchFailed(const Args&);
  void OnSetInviterSucc(const Args&) { Close(); }
};
