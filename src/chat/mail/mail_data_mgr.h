#pragma once

#include <QObject>

#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "platform/adapter/nexa_records.h"

// One mail of the lobby adapter, in text form.
struct MailInfo {
  explicit MailInfo(const NativeRecord& record);  // a MsgUIData

  NativeRecord m_MailData;
  int nMsgID;
  QString strTitle, strDec, nBirthTime;
  int nButtonType;
  QString nButtonInfo;
  int nButtonAct;
  QString strCgiURL;
};

// What the lobby adapter reports of the mail that came before the system notices. No screen shows it.
class MailDataMgr : public QObject, public SingletonBase<MailDataMgr> {
 public:
  static constexpr int kServerTag = 36902;
  static MailDataMgr& GetInstance() { return Inst(); }
  void Init();  // from here on it hears the adapter

  void SetServerMailNumInfo(const NativeRecord& record) { m_MailNumInfo = record; }
  int ServerTag() const { return static_cast<int>(m_MailNumInfo.Int("nServerTag")); }
  int ServerMailCount() const { return static_cast<int>(m_MailNumInfo.Int("nMsgNum")); }

  // --- The unread ones ---
  bool SetMailNum(int num);  // tells GetMailChange()
  int GetMailNum() const { return m_nMailNum; }
  void ReduceMailNum() { m_nMailNum -= m_nMailNum > 0; }

  // --- Whether the list may be out of date, and why ---
  void SetMailChange(bool flag) { m_bMailChang = flag; }
  bool GetMailChange() const { return m_bMailChang; }
  void SetLastMailChangeType(int type) { m_LastMailChange = type; }
  int GetLastMailChangeType() const { return m_LastMailChange; }

  // --- The list. A mail with a known id takes the old one's place. ---
  void AddMail(const NativeRecord& list, bool bReplaceAll);
  void AddMail(const NativeRecord& record) { AddMail(MailInfo(record)); }
  void AddMail(const MailInfo& mail);
  int GetMailCount() const { return static_cast<int>(m_MailList.size()); }
  int FindMail(int id) const;  // -1 when there is none
  std::optional<MailInfo> GetMail(int index) const;
  std::optional<MailInfo> GetMailByID(int id) const { return GetMail(FindMail(id)); }
  bool DelMail(int index);
  bool DelMailByID(int id) { return DelMail(FindMail(id)); }
  void ClearMailAll() { m_MailList.clear(); }

 private:
  NativeRecord m_MailNumInfo{NEXAMessage::T2UMsgMailNum};
  std::vector<MailInfo> m_MailList;
  int m_LastMailChange = 0, m_nMailNum = 0;
  bool m_bMailChang = true;
};
