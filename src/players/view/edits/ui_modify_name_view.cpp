/*
 * Takes a new nickname, checks it while it is typed, and sends it off. NicknameRules judges each
 * change first, and only a name that passes is put to the name service, whose answer sets the tip.
 * Confirming goes one of two ways by NameChangeType: 0 posts the name to the service and ends in
 * Confirm, anything else uses a rename card and ends in ChangeCallBack. A successful change on
 * either way drops the remembered own name.
 */
#include "players/view/edits/ui_modify_name_view.h"

#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/common_tool.h"
#include "hall/shop/backpack.h"
#include "http/core/http_request.h"
#include "http/pictures/image_loader.h"
#include "login/login_event.h"
#include "players/profile/nickname_rules.h"
#include "players/profile/player_nick_manager.h"
#include "protocol/transit/messages/transit.pb.h"
#include "state/user_info_data.h"
#include "ui/tips/tidy_up.h"
#include "ui/ui_manager.h"

namespace {

void AskNameService(const QString& service, const QString& name, WebForm more, QObject* owner,
                    HttpRequest::CallBack answer) {
  // Name and uid go in front of the fields that the caller adds for its service.
  more.insert(more.begin(), {{u"name"_s, name}, {u"uid"_s, QString::number(UserInfoData::Inst().Self->uid)}});
  HttpRequest::Inst().RequestJsonInfo(
      GameUrlConfigManager::Inst().CGI_QPRootUrl + u"/cgi-bin/CommonMobileCGI/"_s + service, owner,
      std::move(answer), more);
}

// A missing answer becomes a Json that is no map. Callers must test IsMap before they read the
// result, or silence would pass for result 0.
Json NameServiceReply(const Args& args) {
  return HasArg<Json>(args, 0) ? Arg<Json>(args, 0) : Json();
}

// Names are remembered for the whole run, the own old one too.
void ForgetOwnName() {
  PlayerNickManager::Inst().nickNameDict.remove(UserInfoData::Inst().Self->uid);
}

}  // namespace

void UIModifyNameView::RegEvents() {
  UIBase::RegEvents();
  inputName->OnChange(this, [this](const QString&) { OnInputChanged(); });
  inputName->OnSubmit(this, [this](const QString&) { btnConfirm->Press(); });
  inputName->OnEndEdit(this, [this](const QString&) { OnInputChanged(); });
  btnRandom->OnClick(this, &UIModifyNameView::OnBtnRandomClick);
  btnConfirm->OnClick(this, &UIModifyNameView::OnBtnComfirmClick);
}

void UIModifyNameView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  SetNameChangeType(Arg<int>(args, 0));
  ImageLoader::GetSingleton().SetPlayerHead(*UserInfoData::Inst().Self, imgHead);
  // Silent, so that the empty field is not checked at once and greeted with a warning.
  inputName->SetTextSilently({});
  inputName->Focus();
  SetNickNameTip({}, false);
  ShowCounter();
}

QString UIModifyNameView::Name() const {
  return inputName->Text().trimmed();  // a phone's keyboard ends each word with a space
}

void UIModifyNameView::ShowCounter() {
  textLimit->SetText(NicknameRules::Counter(inputName->Text()));
  textLimit->SetColor(NicknameRules::IsFull(inputName->Text()) ? u"accent"_s : QString());
}

// Has three states: a warning blocks btnConfirm, a good text shows the mark switched on, and an
// empty text hides the mark. The last two both enable the button.
void UIModifyNameView::SetNickNameTip(const QString& text, bool warning) {
  textTip->SetText(text);
  textTip->SetColor(text.isEmpty() ? QString() : warning ? u"accent"_s : u"good"_s);
  togTipMark->SetVisible(!text.isEmpty());
  togTipMark->SetIsOnSilently(!warning);
  btnConfirm->SetInteractable(!warning);
}

// More than a test: it replaces the tip, so a passing name clears an older warning and frees the
// button before the service has answered.
bool UIModifyNameView::NickNameCheck() {
  Log::Info(u"length=%1"_s.arg(UIHelper::TrueLength(Name())));
  const QString fault = NicknameRules::Check(Name());
  SetNickNameTip(fault, !fault.isEmpty());
  return fault.isEmpty();
}

