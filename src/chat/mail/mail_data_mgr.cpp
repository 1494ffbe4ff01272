/*
 * Keeps a list of mails and an unread count, both fed by adapter notifications once Init() has
 * subscribed. A delivered list replaces the stored one and lowers the change flag; a differing
 * count or a change notice raises it again. Positions shift when a mail is deleted, so callers
 * that hold on to a mail should keep its id, which is resolved by a linear search.
 */
#include "chat/mail/mail_data_mgr.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"
#include "net/native/nexa_service.h"

MailInfo::MailInfo(const NativeRecord& record)
    : m_MailData(record),
      nMsgID(static_cast<int>(record.Int("nMsgID"))),
      strTitle(record.Text("strTitle")),
      strDec(record.Text("strDec")),
      nBirthTime(record.Text("nBirthTime")),
      nButtonType(static_cast<int>(record.Int("nButtonType"))),
      nButtonInfo(record.Text("nButtonInfo")),
      nButtonAct(static_cast<int>(record.Int("nButtonAct"))),
      strCgiURL(record.Text("strCgiURL")) {
  Log::Info(u"mail birthTime"_s + nBirthTime);
}

void MailDataMgr::Init() {
  Dispatcher& adapter = *NEXAService::Inst().dispatcher;
  adapter.Add(NEXADuty::MailNum, this, [this](const QVariant& count) {
    SetServerMailNumInfo(count.value<NativeRecord>());
    // Reads the count back out of the record stored just before, so the two calls cannot be
    // swapped.
    SetMailNum(ServerMailCount());
  });
  adapter.Add(NEXADuty::AddMail, this, [this](const QVariant& list) {
    AddMail(list.value<NativeRecord>(), true);
    SetMailChange(false);
  });
  adapter.Add(NEXADuty::MailChanged, this, [this](const QVariant& type) {
    SetLastMailChangeType(type.toInt());
    SetMailChange(true);
  });
  adapter.Add(NEXADuty::MailRead, this, [this](const QVariant&) { ReduceMailNum(); });
}

bool MailDataMgr::SetMailNum(int num) {
  // Only raises the flag: a repeated equal count leaves an earlier change standing.
  m_bMailChang |= num != m_nMailNum;
  m_nMailNum = num;
  return m_bMailChang;
}

void MailDataMgr::AddMail(const NativeRecord& list, bool bReplaceAll) {
  if (bReplaceAll) ClearMailAll();
  for (const NativeRecord& record : list.Parts("arrMsg")) AddMail(record);
}

void MailDataMgr::AddMail(const MailInfo& mail) {
  if (const int index = FindMail(mail.nMsgID); index >= 0)
    m_MailList[index] = mail;
  else
    m_MailList.push_back(mail);
}

int MailDataMgr::FindMail(int id) const {
  const auto found = std::ranges::find(m_MailList, id, &MailInfo::nMsgID);
  return found == m_MailList.end() ? -1 : static_cast<int>(found - m_MailList.begin());
}

// The range check also takes the -1 of FindMail(), so GetMailByID() answers nullopt for an unknown
// id.
std::optional<MailInfo> MailDataMgr::GetMail(int index) const {
  return index >= 0 && index < GetMailCount() ? std::optional(m_MailList[index]) : std::nullopt;
}

bool MailDataMgr::DelMail(int index) {
  // An unknown id arrives here as -1 and deletes nothing.
  if (index < 0 || index >= GetMailCount()) return false;
  m_MailList.erase(m_MailList.begin() + index);
  return true;
}
