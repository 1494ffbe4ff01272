#pragma once

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "ui/kit/controls.h"

// A button beside a stone that confirms or forbids it; its picture points at the stone from below, or from a
// side.
class FlowPutStone : public QObject {
 public:
  explicit FlowPutStone(QObject* parent = nullptr) : QObject(parent) {
    ConfirmBtn->OnClick(this, [] { Msgs::Inst().Fire(eEventType::Function_ConfirmClick); });
  }

  void ShowConfirm() { Show(u"ConfirmSquare"_s); }
  void ShowLeftConfirm() { Show(u"leftConfirmSquare"_s); }
  void ShowRightConfirm() { Show(u"rightConfirmSquare"_s); }
  void ShowBan() { Show(u"BanSquare"_s); }
  void ShowLeftBan() { Show(u"leftBanSquare"_s); }
  void ShowRightBan() { Show(u"rightBanSquare"_s); }

  UIButton* const ConfirmBtn = new UIButton(this);
  UIImage* const ConfirmImg = new UIImage(this);

 private:
  void Show(const QString& picture) { ConfirmImg->SetSprite(u"ChessBoard/Texture/"_s + picture); }
};
