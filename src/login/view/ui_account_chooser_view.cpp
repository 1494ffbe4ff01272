#include "login/view/ui_account_chooser_view.h"

#include <QRandomGenerator>

#include "engine/literals.h"
#include "ui/ui_manager.h"

void UIAccountChooserView::Create() {
  UIBase::Create();
  inputName->SetCharacterLimit(24);
  btnEnter->SetInteractable(false);
  inputName->OnChange(this,
                      [this](const QString& text) { btnEnter->SetInteractable(!text.trimmed().isEmpty()); });
  inputName->OnSubmit(this, &UIAccountChooserView::Choose);
  btnEnter->OnClick(this, [this] { Choose(inputName->Text()); });
  accounts->OnPress(this, [this](int index, const QString& what) {
    const QString name = accounts->Value(index, "name").toString();
    if (what != u"forget") return Choose(name);
    // Forgetting removes the row but answers nothing; the dialog stays open.
    question_->forget(name);
    accounts->Remove(index);
  });
}

void UIAccountChooserView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  Answer({});  // an older question
  question_ = Arg<AccountQuestionPtr>(args, 0);
  if (!question_) return;
  const bool isGuest = question_->channel == u"Guest";
  textTitle->SetText(isGuest ? u"游客登录"_s : question_->channel + u" 账号登录"_s);
  accounts->Clear();
  for (const QString& name : question_->remembered) accounts->Add(QVariantMap{{"name", name}});
  // A guest has no account whose name he could know: he keeps the one that this device has given him.
  const QString given = question_->remembered.isEmpty()
                            ? u"游客%1"_s.arg(QRandomGenerator::global()->bounded(1000, 10000))
                            : question_->remembered.constFirst();
  // A guest without a remembered name is offered one with a number from 1000 to 9999, as the upper
  // bound is excluded.
  inputName->SetText(isGuest ? given : QString());
  inputName->Focus();
}

void UIAccountChooserView::Choose(const QString& name) {
  if (name.trimmed().isEmpty()) return;
  Answer(name);
  UIManager::Inst().HideUI(this);
}

// question_ is cleared before done runs, so the Answer({}) from OnHide after a choice finds
// nothing and done is called once.
void UIAccountChooserView::Answer(const QString& name) {
  if (const auto question = std::exchange(question_, nullptr)) question->done(name);
}

void UIAccountChooserView::OnHide() {
  UIBase::OnHide();
  Answer({});
}
