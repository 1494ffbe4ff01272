// What the shop, record, broadcast, ranking, friend and mail services answer.
#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/vuz_log.h"
#include "net/codec/net_message.h"
#include "net/native/nexa_service.h"
#include "net/native/notification.h"
#include "ui/tips/message_box.h"

using namespace NEXAMessage;

namespace {
// A list with a nonzero iResultID ends in the log. The event is raised only for a list that
// succeeded, so its listeners get no sign of a failure.
void OnBroadcasts(const NativeRecord& record) {
  if (const int64_t result = record.Int("iResultID"))
    return Log::Error(u"NEXAToVanta.OnBroadcastList iResultID:%1"_s.arg(result));
  Tell(NEXAMessageEvnet::OnNEXABroadcastList, QVariant::fromValue(record));
}

// Any nonzero result ends here with a box for the player, and kClosed has a wording of its own. On
// success the voice rooms in the record are only logged; no event is raised in either case.
void OnBroadcastEntered(const NativeRecord& record) {
  constexpr int kClosed = 23409;
  const int64_t result = record.Int("iResultID");
  const QString line = u"OnBroadcastData ResultID: %1"_s.arg(result);
  Log::Info(line);
  VuzLog::ShowLog(line);
  if (result) return MessageBox::ShowBox(result == kClosed ? u"房间已关闭"_s : u"进房失败"_s);
  std::vector<NativeRecord> voiceRooms = record.Parts("astVoiceRoomStatus");
  // Stable, so rooms with the same iType keep the order in which the record lists them.
  std::ranges::stable_sort(voiceRooms, {}, [](const NativeRecord& room) { return room.Int("iType"); });
  for (const NativeRecord& room : voiceRooms)
    Log::Debug(MT::Live, u"voice room status %1"_s.arg(room.Int("iType")));
}

// Unlike OnBroadcasts this doesn't stop at a nonzero iResultID: the record goes out whatever the
// result, so a listener that depends on success has to read iResultID itself.
void OnShowInfo(const NativeRecord& record) {
  const NativeRecord source = record.Part("stShowSrc");
  Log::Info(u"OnFetchShowInfo iResultID %1 stShowSrc.iSvrID: %2 stShowSrc.iRoomID: %3 msg.iCurRound: %4"_s
                .arg(record.Int("iResultID"))
                .arg(source.Int("iSvrID"))
                .arg(source.Int("iRoomID"))
                .arg(record.Int("iCurRound")));
  Tell(NEXAMessageEvnet::OnNEXAOnFetchShowInfo, QVariant::fromValue(record));
}

// No screen shows a voice room, so its frames go no further than the log.
void OnVoiceRoomData(const NativeRecord& record) {
  // When the bytes can't be extracted as a frame, they are dropped without a line in the log.
  if (NetMessage frame; frame.extractFromBytes(record.Bytes("szCode")))
    Log::Debug(MT::Live, u"voice room frame %1"_s.arg(frame.msgTypeID()));
}

void OnVoiceRoomFetched(const NativeRecord& record) {
  // Only the fetched data has its result checked. Once that is 0 it goes the same way as the data
  // that comes unasked, since both records carry the frame in szCode.
  if (const int64_t result = record.Int("iResultID"))
    return Log::Error(u"OnNEXAMsgCallBack::SC_MARLOMSG_VOICEROOMDATA error. iResultID%1"_s.arg(result));
  OnVoiceRoomData(record);
}

// The home page's listeners expect the form of the full list, with one result for each broadcast.
void OnHomePageBroadcasts(const NativeRecord& home) {
  if (const int64_t result = home.Int("iResultID"))
    return Log::Error(u"OnFetchHomeBroadCast resultID: %1"_s.arg(result));

  // All shows of the home page are gathered in this one result, which is then repeated in the list
  // below. Its iShowType is set here and not taken from the home record.
  NativeRecord found(TFetchResult);
  found.Set("iShowType", 1);
  for (const char* field : {"iStartIndex", "iShowInfoNum", "iShowInfoTotalNum"})
    found.Set(field, home.Int(field));
  const int count = home.Count("astShowInfo");
  // Each show keeps its index, so the order of the home page survives.
  for (int i = 0; i < count; ++i) found.SetPart("astShowInfo", home.Part("astShowInfo", i), i);

  NativeRecord list(T2UMsgBroadcastList);
  // These fields have the same names in both records, so they are copied by name. The iResultID is
  // 0 by now, as anything else has returned above.
  for (const char* field : {"nTransparentLen", "iResultID", "iGameID", "iIsSplitPkg"})
    list.Set(field, home.Int(field));
  list.SetBytes("szTransparent", home.Bytes("szTransparent"));
  // The number of places that the record's type gives astFetchResult; it limits both the count and
  // the copies below.
  const int room = T2UMsgBroadcastList.Find("astFetchResult")->elements;
  list.Set("iShowTypeNum", std::min(count, room));
  // Every place gets the same full result. If the array had 10 places, 3 shows would make 3 equal
  // results with 3 shows each, while 12 shows would make 10 results and an iShowTypeNum of 10.
  for (int i = 0; i < std::min(count, room); ++i) list.SetPart("astFetchResult", found, i);
  Tell(NEXAMessageEvnet::OnNEXAHomePageBroadcastList, QVariant::fromValue(list));
}

void OnRelationRank(const NativeRecord& record) {
  for (const NativeRecord& player : record.Parts("astM_stRankInfo"))
    if (const int64_t uin = player.Int("dwM_uiUin"))
      VuzLog::ShowLog(u"uin=%1  iM_iRankIndex=%2"_s.arg(uin).arg(player.Int("iM_iRankIndex")));
  Tell(NEXAMessageEvnet::OnNEXARankList, QVariant::fromValue(record));
}

void OnWebKey(const NativeRecord& record) {
  // Kept in the session, where later readers find it. No event is raised, so nobody is told that
  // it changed, and the log line says that a key came without showing it.
  Session::Inst().szWebsKey = record.Text("szKey");
  Log::Info(u"NEXA SET WebSkey"_s);
}

// Goes out on Msgs under its name and not through Tell, so those who listen on the dispatcher
// don't hear of it. They get the Result as an int, not the record.
void OnFeedBackSent(const NativeRecord& record) {
  Msgs::Inst().Fire(u"OnNEXSendFeedBack"_s, MakeArgs(int(record.Int("Result"))));
}

void OnMailNum(const NativeRecord& record) {
  constexpr int kMailService = 36902;
  // Only the mail service's own count falls to the duty. A count with another nServerTag reaches
  // just the listeners of the event.
  if (record.Int("nServerTag") == kMailService) Charge(NEXADuty::MailNum, QVariant::fromValue(record));
  Tell(NEXAMessageEvnet::OnNEXAMailNum, QVariant::fromValue(record));
}

// The duty goes first, so that its one listener can take the mails in before the event sends
// everybody else to look at them.
void OnMails(const NativeRecord& record) {
  Charge(NEXADuty::AddMail, QVariant::fromValue(record));
  Tell(NEXAMessageEvnet::OnNEXAMessageInfo, QVariant::fromValue(record));
}

// The counterpart of OnMails: the duty charged here makes a change pending, and the AddMail
// charged there ends it. The duty gets just the number in nMessageType, while the event carries
// the whole record.
void OnMailChanged(const NativeRecord& record) {
  Charge(NEXADuty::MailChanged, int(record.Int("nMessageType")));
  Tell(NEXAMessageEvnet::OnNEXAMessageChange, QVariant::fromValue(record));
}

void OnEncryptedTokens(const NativeRecord& record) {
  // The stars stand in place of the two values, which keeps them out of the log.
  Log::Info(u"rsp.openIDRSA: *** rsp.accessTokenRSA: ***"_s);
  // The listener can tell the two texts apart only by their place, so the open id must stay first
  // and the access token second.
  Charge(NEXADuty::EncryptedTokens, QStringList{record.Text("openIDRSA"), record.Text("accessTokenRSA")});
}
}  // namespace