void UIModifyNameView::OnInputChanged() {
  ShowCounter();
  if (!NickNameCheck()) return;
  const QString name = Name();
  // The service lets everybody keep his name, but a card would be spent on it.
  if (NameChangeType() != 0 && name == UserInfoData::Inst().Self->userName)
    return SetNickNameTip(u"用户名已存在"_s, true);
  AskNameService(u"KOBACheckUserName"_s, name, {{u"checktype"_s, u"0"_s}}, this,
                 [this, name](const Args& args) {
                   const Json reply = NameServiceReply(args);
                   // Typing "abc" and then "abcd" sends two questions; the answer about "abc" no
                   // longer matches the field and is dropped. A name already sent off is skipped
                   // too, so a late check can't write over the outcome of the change.
                   if (!reply.IsMap() || name != Name() || name == sentName_)
                     return;  // no longer the question
                   const bool refused = reply["result"].ToInt() != 0;
                   SetNickNameTip(refused ? reply["resultstr"].ToText() : u"用户名可用"_s, refused);
                 });
}

void UIModifyNameView::OnBtnRandomClick() {
  // Not set silently, so the random name goes through OnInputChanged like a typed one.
  inputName->SetText(ToolTextHelper::GetRandomNick(u"V"_s, NicknameRules::kWidest));
}

void UIModifyNameView::OnBtnComfirmClick() {
  if (!NickNameCheck()) return;
  // Set before anything is sent, as the check of this same name may still be under way and its
  // answer must be ignored from now on.
  sentName_ = Name();
  if (NameChangeType() != 0) {
    proto::MobileUseItemRequest request;
    request.set_new_nickname(sentName_.toStdString());
    return Backpack::Inst().Use(Backpack::kRenameCard, request, btnConfirm,
                                [this](int errorCode) { ChangeCallBack(errorCode); });
  }
  const LoginInfo& account = Session::Inst().info;
  AskNameService(u"KOBAUpdateDirtyName"_s, sentName_,
                 {{u"accounttype"_s, QString::number(account.AccountType)},
                  {u"clienttype"_s, QString::number(account.ClientType)}},
                 this, [this](const Args& reply) { Confirm(reply); });
}

// A failure keeps the view open with a warning, which blocks the button until the text is changed
// to one that passes. Codes without a wording of their own are shown as the bare number.
void UIModifyNameView::ChangeCallBack(int errorCode) {
  if (errorCode != 0)
    return SetNickNameTip(errorCode == 1405 || errorCode == 1410 ? u"名称中含有敏感字符"_s
                          : errorCode == -1406                   ? u"用户名已存在"_s
                                                                 : QString::number(errorCode),
                          true);
  ForgetOwnName();
  UIManager::Inst().ShowCommonTipSmall(
      {.content = u"修改昵称成功"_s, .actionCommit = TidyUp{Guarded(this, [this] { Close(); })}});
}

void UIModifyNameView::Confirm(const Args& args) {
  constexpr int kNotNeeded = -15;
  const Json reply = NameServiceReply(args);
  // Without an answer the view stays open and the button usable, so the same name can be sent
  // again.
  if (!reply.IsMap()) return UIManager::Inst().ShowCommonTipSmall(u"网络连接超时，请稍后再试。"_s);
  const int result = reply["result"].ToInt();
  Log::Info(u"KOBAUpdateDirtyName result: %1 resultstr: %2"_s.arg(result).arg(reply["resultstr"].ToText()));
  if (result != 0 && result != kNotNeeded) return SetNickNameTip(reply["resultstr"].ToText(), true);
  Close();
  // The result -15 closes the view like a success, but the remembered name stays and no event is
  // fired.
  if (result != 0) return;
  // Forgotten before the event, so that a listener asking for the own name doesn't get the old
  // one.
  ForgetOwnName();
  Msgs::Inst().Fire(LoginEvent::CGI_LOGIN);
}
