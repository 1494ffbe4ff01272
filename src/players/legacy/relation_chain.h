/*
 * Declares two static senders for the older friendship and a set of plain structs for its
 * parameters. The structs hold values and start at zero or empty, except OperateFriendRsp, whose
 * constructor asks for all its values and turns the raw buffer into text.
 */
#pragma once

#include <QByteArray>
#include <QString>

#include "net/transit/transit_commands.h"

// The older kind of friendship, on the transit link. No screen uses it and none of its answers is read; the
// follow list has taken its place.
class RelationChainCommands : public TransitCommands {
 public:
  static void AddFriendRequest(qint64 id);
  static void DelFriendRequest(qint64 id);
};

// The parameters of its operations.
namespace RelationChain {

struct FetchRelationChain {
  qint32 iReserver = 0, iFilterFlag = 0, iStartIndex = 0, iMaxFetchNum = 0;
};
struct BaseInfo_Ex {
  qint32 iPlatID = 0;
};
struct AuthInfo_Ex {
  // Set separately from szSkey; nothing here keeps the two in step.
  qint16 nSkeyLen = 0;
  QByteArray szSkey;
};
struct OnlineListEx {
  qint32 BeginIdx = 0, MaxFriendNum = 0, iReserver = 0;
};
struct DetailInfo {
  QString szName, szIcon;
};
// A struct in spite of its name, so the strings inside are constructed and destroyed in the
// ordinary way.
struct OperateInfoUnion {
  DetailInfo stDetailInfo;
};
struct OperateInfo {
  qint16 nType = 0, nLen = 0;
  OperateInfoUnion stOperateInfoUnion;
};
struct OperateFriend {
  qint32 iOperateType = 0;
  quint32 dwRequesterUin = 0, dwRequesterAccountType = 0, dwRecipientUin = 0, dwRecipientAccountType = 0;
  qint32 nType = 0;
};
struct FriendOperateSwitch {
  qint32 iOperateSwitchType = 0;
  quint32 dwBeAddedONOFF = 0;
};
struct OperateFriendRsp {
  // The length limits how many bytes of the buffer become text. With -1 the text is empty, though
  // iTransparentLength keeps the -1; a length beyond the end takes the whole buffer.
  OperateFriendRsp(qint32 length, const QByteArray& buffer, qint32 result, qint32 operation, quint32 relation,
                   quint32 accountType, quint32 requester, quint32 requesterAccountType, quint32 recipient,
                   quint32 recipientAccountType)
      : iTransparentLength(length),
        szTransparentBuffer(QString::fromUtf8(buffer.left(std::max(length, 0)))),
        iResultID(result),
        iOperateType(operation),
        dwRelationId(relation),
        dwAccountType(accountType),
        dwRequesterUin(requester),
        dwRequesterAccountType(requesterAccountType),
        dwRecipientUin(recipient),
        dwRecipientAccountType(recipientAccountType) {}

  qint32 iTransparentLength;
  // Decoded from UTF-8, so it can have fewer characters than iTransparentLength has bytes.
  QString szTransparentBuffer;
  qint32 iResultID, iOperateType;
  quint32 dwRelationId, dwAccountType, dwRequesterUin, dwRequesterAccountType, dwRecipientUin,
      dwRecipientAccountType;
};

}  // namespace RelationChain
