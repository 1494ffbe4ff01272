/*
 * Fills the gallery page with controls and with a list of named samples, each with an action such
 * as showing a tip, a popup, a menu or another page. One table of names and actions drives the
 * list: Create copies the names into rows, a press on a row runs the action at the same index, and
 * Open runs one by its name. Rows and table must therefore keep the same order.
 */
#include "ui/gallery/ui_gallery_view.h"

#include "engine/literals.h"
#include "ui/dialogs/folder_browser_helper.h"
#include "ui/kit/theme/theme.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/tips/ui_dialog_timer.h"
#include "ui/ui_manager.h"

namespace {
// Bold, image, link and entity in one name, so that a text item which reads markup would show
// something other than these characters.
const QString kMarkup = u"<b>林间</b><img src=\"http://example.org/a.png\"> 一石 <a href=\"x\">&amp;</a>"_s;
}

void UIGalleryView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, true, true, u"组件"_s);
}

void UIGalleryView::Create() {
  UIBase::Create();
  togDark->SetText(u"深色"_s);
  // Set silently and before the listener is added, so taking over the current theme does not set
  // it again.
  togDark->SetIsOnSilently(Theme::Inst().Dark());
  togDark->OnChange(this, [](bool on) { Theme::Inst().SetDark(on); });
  auto* group = new UIToggleGroup(this);
  togLeft->SetText(u"公开"_s);
  togRight->SetText(u"仅好友"_s);
  group->Add(togLeft);
  group->Add(togRight);
  togLeft->SetIsOn(true);
  input->SetPlaceholder(u"说点什么"_s);
  dropDown->SetOptions({u"19 路"_s, u"13 路"_s, u"9 路"_s});
  slider->SetValue(0.4);
  redPoint->SetRedPoint(true);
  // 128 is above the badge's maxNum of 99, so it reads 99+.
  redCount->SetRedPoint(true, 128);
  players->Fill({{{"name", kMarkup}, {"state", u"对局中"_s}},
                 {{"name", u"听雨"_s}, {"state", u"空闲"_s}},
                 {{"name", u"远舟"_s}, {"state", u"离线"_s}}});

  samples_ = Samples();
  std::vector<QVariantMap> rows;
  for (const Sample& sample : samples_) rows.push_back({{"name", sample.name}});
  samples->Fill(rows);
  samples->OnPress(this, [this](int index, const QString&) { samples_.at(index).open(); });
}

// The first sample of that name runs; a name that is not in the table does nothing.
void UIGalleryView::Open(const QString& name) {
  for (const Sample& sample : samples_)
    if (sample.name == name) return sample.open();
}

std::vector<UIGalleryView::Sample> UIGalleryView::Samples() {
  auto& ui = UIManager::Inst();
  using enum TipData::TipType;
  using Style = FloatOnTips::BackStyle;
  return {
      {u"提示"_s, [&ui] { ui.ShowCommonTipSmall({.content = u"网络连接超时，请稍后再试。"_s}); }},
      {u"询问"_s,
       [&ui] {
         ui.ShowCommonTipSmall({.type = CommitCancel,
                                .content = kMarkup + u" 邀请你下一盘 19 路升降对局，是否接受？"_s,
                                .timer = 30});
       }},
      {u"长文"_s,
       [&ui] {
         ui.ShowCommonTip({.type = CommitClose,
                           .content = u"本局为升降对局，认输或超时都会记入成绩。"_s.repeated(30),
                           .contentAlignment = 257});
       }},
      {u"弹窗"_s, [&ui] { ui.ShowUI(u"UIGalleryPopup"_s); }},
      {u"浮动提示"_s, [&ui] { ui.ShowFloatOnTip(u"已关注 "_s + kMarkup); }},
      {u"三种浮动提示"_s,
       [&ui] {
         ui.ShowFloatOnTip(u"棋谱已保存"_s, Style::Gray, FloatOnTips::Top, 5);
         ui.ShowFloatOnTip(u"邀请已发出"_s, Style::Green, FloatOnTips::Centre, 5, false, true);
         ui.ShowFloatOnTip(u"对手暂时离线"_s, Style::BlackHalfTrans, FloatOnTips::Bottom, 5, false);
       }},
      {u"等待"_s, [&ui] { ui.ShowLoadRing(3); }},
      {u"倒计时"_s, [] { UIDialogTimer::Show({}, u"服务器将在片刻后维护("_s, 10, u")"_s, 10); }},
      {u"短讯"_s, [] { UIDialogTip::Show(u"强制数子成功，对局结束！"_s); }},
      {u"快捷菜单"_s,
       [this] {
         // The inner lambda keeps its own copy of the text, because the action runs after say has
         // returned.
         const auto say = [](const QString& text) {
           return [text] { UIManager::Inst().ShowFloatOnTip(text); };
         };
         // The point is the right edge at half the height, so part of the menu would lie outside
         // the page if its middle were not moved in.
         quickMenu->InitMenuItem({{u"查看资料"_s, say(u"资料"_s)},
                                  {u"发起私聊"_s, say(u"私聊"_s)},
                                  {u"邀请对局"_s, say(u"邀请"_s)}},
                                 {width(), height() / 2});
       }},
      {u"选择图片"_s,
       [&ui] {
         FolderBrowserHelper::OpenFolderDialog([&ui](const QString& path) { ui.ShowFloatOnTip(path); });
       }},
      {u"简体中文"_s, [&ui] { ui.OnSimChineseClick(); }},
      {u"繁體中文"_s, [&ui] { ui.OnTraChineseClick(); }},
      {u"4 : 3"_s, [&ui] { ui.OnBtn4_3Click(); }},
      {u"16 : 9"_s, [&ui] { ui.OnBtn16_9Click(); }},
      {u"注册"_s, [&ui] { ui.OnBtnRegClick(); }},
      {u"用户协议"_s, [&ui] { ui.OnBtnPermissionClick(); }},
      {u"检查更新"_s, [&ui] { ui.OnBtnUpgradeClick(); }},
      {u"再开一页"_s,
       [&ui] {
         // Shared by all gallery pages: the first press opens page 2, and the next, from whichever
         // page, opens 3. The number also goes along as the last argument.
         static int page = 1;
         ++page;
         ui.ShowUI(u"UIGallery"_s, {}, u"第 %1 页组件"_s.arg(page), QString::number(page));
       }},
  };
}

void UIGalleryPopupView::Create() {
  UIBase::Create();
  btnDone->OnClick(this, [this] { Close(); });
}
