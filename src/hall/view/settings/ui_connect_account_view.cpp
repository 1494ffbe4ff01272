/*
 * Links an account by nickname and password, or ends the link, and tells the outcome. OnShow picks
 * the half of the page that fits the link's state; both buttons lead to OnBindOperate, which
 * checks the input, blocks the page and hands the request to AccountLinking. The reply frees the
 * page if it still exists, and is turned into a text by GetMessage unless it was a success.
 */
#include "hall/view/settings/ui_connect_account_view.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

void UIConnectAccountView::Create() {
  UIBase::Create();
  inputPassword->SetPassword(true);
  // Enter leads from the nickname to the password, and from there presses the button, so the
  // keyboard takes the same path as a click.
  inputNickName->OnSubmit(inputPassword, &UIInput::Focus);
  inputPassword->OnSubmit(btnBind, &UIButton::Press);
  btnBind->OnClick(this, [this] { OnBindOperate(AccountLinking::BIND_QUV_OP_TYPE_BIND); });
  btnUnbind->OnClick(this, [this] { OnBindOperate(AccountLinking::BIND_QUV_OP_TYPE_UNBIND); });
}

void UIConnectAccountView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const bool isLinked = Arg<bool>(args, 0);
  Log::Info(u"binded=%1"_s.arg(isLinked));
  goBind->SetVisible(isLinked);
  goUnbind->SetVisible(!isLinked);
  if (!isLinked) inputNickName->Focus();
  textBindedTip->SetText(u"你已关联账号%1, 原账号将被隐藏, 如仍需继续使用原账号, 可取消关联."_s.arg(
      UserInfoData::Inst().Self->userName));
}

void UIConnectAccountView::OnBindOperate(BindQUVOpType operation) {
  const QString nickName = inputNickName->Text().trimmed();  // a phone's keyboard ends each word with a space
  const QString password = inputPassword->Text();
  const bool links = operation == AccountLinking::BIND_QUV_OP_TYPE_BIND;
  // Only linking needs both fields; ending a link sends them as they are.
  if (links && (nickName.isEmpty() || password.isEmpty()))
    return UIManager::Inst().ShowCommonTipSmall(GetMessage(NONE_INPUT));
  // The password is already copied, so the field is emptied at once; after a failure it has to be
  // typed again.
  inputPassword->SetText({});
  SetWaiting(true);
  // Told also when the page has been closed meanwhile: the next sign-in leads to another account. But a game
  // may be going on by then, which no message may end.
  const auto end = [page = QPointer(this), links, uid = Session::Inst().uid](int code) {
    if (page) page->SetWaiting(false);
    // A reply that arrives under another uid belongs to an earlier session and is dropped.
    if (Session::Inst().uid != uid) return;
    if (code != 0) return UIManager::Inst().ShowCommonTipSmall(GetMessage(code));
    UIManager::Inst().ShowCommonTipSmall(
        {.content = links ? u"已关联成功（关联成功后需重新登录）"_s : u"已取消关联（取消关联后需重新登录）"_s,
         .actionCommit = page ? AccountLinking::SignOutForGood : nullptr});
  };
  // The UI manager is the owner of the request and not this page, so the reply still comes after
  // the page was closed.
  AccountLinking::Operate(operation, nickName, password, &UIManager::Inst(), end);
}

void UIConnectAccountView::SetWaiting(bool waiting) {
  // Both buttons are blocked, so that a second operation can't start before the first is answered.
  for (UIButton* button : {btnBind, btnUnbind}) button->SetInteractable(!waiting);
  waiting ? UIManager::Inst().ShowLoadRing() : UIManager::Inst().HideLoadRing();
}

QString UIConnectAccountView::GetMessage(int code) {
  switch (code) {
    case INGAMING:
      return u"正在对局中，无法关联账号"_s;
    case NONE_INPUT:
      return u"内容不能为空，请输入正确账号信息"_s;
    case EC_ADEPTOR_BIND_QUV_HAS_BINDED:
      return u"该账号已被关联过，无法再次关联"_s;
    case EC_ADEPTOR_BIND_QUV_ACT_PSW_ERROR:
      return u"昵称或密码错误，请重新输入"_s;
    case EC_ADEPTOR_BIND_QUV_ACT_TRY_COUNT_LIMIT:
      return u"该昵称尝试输入密码次数超限，请明天重试"_s;
    case EC_ADEPTOR_OP_LIMT_COUNT_LIMIT:
      return u"系统繁忙，请稍后重试"_s;
    case AccountLinking::kNoAnswer:
      return u"没有收到答复，请重新登录，查看是否已经生效"_s;
    default:
      return u"操作失败, 请稍后再试. ErrorType:%1"_s.arg(code);
  }
}
