#pragma once

#include <QObject>

#include <deque>
#include <map>
#include <set>
#include <vector>

#include "chat/messages/privatechat.pb.h"
#include "engine/singleton.h"
#include "state/user.h"

// The signed-in player's private conversations: the list, the histories that were loaded, what is unread, and
// who is the current partner. Only the list of deleted partners outlives the run.
class ShortMessageData : public QObject, public SingletonBase<ShortMessageData> {
  Q_OBJECT

 public:
  using PrivateUser = proto::privatechat::PrivateUser;
  using TargetInfo = proto::privatechat::TargetInfo;
  using Message = proto::privatechat::ChatInfo;
  using History = std::deque<Message>;  // the newest first

  void Init();
  void Clear();  // at log-out

  std::vector<PrivateUser> listChatInfos;
  std::vector<PrivateUser> listChatInfos_New;  // opened from a profile; the server doesn't know them yet
  std::map<qint64, History> dicChatPlayers;
  std::map<qint64, int> UnReadDic;
  std::vector<std::pair<qint64, qint64>> RefuseDic;  // who was deleted a moment ago, and when
  int FreeCount = 0, CostCoin = 0, SendedCount = 0;
  int TotalPrivateNum = 0;
  QString MyLastChat;
  Message MyLastChatInfo;

  // --- The current partner ---
  qint64 curChatid = 0;
  QString curTalkName = QStringLiteral("苍隼玩家"), avator_url;
  int gender = 1;
  void MakeCurrent(const TargetInfo& partner);
  const History* curPlayerChatlist() const;  // none until it is loaded
  void ShowChatlist();                       // UpdatePrivateChat tells when it can be shown
  void GetShorMessages(int page = 0);        // always the newest page
  void GetEarlierMessages();                 // the page before what is loaded
  bool HasEarlier() const;
  void DeletePrivateUser();

  // --- Conversations ---
  PrivateUser* Find(qint64 uid);
  static PrivateUser ChangeType(const User& player);
  void SaveNew(const PrivateUser& user);  // puts it on top, and makes it current
  // `known` is the newest message that was known when a page of the server's was asked for.
  void AddPlayers(const google::protobuf::RepeatedPtrField<PrivateUser>& fromServer, qint64 known);
  qint64 NewestListed() const;
  bool IsNew(qint64 uid) const;
  void RemoveNew(qint64 uid);
  static void SortList(std::vector<PrivateUser>& list);
  bool AddToHistory(const Message& chat);                    // if that is loaded, and doesn't have it
  using Page = google::protobuf::RepeatedPtrField<Message>;  // the newest first
  void TakeNewest(qint64 partner, const Page& page, qint64 known);
  qint64 NewestOf(qint64 partner) const;                   // that is loaded; 0: none
  bool IsEarlier(qint64 partner, const Page& page) const;  // than that
  void AddEarlier(qint64 partner, const Page& page);
  void UpadateMessageList(const Message& chat, bool alreadyRead);
  static qint64 PartnerOf(const Message& chat);

  // --- What is unread ---
  void GetAllNoReadNum();
  void MarkRead(qint64 uid);  // the loaded history, here and at the server
  void UpadateBtnRedPoint();
  void SetTotalPrivateNum(int total);
  int UnreadPartners() const;
  bool IsRefused(qint64 uid);
  void Forgive(qint64 uid);  // who writes again after his conversation was deleted counts again

 signals:
  void ListChanged();  // the server's list came, or the order or a last message changed
  void EarlierCame(qint64 partner, int count);  // at the old end of his history

 private:
  void SaveRefused() const;

  std::set<qint64> whole_;  // whose history is loaded to its beginning
};
