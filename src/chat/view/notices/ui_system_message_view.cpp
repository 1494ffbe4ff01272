/*
 * Shows one system notice in full and can delete it; OnShow keeps the notice in curNotice, from
 * which OnDelete later reads the id.
 */
#include "chat/view/notices/ui_system_message_view.h"

#include "chat/notices/system_notify_command.h"
#include "chat/room/peer_text.h"

void UISystemMessageView::Create() {
  UIBase::Create();
  btnDelete->OnClick(this, &UISystemMessageView::OnDelete);
}

void UISystemMessageView::OnShow(const Args& args, bool isResume) {
  constexpr int kLongestNotice = 4000;
  UIBase::OnShow(args, isResume);
  curNotice = Arg<proto::system_notice::Notice>(args, 0);
  textTitle->SetText(PeerName(curNotice.type_name()));
  // The limit of 4000 applies to the content alone; the title goes through PeerName.
  textContent->SetText(PeerText(curNotice.notice_content(), kLongestNotice));
}

void UISystemMessageView::OnDelete() {
  SystemNotifyCommand::DelSystemNotice({curNotice.notice_id()});
  Close();
}
