#pragma once

#include "hall/shop/item_info.h"
#include "ui/kit/widgets/animated_head_icon.h"
#include "ui/kit/widgets/count_modifier.h"
#include "ui/ui_base.h"
#include "ui/ui_controller_base.h"

// Plays the pictures of a head on an image while its view can be seen.
class AnimatedHeadIcon : public UIControllerBase {
  Q_OBJECT

 public:
  AnimatedHeadIcon(QObject* view, UIImage* image)
      : UIControllerBase(view), player_(new AnimatedHeadIconForVNUI(image)) {}
  void SetFrames(std::vector<QImage> frames) { player_->SetFrames(std::move(frames)), OnEnable(); }
  int AnimationAmount() const { return player_->AnimationAmount(); }

 protected:
  void OnEnable() override { player_->PlayAnimation(); }
  void OnDisable() override { player_->Stop(); }

 private:
  AnimatedHeadIconForVNUI* const player_;
};

// The exchange of one item of the shelf: how many, at what price, and how it went. Opened with the ItemInfo
// and its picture.
class UIExchangeVIew : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIImage, imgPropIcon)
  UI_PART(UIText, textName)
  UI_PART(UIText, textDes)
  UI_PART(UIText, textTotalPrice)
  UI_PART(UIText, textOriginPrice)  // what others would pay, beside a member's price
  UI_PART(UIText, textMyDiamond)
  UI_PART(UIText, textNumLimit)
  UI_PART(UIText, texteEnoughTip)
  UI_PART(UIButton, btnExchange)
  UI_PART(CountModifier, countModifier)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 private:
  std::optional<qint64> GetCurMaxBuy();  // also says so in textNumLimit; none without a limit
  void ShowTotal();
  void Exchange();
  void OnResult(int result, const QString& reason);
  void End(const QString& text);

  ItemInfo itemInfo;
  AnimatedHeadIcon* const headIcon_ = new AnimatedHeadIcon(this, imgPropIcon);
};
