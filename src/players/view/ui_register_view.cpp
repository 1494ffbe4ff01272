/*
 * Registers a new account with a nickname and a grade, then signs in with it. The name is checked
 * locally and by the service while it is edited. After confirmation step_ leads through a fixed
 * chain: the grade is sent if needed, then the name, then the sign-in begins. Each handler ignores
 * messages that don't belong to the current step, as other parts of the program may cause the same
 * ones. A failure goes through End, which makes the form usable again.
 */
#include "players/view/ui_register_view.h"

#include "engine/literals.h"
#include "engine/text/rich_text.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/common_tool.h"
#include "foundation/tools/utility_tools.h"
#include "http/cgi/cgi_maker.h"
#include "http/pictures/image_loader.h"
#include "login/login_event.h"
#include "platform/profile.h"
#include "players/profile/nickname_rules.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

namespace {

// Used for the picture shown and for the registration, so the two agree.
constexpr int kFirstHead = 1;

QStringList Grades() {
  // The order matters, because the index becomes the grade: 0 is the entry for beginners, 1 to 18
  // run from 18 kyu to 1 kyu, and 19 to 21 are 1 to 3 dan.
  QStringList grades{u"没学过"_s};
  for (int kyu = 18; kyu >= 1; --kyu) grades << u"%1级"_s.arg(kyu);
  for (int dan = 1; dan <= 3; ++dan) grades << u"%1段"_s.arg(dan);
  return grades;
}

}  // namespace

void UIRegisterView::Create() {
  UIBase::Create();
  dpLevelChoice->SetOptions(Grades());
  dpLevelChoice->OnChange(this, [this](int index) {
    // 18 kyu at index 1 gives 0, and 1 dan at index 19 gives 18. The beginners' entry gives -1,
    // which SetGrade raises to 0, so it is registered like 18 kyu.
    curGrade_ = index - 1;
    Log::Info(MT::Registe, u"修改段位为%1"_s.arg(curGrade_));
  });
  ImageLoader::GetSingleton().LoadDefaultAvatar(kFirstHead, imgPlayerHead);
  ShowCounter({});
  ShowTip({}, false);
  inputName->OnChange(this, [this](const QString& name) {
    ShowCounter(name);
    ShowTip({}, false);  // it was about another name
  });
  // Enter goes through the button, so both ways share the same checks and question.
  inputName->OnSubmit(this, [this](const QString&) { btnConfirm->Press(); });
  inputName->OnEndEdit(this, [this](const QString&) { CheckRegisterName(Name()); });
  btnConfirm->OnClick(this, &UIRegisterView::OnBtnConfirmClick);
  btnCancel->OnClick(this, &UIRegisterView::OnBtnCancelClick);
  btnRandom->OnClick(this, &UIRegisterView::OnBtnRandomClick);
  hideAction = [] { Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT); };  // without an account there is no way on
}

void UIRegisterView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  if (step_ == Step::SignIn) End(u"注册没有完成，请再试一次"_s);  // the account doesn't exist yet
  inputName->Focus();
}

void UIRegisterView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(eEventType::HALL_SCENE_UPDETE_CHANGE_GRADE_BTN_STATE, this, &UIRegisterView::OnGradeSet);
  Msgs::Inst().Reg(eEventType::MsgCGIRegisterPlayerInfo, this, &UIRegisterView::OnRegisterPlayerInfoRsp);
  Msgs::Inst().Reg(LoginEvent::SET_LOGIN_PROGRESS, this, &UIRegisterView::OnLoginProgress);
}

QString UIRegisterView::Name() const {
  return inputName->Text().trimmed();  // a phone's keyboard ends each word with a space
}

void UIRegisterView::ShowCounter(const QString& name) {
  textInputNum->SetText(NicknameRules::Counter(name));
  textInputNum->SetColor(NicknameRules::IsFull(name) ? u"accent"_s : QString());
}

void UIRegisterView::ShowTip(const QString& text, bool warning) {
  textNameTip->SetText(text);
  textNameTip->SetColor(text.isEmpty() ? QString() : warning ? u"accent"_s : u"good"_s);
  // The switch is more than a display: while it is on, OnBtnConfirmClick refuses to go on.
  togNameTip->SetIsOnSilently(warning);
}

bool UIRegisterView::NickNameLengthCheck() {
  const QString fault = NicknameRules::Check(Name());
  // A name that passes also clears the tip and the switch, even if the service had set them.
  ShowTip(fault, !fault.isEmpty());
  return fault.isEmpty();
}

void UIRegisterView::CheckRegisterName(const QString& name) {
  if (!NickNameLengthCheck()) return;
  if (name == registerNameCache_) return;  // it may be one's own by now, and the answer was lost
  CGIMaker::CheckRegisterName(name, {}, 0, this, [this, name](const QString& text) {
    const Json reply = CGIMaker::ReadObject(text);
    // The answer may arrive after the text was edited or the registration has begun. Showing it
    // then would judge the wrong name or overwrite the progress tip.
    if (reply.IsNull() || name != Name() || step_ != Step::None) return;  // no longer the question
    const bool refused = CGIMaker::GetJsonInt(reply, "result") != 0;
    ShowTip(refused ? CGIMaker::GetJsonString(reply, "resultstr") : u"用户名可用"_s, refused);
  });
}

