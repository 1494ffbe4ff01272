/*
 * Shows the stored system notices as rows and turns presses into requests to the server. Opening
 * the view asks the server for the list and at once draws what the store already holds; a refresh
 * event later draws it again. The rows are filled in the store's order, so a pressed row's index
 * is also the index into NoticeList().
 */
#include "chat/view/notices/ui_system_msg_list_view.h"

#include "chat/notices/system_notices_data.h"
#include "chat/notices/system_notify_command.h"
#include "chat/room/peer_text.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "foundation/tools/utility_tools.h"
#include "ui/ui_manager.h"

static QVariantMap SetNoticeItem(const SystemNoticesData::Notice& notice) {
  // Folding whitespace with simplified() lets a notice of several lines fit a single one: "a", two
  // line breaks and "b" become "a b".
  return {{u"title"_s, PeerName(notice.type_name())},
          {u"text"_s, PeerText(notice.notice_content()).simplified()},
          {u"time"_s, UtilityTools::GetDetailTime(notice.time())},
          {u"unread"_s, SystemNoticesData::Is(notice, SystemNoticesData::kUnread)}};
}

void UISystemMsgListView::Create() {
  UIBase::Create();
  textCountTip->SetText(LanguageManager::Inst().GetText(u"Sys_Notify_Max_Keep"_s, MakeArgs(maxNoticeCount)));
  btnReadAll->OnClick(this, &OnReadAll);
  btnDeleteRead->OnClick(this, &OnDeleteAllRead);
  itemPool->OnPress(this, [this](int index, const QString&) { OnItemClick(index); });
  Msgs::Inst().Reg(eEventType::SYSTEM_NOTICE_LIST_REFRESH, this, [this](const Args&) { SetNoticeList(); });
}

void UISystemMsgListView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  SystemNotifyCommand::GetSystemNoticeFlatListRequest();
  SetNoticeList();
}

void UISystemMsgListView::SetNoticeList() {
  std::vector<QVariantMap> rows;
  for (const auto& notice : SystemNoticesData::Inst().NoticeList()) rows.push_back(SetNoticeItem(notice));
  itemPool->Fill(rows);
}

void UISystemMsgListView::OnItemClick(int index) {
  const auto& notices = SystemNoticesData::Inst().NoticeList();
  // The store may have become shorter since the rows were drawn, so the index is checked against
  // the list as it is now.
  if (index >= std::ssize(notices)) return;
  // The copy stays valid even if the store's list changes while the window opens, and the id is
  // still needed after that.
  const SystemNoticesData::Notice notice = notices[index];
  UIManager::Inst().ShowUI(UIType::UISystemMessage, MakeArgs(notice));
  if (SystemNoticesData::Is(notice, SystemNoticesData::kUnread))
    SystemNotifyCommand::ReportReadSystemNoticeRequest({notice.notice_id()});
}

void UISystemMsgListView::OnReadAll() {
  SystemNotifyCommand::ReportReadSystemNoticeRequest(SystemNoticesData::Inst().UnReadNoticeIdList());
}

void UISystemMsgListView::OnDeleteAllRead() {
  SystemNotifyCommand::DelSystemNotice(SystemNoticesData::Inst().GetAllReadIdList());
}
