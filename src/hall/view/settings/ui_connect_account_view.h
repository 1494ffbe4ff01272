#pragma once

#include "hall/settings/account_linking.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Links an account of the older system, or ends the link; either ends the session. Opened with whether there
// is a link.
class UIConnectAccountView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIPart, goBind)  // while there is a link
  UI_PART(UIText, textBindedTip)
  UI_PART(UIButton, btnUnbind)
  UI_PART(UIPart, goUnbind)  // while there is none
  UI_PART(UIInput, inputNickName)
  UI_PART(UIInput, inputPassword)
  UI_PART(UIButton, btnBind)

 public:
  using BindQUVOpType = AccountLinking::BindQUVOpType;
  enum ErrorType {
    INGAMING = 2,
    NONE_INPUT = 3,
    EC_ADEPTOR_BIND_QUV_HAS_BINDED = 102211,
    EC_ADEPTOR_BIND_QUV_ACT_PSW_ERROR = 102212,
    EC_ADEPTOR_BIND_QUV_ACT_TRY_COUNT_LIMIT = 102213,
    EC_ADEPTOR_OP_LIMT_COUNT_LIMIT = 102236,
  };

  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  void OnBindOperate(BindQUVOpType operation);
  void SetWaiting(bool waiting);
  static QString GetMessage(int code);
};