void UIRegisterView::OnBtnRandomClick() {
  const QString start = NicknameRules::StartOf(Name());
  // The start of the typed name is tested before it is used, as a random ending wouldn't remove a
  // forbidden character from it.
  if (ToolTextHelper::CheckSpecialStr(start)) {
    ShowTip(u"名字不可用，换个试试吧"_s, true);
    ShowCounter(start);
    return UIManager::Inst().ShowCommonTipSmall(u"用户名不符合规范，请去掉非法字符"_s);
  }
  const QString name =
      ToolTextHelper::GetRandomNick(start.isEmpty() ? u"V"_s : start, NicknameRules::kWidest);
  // The field is filled before the check, because both the local rules and the later answer are
  // compared with what it contains.
  inputName->SetText(name);
  CheckRegisterName(name);
}

void UIRegisterView::OnBtnConfirmClick() {
  // Must come before the length check, which would switch the warning off and so lose a refusal by
  // the service.
  if (togNameTip->IsOn()) return UIManager::Inst().ShowCommonTipSmall(u"请填写正确昵称"_s);
  if (!NickNameLengthCheck()) return;
  // The name stands inside rich text, so KeepPlain prevents its characters from acting as markup.
  // Both values go into one arg call, so a name containing %2 isn't filled in a second time.
  const QString question = u"你将注册帐号：<b>%1[%2]</b>\n注册后昵称和段位都将无法修改，确定注册吗"_s;
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = question.arg(KeepPlain(Name()), dpLevelChoice->GetCurContent()),
       .richContent = true,
       .actionCommit = Guarded(this, [this] { SetGrade(); })});
}

void UIRegisterView::SetGrade() {
  btnConfirm->SetBusy(true);
  // Fixes the name that was confirmed. The later steps use this copy, so edits to the field
  // meanwhile don't change what is registered.
  registerNameCache_ = Name();
  ShowTip(u"正在注册…"_s, false);
  curGrade_ = std::max(curGrade_, 0);
  // Set before the request, since OnGradeSet drops an answer that comes in any other step.
  step_ = Step::Grade;
  // Suppose the local grade is 0, grade 5 was sent and the attempt failed. A second attempt with 0
  // equals the local grade, but the service may hold 5, so it must be sent again.
  isGradeSent_ |= curGrade_ != UserInfoData::Inst().Self->grade_old;  // once sent, that is out of date
  if (isGradeSent_) return CGIMaker::ModifySelfDuan(curGrade_);
  Log::Info(MT::Registe, u"RegisterView ConfirmButtonClick req.dan: %1  is equal to nGrade"_s.arg(curGrade_));
  RegisterPlayerInfo(registerNameCache_);
}

void UIRegisterView::OnGradeSet(const Args& args) {
  if (step_ != Step::Grade) return;
  // The name follows only when the grade was accepted. On failure nothing has been registered yet
  // and the user can try again.
  Arg<bool>(args, 0) ? RegisterPlayerInfo(registerNameCache_) : End(u"注册失败，请稍后再试"_s);
}

void UIRegisterView::RegisterPlayerInfo(const QString& name) {
  step_ = Step::Name;
  const LoginInfo& account = Session::Inst().info;
  const User& self = *UserInfoData::Inst().Self;
  CGIMaker::RegisterPlayerInfo(account.OpenId, account.accessToken, QString::number(account.AccountType),
                               AppRoot::ClientTypeNumber(), name, kFirstHead, self.uid, self.gameuin);
}

void UIRegisterView::OnRegisterPlayerInfoRsp(const Args& args) {
  if (step_ != Step::Name) return;  // not asked from here
  const auto reply = Arg<NEXAMessage::MsgCGIRegisterPlayerInfo>(args, 0);
  Log::Info(MT::Registe,
            u"OnRegisterPlayerInfoRsp result: %1 resultstr: %2"_s.arg(reply.ret).arg(reply.resultstr));
  // A refusal with a reason is final and blamed on the name. An error without one leaves open
  // whether the account was created, so the sign-in below has to find out.
  if (reply.ret != 0 && !reply.resultstr.isEmpty()) return End(reply.resultstr, true);
  // Must be set before CGI_LOGIN is fired, or OnLoginProgress would ignore the progress that
  // follows.
  step_ = Step::SignIn;
  if (reply.ret == 0) {
    User& self = *UserInfoData::Inst().Self;
    // The local record takes the new name at once, without waiting for the sign-in to deliver it.
    self.userName = self.nickName = registerNameCache_;
    self.registertime = static_cast<int>(UtilityTools::GetTimeStamp());
    Close(true, false);
  } else {
    ShowTip(u"没有收到答复，正在确认是否已注册…"_s, false);
  }
  Msgs::Inst().Fire(LoginEvent::CGI_LOGIN);
}

// Only who is registered gets past the configuration.
void UIRegisterView::OnLoginProgress(const Args& args) {
  constexpr double kRegistered = 0.9;
  if (step_ != Step::SignIn) return;
  const double progress = Arg<double>(args, 0);
  // 0 means the sign-in failed, so the form is released for another try. Values between 0 and 0.9
  // decide nothing yet, and from 0.9 on the account is known to exist.
  if (progress == 0) End(u"没有连上服务器，请稍后再试"_s);
  if (progress >= kRegistered) Close(true, false);
}

void UIRegisterView::End(const QString& fault, bool isNameAtFault) {
  step_ = Step::None;
  btnConfirm->SetBusy(false);
  ShowTip(fault, true);
  // ShowTip has just turned the switch on, so this must come after it. Unless the name is at fault
  // the switch goes off again, and the same name can be confirmed once more after a lost
  // connection.
  togNameTip->SetIsOnSilently(isNameAtFault);
}

void UIRegisterView::OnBtnCancelClick() {
  Close();
}
