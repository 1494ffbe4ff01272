/*
 * Edits a signature, either the player's own or, for a moderator, somebody else's. OnShow keeps
 * the uid it is given, and OnBtnSureClick compares it with Self: the own text is posted through
 * PostProfileEdit, another's goes out as a moderator's command after a question. Both share the
 * length check.
 */
#include "players/view/edits/ui_signatrue_view.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/session.h"
#include "players/view/edits/profile_edit.h"
#include "service_desk/moderator/gm_commands.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

void UISignatrueView::RegEvents() {
  UIBase::RegEvents();
  inputDes->OnChange(this, &UISignatrueView::BlockEnter);
  btnSure->OnClick(this, &UISignatrueView::OnBtnSureClick);
  btnCancel->OnClick(this, [this] { Close(); });
}

void UISignatrueView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  inputDes->SetTextSilently(Arg<QString>(args, 0));
  inputDes->Focus();
  uid_ = Arg<qint64>(args, 1);
}

void UISignatrueView::BlockEnter(QString text) {
  // Runs on each change and writes the text back silently, as otherwise it would set itself off
  // again.
  inputDes->SetTextSilently(text.remove(u'\t').remove(u'\n').remove(u'\\'));
}

void UISignatrueView::OnBtnSureClick() {
  constexpr int kLongest = 40;  // a Chinese character counts twice
  UIManager& ui = UIManager::Inst();
  const QString text = inputDes->Text();
  const auto isChinese = [](QChar c) { return c >= u'\u4e00' && c <= u'\u9fa5'; };
  // Each character counts once and a Chinese one once more: 20 of them make 20 + 20 = 40 and pass,
  // while 19 with three letters make 22 + 19 = 41 and are refused.
  if (text.size() + std::ranges::count_if(text, isChinese) > kLongest)
    return ui.ShowCommonTipSmall(u"输入的字数已超限（不能多于20个汉字或40个英文、数字）"_s);

  const User& self = *UserInfoData::Inst().Self;
  // The text is captured when the question is put, so what the moderator agreed to is what gets
  // sent.
  if (uid_ != self.uid)
    return ui.ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                  .content = u"是否要修改该用户的签名为:"_s + text,
                                  .actionCommit = Guarded(this, [this, text] {
                                    PCGMCommand::Inst().GMModifySign(uid_, text);
                                    Close();
                                  })});
  // Prevents a second post; the view closes with the answer, so the button is not enabled again.
  btnSure->SetInteractable(false);
  PostProfileEdit(
      this, GameUrlConfigManager::Inst().UpdateSignature,
      Json::MakeMap({{"uid", self.uid},
                     {"client_type", Session::Inst().info.ClientType},
                     {"account_type", self.accounttype},
                     {"signature", text}}),
      [](int result) { return result == 0 ? u"签名修改成功"_s : u"输入内容不可用，请换一个吧"_s; });
}