// One of the tables in which FindNotification looks up an id. A row gives the id with its name,
// the type to read the record as, the handler, and the labels and fields to log. A null type means
// that of an empty NativeRecord. A row without a handler is only logged; one with a handler but no
// fields is handled without a line from Handle().
std::span<const Notification> FeatureNotifications() {
  using enum NEXAMessageEvnet;
  // Static, because the returned span and the pointers that FindNotification keeps both refer to
  // these rows after the call is over.
  static const Notification all[] = {
      {NOTIFICATION(OnGetBeanAndDiamond), nullptr},
      {NOTIFICATION(OnGoodsPay),
       &T2UMsgGoodsBuyRsp,
       Raise(OnNEXAGoodsBuy),
       {{"OnNEXAMsgCallBack::OnGoodsPay result is ", "result"}}},
      {NOTIFICATION(OnFetchMyItem),
       &T2UMsgMyItemRsp,
       Raise(OnNEXAFetchMyItem),
       {{"OnNEXAMsgCallBack::OnFetchMyItem resout is ", "resout"}}},
      {NOTIFICATION(OnOpenChest),
       &T2UMsgOpenChestRsp,
       Raise(OnNEXAOpenChest),
       {{"OnNEXAMsgCallBack::OnOpenChest result is ", "result"}}},
      {NOTIFICATION(OnFitonItem),
       &T2UMsgUpdateFitonitemRsp,
       Raise(OnNEXAFitonItem),
       {{" result is ", "result"}, {" count is ", "nCount"}}},

      {NOTIFICATION(NotifyQueryPlayerChess), &T2UMsgQueryPlayerChess,
       [](const NativeRecord& record) {
         // One answer serves two events, and both carry the same record.
         Tell(OnNEXAQueryPlayerChess, QVariant::fromValue(record));
         Tell(OnNEXAFuPanGetCurChess, QVariant::fromValue(record));
       }},
      {NOTIFICATION(NotifyQueryFavoriteChess), &T2UMsgQueryFavoriteChess, Raise(OnNEXAQueryFavoriteChess)},
      {NOTIFICATION(NotifyAddFavoriteChess), &T2UMsgAddFavoriteChess, Raise(OnNEXAAddFavoriteChess)},
      {NOTIFICATION(NotifyCancelFavoriteChess), &T2UMsgCancelFavoriteChess, Raise(OnNEXACancelFavoriteChess)},

      {NOTIFICATION(OnBroadcastList), &T2UMsgBroadcastList, OnBroadcasts},
      {NOTIFICATION(OnBroadcastData), &T2UMsgBroadcastDataPara, OnBroadcastEntered},
      {NOTIFICATION(NotifyBroadcastData), &T2UMsgNotifyBroadcastDataPara},
      {NOTIFICATION(OnBroadcastTalk), &T2UMsgBroadcastTalkPara, Raise(OnNEXABroadcastTalkData)},
      {NOTIFICATION(NotifyBroadcastTalk), &T2UMsgNotifyBroadcastTalkPara,
       Raise(OnNEXANotifyBroadcastTalkData)},
      {NOTIFICATION(OnFetchShowInfo), &T2UMsgFetchShowInfoPara, OnShowInfo},
      {NOTIFICATION(NotifyTransparentData), &T2UMsgNotifyTransparentData},
      {NOTIFICATION(OnSearchBroadcast), &T2UMsgSearchBroadcast, Raise(OnNEXAWatchChessSearchData)},
      {NOTIFICATION(OnFetchHomeBroadCast), &T2UMsgHomePageBroadcastList, OnHomePageBroadcasts},
      {NOTIFICATION(SC_Notify_Broadcast_KickOut),
       &T2UNotify_Broadcast_KickOut,
       [](const NativeRecord& record) {
         // Told under the adapter's own id, because NEXAMessageEvnet has no value for it. Raise
         // takes only that enum, hence the lambda.
         Tell(NEXAToVanta::SC_Notify_Broadcast_KickOut, QVariant::fromValue(record));
       },
       {{" iReason: ", "iReason"}, {" dwUin: ", "dwUin"}, {" iTipsLen: ", "iTipsLen"}}},
      {NOTIFICATION(SC_MARLOMSG_VOICEROOMDATA), &T2UMsgRspFetchVoiceRoomDataPara, OnVoiceRoomFetched},
      {NOTIFICATION(SC_MARLOMSG_NotifyVoiceRoomStatus), &T2UMsgNotifyVoiceRoomStatus},
      {NOTIFICATION(SC_MARLOMSG_NotifyVoiceRoomData), &T2UMsgNotifyVoiceRoomData, OnVoiceRoomData},

      {NOTIFICATION(OnGetWebSkey), &T2UMsgRspGetString, OnWebKey},
      {NOTIFICATION(NotifySendFeedBack), &T2UMsgSendFeedBack, OnFeedBackSent},
      {NOTIFICATION(OnGetRSAEncodeData), &T2UMsgRSA, OnEncryptedTokens},
      {NOTIFICATION(NEXA_RSP_GetApiroSupportSHA1), &NEXA_RSP_COMMON_DATA},

      {NOTIFICATION(NotifyMailNum),
       &T2UMsgMailNum,
       OnMailNum,
       {{"OnNEXAMsgCallBack::NotifyMailNum nServerTag is ", "nServerTag"}, {" nMsgNum is ", "nMsgNum"}}},
      {NOTIFICATION(NotifyMessageInfo), &T2UMsgMessageInfo, OnMails},
      {NOTIFICATION(NotifyMessageChange), &T2UMsgMessageChange, OnMailChanged},

      {NOTIFICATION(OnRelationRank), &T2UMsgRelationRank, ::OnRelationRank},
      {NOTIFICATION(OnFetchRelationChain), &T2UMsgFetchRelationChain, Raise(OnNEXAFetchRelationChain)},
      {NOTIFICATION(OnGiveDonnerPara), &T2UMsgGiveDonnerPara},
      {NOTIFICATION(OnRelationRankExtInfo), &T2UMsgRelationRankExtInfo, Raise(OnNEXARelationRankExtInfo)},
      {NOTIFICATION(OnFetchDateList), &T2UMsgFetchDateList, Raise(OnNEXAFetchDateList)},
      {NOTIFICATION(OnOperateFriend), &T2UMsgOperateFriend, Raise(OnNEXAOperateFriend)},
      {NOTIFICATION(OnFetchFriendRequest), &T2UMsgFetchFriendRequest, Raise(OnNEXAFetchFriendRequest)},
      {NOTIFICATION(OnFriendOperateSwitch), &T2UMsgFriendOperateSwitch, Raise(OnNEXAFriendOperateSwitch)},
      {NOTIFICATION(OnNotifyFriendMsg), &T2UMsgNotifyFriendMsg, Raise(OnNEXANotifyFriendMsg)},
      {NOTIFICATION(OnTransToClientMsg),
       &T2UMsgTransToClientMsg,
       Raise(OnNEXATransToclientMsg),
       {{"OnTransToClientMsg result: ", "nResultID"}}},
      {NOTIFICATION(OnNotifyTransToClientMsg), &T2UMsgNotifyTransToClientMsg,
       Raise(OnNEXANotifyTransToClientMsg)},
      {NOTIFICATION(OnQuerySingleMirror), &T2UMsgQuerySingleMirror, Raise(OnNEXAQuerySingleMirror)},
  };
  return all;
}
