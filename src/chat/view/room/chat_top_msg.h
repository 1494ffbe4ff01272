#pragma once

#include "chat/view/input/chat_control.h"
#include "ui/kit/controls.h"

// The banner above a chat with the room's pinned message; pressing it follows the message's link.
class ChatTopMsg : public UIButton {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textContent)
  UI_VALUE(bool, linked, Linked, false)

 public:
  explicit ChatTopMsg(QObject* parent = nullptr) : UIButton(parent) {
    Hide();
    textContent->SetRich(true);
    OnClick(this, [this] { ChatControl::OpenLink(content_); });
  }

  void SetTopMsg(const QString& content) {  // empty: hides it
    content_ = content;
    SetVisible(!content.isEmpty());
    SetLinked(ChatControl::HasLink(content));
    textContent->SetText(ChatControl::NoticeText(content));
    textContent->SetColor(Linked() ? ChatControl::kLinkColor.name() : QString());
  }

 private:
  QString content_;
};
