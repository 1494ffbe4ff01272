#include "ui/gallery/ui_gallery_view.h"

#include "ui/dialogs/folder_browser_helper.h"
#include "ui/kit/theme/theme.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/tips/ui_dialog_timer.h"
#include "ui/ui_manager.h"

namespace {
const QString kMarkup =
    QStringLiteral("<b>林间</b><img src=\"http://example.org/a.png\"> 一石 <a href=\"x\">&amp;</a>");
}

void UIGalleryView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, true, true, QStringLiteral("组件"));
}

void UIGalleryView::Create() {
  UIBase::Create();
  togDark->SetText(QStringLiteral("深色"));
  togDark->SetIsOnSilently(Theme::Inst().Dark());
  togDark->OnChange(this, [](bool on) { Theme::Inst().SetDark(on); });
  auto* group = new UIToggleGroup(this);
  togLeft->SetText(QStringLiteral("公开"));
  togRight->SetText(QStringLiteral("仅好友"));
  group->Add(togLeft);
  group->Add(togRight);
  togLeft->SetIsOn(true);
  input->SetPlaceholder(QStringLiteral("说点什么"));
  dropDown->SetOptions({QStringLiteral("19 路"), QStringLiteral("13 路"), QStringLiteral("9 路")});
  slider->SetValue(0.4);
  redPoint->SetRedPoint(true);
  redCount->SetRedPoint(true, 128);
  players->Fill({{{"name", kMarkup}, {"state", QStringLiteral("对局中")}},
                 {{"name", QStringLiteral("听雨")}, {"state", QStringLiteral("空闲")}},
                 {{"name", QStringLiteral("远舟")}, {"state", QStringLiteral("离线")}}});

  samples_ = Samples();
  std::vector<QVariantMap> rows;
  for (const Sample& sample : samples_) rows.push_back({{"name", sample.name}});
  samples->Fill(rows);
  samples->OnPress(this, [this](int index, const QString&) { samples_.at(index).open(); });
}

void UIGalleryView::Open(const QString& name) {
  for (const Sample& sample : samples_)
    if (sample.name == name) return sample.open();
}

std::vector<UIGalleryView::Sample> UIGalleryView::Samples() {
  auto& ui = UIManager::Inst();
  using enum TipData::TipType;
  using Style = FloatOnTips::BackStyle;
  return {
      {QStringLiteral("提示"),
       [&ui] { ui.ShowCommonTipSmall({.content = QStringLiteral("网络连接超时，请稍后再试。")}); }},
      {QStringLiteral("询问"),
       [&ui] {
         ui.ShowCommonTipSmall(
             {.type = CommitCancel,
              .content = kMarkup + QStringLiteral(" 邀请你下一盘 19 路升降对局，是否接受？"),
              .timer = 30});
       }},
      {QStringLiteral("长文"),
       [&ui] {
         ui.ShowCommonTip({.type = CommitClose,
                           .content = QStringLiteral("本局为升降对局，认输或超时都会记入成绩。").repeated(30),
                           .contentAlignment = 257});
       }},
      {QStringLiteral("弹窗"), [&ui] { ui.ShowUI(QStringLiteral("UIGalleryPopup")); }},
      {QStringLiteral("浮动提示"), [&ui] { ui.ShowFloatOnTip(QStringLiteral("已关注 ") + kMarkup); }},
      {QStringLiteral("三种浮动提示"),
       [&ui] {
         ui.ShowFloatOnTip(QStringLiteral("棋谱已保存"), Style::Gray, FloatOnTips::Top, 5);
         ui.ShowFloatOnTip(QStringLiteral("邀请已发出"), Style::Green, FloatOnTips::Centre, 5, false, true);
         ui.ShowFloatOnTip(QStringLiteral("对手暂时离线"), Style::BlackHalfTrans, FloatOnTips::Bottom, 5,
                           false);
       }},
      {QStringLiteral("等待"), [&ui] { ui.ShowLoadRing(3); }},
      {QStringLiteral("倒计时"),
       [] { UIDialogTimer::Show({}, QStringLiteral("服务器将在片刻后维护("), 10, QStringLiteral(")"), 10); }},
      {QStringLiteral("短讯"), [] { UIDialogTip::Show(QStringLiteral("强制数子成功，对局结束！")); }},
      {QStringLiteral("快捷菜单"),
       [this] {
         const auto say = [](const QString& text) {
           return [text] { UIManager::Inst().ShowFloatOnTip(text); };
         };
         quickMenu->InitMenuItem({{QStringLiteral("查看资料"), say(QStringLiteral("资料"))},
                                  {QStringLiteral("发起私聊"), say(QStringLiteral("私聊"))},
                                  {QStringLiteral("邀请对局"), say(QStringLiteral("邀请"))}},
                                 {width(), height() / 2});
       }},
      {QStringLiteral("选择图片"),
       [&ui] {
         FolderBrowserHelper::OpenFolderDialog([&ui](const QString& path) { ui.ShowFloatOnTip(path); });
       }},
      {QStringLiteral("简体中文"), [&ui] { ui.OnSimChineseClick(); }},
      {QStringLiteral("繁體中文"), [&ui] { ui.OnTraChineseClick(); }},
      {QStringLiteral("4 : 3"), [&ui] { ui.OnBtn4_3Click(); }},
      {QStringLiteral("16 : 9"), [&ui] { ui.OnBtn16_9Click(); }},
      {QStringLiteral("注册"), [&ui] { ui.OnBtnRegClick(); }},
      {QStringLiteral("用户协议"), [&ui] { ui.OnBtnPermissionClick(); }},
      {QStringLiteral("检查更新"), [&ui] { ui.OnBtnUpgradeClick(); }},
      {QStringLiteral("再开一页"),
       [&ui] {
         static int page = 1;
         ++page;
         ui.ShowUI(QStringLiteral("UIGallery"), {}, QStringLiteral("第 %1 页组件").arg(page),
                   QString::number(page));
       }},
  };
}

void UIGalleryPopupView::Create() {
  UIBase::Create();
  btnDone->OnClick(this, [this] { Close(); });
}
