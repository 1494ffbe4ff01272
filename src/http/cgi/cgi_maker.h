#pragma once

#include <QDateTime>
#include <QMap>
#include <QString>

#include <functional>
#include <vector>

#include "http/cgi/bet_match_info.h"
#include "http/core/json_getters.h"
#include "platform/adapter/native_record.h"
#include "platform/adapter/nexa_payloads.h"

// A reply as it comes: text from our own exchanges, UTF-8 bytes from the adapter.
struct ReplyText {
  QString text;
  ReplyText(const QString& text) : text(text) {}
  ReplyText(const QByteArray& bytes) : text(QString::fromUtf8(bytes)) {}
};

// A support report, filled by the feedback view.
struct ApiroSupport {
  QString t, commentId, author;
  qint64 createTime = 0;
  QString title, content, GameVersion, DeviceName, APNTypeStr, Platform, uin, LandType, SystemVersion;
};

struct RegisterPlayerInfoStruct {
  QString openid, accessToken, accounttype;
  int clicenttype = 0;
  QString name;
  int faceid = 0;
  quint32 uin = 0, gameuin = 0;
};

// The catalogue of the client's web-service requests, and the readers of their replies.
//
// A request takes one of two ways. Those returning a NativeRecord are relayed: hand the record to the adapter
// with OnNEXAMessage(record); its answer is a T2UMsgCGIRsp under the record's subcmdId. Those that return
// nothing are sent at once; most hand their reply text, null when the exchange failed, to the reply handler
// with a message id.
//
// The readers (Paser…, Parser…) fill what a reply holds and leave defaults for the rest; they accept
// anything.
class CGIMaker : public JsonGetters {
 public:
  // Where replies with a message id go: NEXAService::OnWWWHTTPCallBack. The client sets it once.
  using ReplyHandler = std::function<void(int messageId, const QString& reply)>;
  static void SetReplyHandler(ReplyHandler handler);

  // --- Shared parameters and text forms
  static QString GetBaseParam();
  static QString ActivityCgiMake();
  static Json ActivityJsonMake();
  static QString GetBaseFriendMake();
  static QString GameQualityReport();  // address of the quality report

  static QString UrlEncode(const QString& text);  // every byte, letters too, and without leading zeros
  static std::optional<QString> UrlDecode(
      const QString& text);  // of a text that begins with "%"; none: odd escapes
  static QString ChessBookToBase64StringForUrl(const QByteArray& bytes);
  static QString ToBase64StringForUrl(const QByteArray& bytes);
  static QString FromUrlToBase64String(const QString& text);
  static QString urlMake(const QString& host, const std::vector<std::pair<QString, QString>>& params);
  static QMap<QString, QString> TryDeserialize(const QString& text);  // "a=1&b=2"

  // Reports the player's presence once a day; the client sets what the report is.
  static void IsSameDay(const QDateTime& now);
  static void SetStatesReporter(std::function<void()> report);
  static QDateTime ConvertLongToDateTime(qint64 seconds);
  static void ConvertDateTimeToLong(const QDateTime& time);  // keeps it as the day of the last report

  // --- Game records
  static void WWWSearchPlayerChessBookList(int type, qint64 lastCode, const QString& name);
  static void WWWSearchChessBookList(int type);
  static void WWWSearchChessBookList(int type, qint64 lastCode);
  static void WWWDownPlayerChessBook(const QString& ItemID, QObject* owner,
                                     std::function<void(const QString&)> done);
  static void WWWDownPlayerChessBookRichComment(const QString& ItemID);
  static void WWWGetFavoriteChessList(qint64 uid, const QString& openid, const QString& openkey,
                                      const QString& lastCode, int opttype);
  // opttype: "2" adds, "3" removes.
  static void WWWCollectOrClearFavoriteChess(qint64 uid, const QString& openid, const QString& openkey,
                                             const QString& chessid, const QString& opttype);
  static NativeRecord CollectOrClearFavoriteChess(qint64 uid, const QString& openid, const QString& openkey,
                                                  const QString& chessid, const QString& opttype);
  static void WWWDeleteRecord(quint32 selfuin, quint32 uid, int accounttype, int clienttype, int gameid,
                              int srctype, qint64 chessid);
  static NativeRecord DeleteRecordChess(quint32 selfuin, quint32 uid, int accounttype, int clienttype,
                                        int gameid, int srctype, qint64 chessid);
  static void WWWGetDeleteRecordChess(quint32 selfuin, quint32 uid, int accounttype, int clienttype,
                                      int gameid, int srctype, qint64 chessid);  // at the test host
  static void GetDeleteRecordChess(const ReplyText& reply, DeleteRecordChessRsp& record);
  static const QString& DownloadRespone();  // the reply of the last WWWDownPlayerChessBook

  // --- Betting
  static NativeRecord Request2PlayerInfoMake(const QString& roomID, const QString& whiteID,
                                             const QString& blackID);
  static void ParserResponse2PlayerInfo(const ReplyText& reply, CBetPlayerMatchInfo& white,
                                        CBetPlayerMatchInfo& black);
  static void WWWMyBetHistoryRequest(const QString& uid, int pageNumber);
  static NativeRecord MyBetHistoryRequest(const QString& uid, int pageNumber);
  static NativeRecord MobileBetAwardFirstTimeRequest();

  // --- Registration, players, grades, heads
  enum DAN_MODIFY { NEC_SELECT_DAN_NOT_SUPPORTED = 130000, NEC_SELECT_DAN_SUPPORTED = 130001 };

  static void CheckRegisterName(const QString& name, const QString& nickName, quint32 uid, QObject* owner,
                                std::function<void(const QString&)> done);
  static void RegisterPlayerInfo(const QString& openid, const QString& accessToken,
                                 const QString& accounttype, int clicenttype, const QString& name, int faceid,
                                 quint32 uid, quint32 gameuin);
  static void RegisterPlayerInfo(const RegisterPlayerInfoStruct& info, QObject* owner,
                                 std::function<void(const NEXAMessage::MsgCGIRegisterPlayerInfo&)> done);
  static void PaserRegisterPlayerInfo(const ReplyText& reply, NEXAMessage::MsgCGIRegisterPlayerInfo& record);
  static void PaserCheckRegisterInfo(const ReplyText& reply, NEXAMessage::MsgCGICheckRegisterInfo& record);
  static void PaserRegisterName(const ReplyText& reply, NEXAMessage::MsgCGIRegisterName& record);
  static void PaserSelectDan(const ReplyText& reply, NEXAMessage::MsgCGISelectDan& record);
  // Both set CanModifyGrade of the signed-in player and fire HALL_SCENE_UPDETE_CHANGE_GRADE_BTN_STATE.
  static void CheckCanModifySelfDuan();
  static void ModifySelfDuan(int new_dan);

  static void WWWFetchPCPlayerInfo(qint64 uid, const QString& name, int ClientType);
  static void PaserChessPlayerInfo(const ReplyText& reply, NEXAMessage::MsgCGIChessPlayerInfo& record);

  static NativeRecord GetChessHeaderUrlMake(quint32 selfuin, quint32 uin1, int account1, quint32 uin2,
                                            int account2);
  static void PaserGetChessHeaderUrl(const ReplyText& reply, NEXAMessage::MsgCGIGetChessHeaderUrl& record);
  static void GetPCChessHeaderUrlMake(qint64 id);  // sends its record itself
  static QString PaserGetPCChessHeaderUrl(const QByteArray& reply, NEXAMessage::MsgPCChessPlayerInfo& record);
  static QString GetHeadUrl(int faceid, qint64 id, const QString& url);
  static QString AvatarTransfer(int avatar, const QString& id, const QString& avatarMd5);
  static QString AvatarTransfer(quint32 id, int faceid);

  // --- Shop, mail, judgement, lessons, reports
  enum ResultID {
    ECRE_net_error = 404,
    ECRE_load_conf_failed = 20001,
    ECRE_query_friends_beans_failed = 20002,
    ECRE_query_can_present_beans_failed = 20003,
    ECRE_present_beans_failed = 20004,
    ECRE_present_add_msg_failed = 20005,
    ECRE_fetch_post_msg_info_failed = 20006,
    ECRE_fetch_post_msg_num_failed = 20007,
    ECRE_get_receive_count_friends_beans_failed = 20008,
    ECRE_express_goods_failed = 20009,
    ECRE_msg_has_read = 20010,
    ECRE_change_post_msg_failed = 20011,
    ECRE_msg_error = 20022,
  };

  static NativeRecord BuyItemByBeanMake();
  static NativeRecord BuyItemByDiamondMake(const QString& strParloProductID);
  static NativeRecord QueryMsgMailReadMake(const QString& strSrc, int nMsgid);
  static NativeRecord JudgeSituationMake(const QString& strSrc, const QString& strJudgeSituation);
  static NativeRecord GetStudyProgressMake();
  static NativeRecord PushStudyProgressMake(int studysection, int studynode, int studystep);
  static NativeRecord GuideLearnMake();
  static NativeRecord ReportingDataMake(int snsType, int snsSubType, int count);
  static NativeRecord ReportAD(int uin, int accounttype, int clienttype, int gameid, const QString& openid,
                               const QString& accesstoken, const QString& nick, int stamp,
                               const QString& qelogname, int sceneid, int reason1, const QString& roundid,
                               int beportnum, const QString& zrnick0, const QString& zruin0,
                               const QString& zropenid0);

  static void ParserQueryDiamond(const ReplyText& reply, NEXAMessage::MsgCGIQueryDiamond& record);
  static void ParserBuyItemByDiamond(const ReplyText& reply, NEXAMessage::MsgCGIBuyItemByDiamond& record);
  static void ParserCGIMailReaded(const ReplyText& reply, CGIMailReaded& record);
  static void PaserGetStudyProgress(const ReplyText& reply, NEXAMessage::MsgCGIGetStudyProgress& record);
  static void PaserPushStudyProgress(const ReplyText& reply, NEXAMessage::MsgCGIPushStudyProgress& record);
  static void PaserGuideLearnRsp(const ReplyText& reply, NEXAMessage::MsgCGIGuide& record);
  static void ReportAD(const ReplyText& reply, struct ::ReportAD& record);
  static void ParseRSPCallGM(const ReplyText& reply, NEXAMessage::Msg_CGI_RSO_CallGM& record);
  static void ParerJudgeSituation(const NativeRecord& judgement,
                                  CGIJudgeSituation& record);  // of a T2UMsgJudgement

  // --- Gifts, message box, ranks, support
  static NativeRecord GetGivenDonnerMake(quint32 RevUin);
  static NativeRecord GetMsgBoxMake();
  static NativeRecord GetRevAllDonnerMake();
  static NativeRecord GetBestRankMake(int start, int step, int rankid, const QString& extinfo);
  static void GetRevDonnerMake(int MsgID);
  static NativeRecord apiroSupport(const ApiroSupport& report);  // cut at 2048 bytes: limit the player's text
  static NativeRecord GetApiroSupportSign(const ApiroSupport& report);
  static ApiroSupport ApiroSupportDataCache;  // the report whose sign was asked for last

  static void PaserGivenDonner(const ReplyText& reply, NEXAMessage::MsgCGIGivenDonner& record);
  static void PaserRevDonner(const ReplyText& reply, NEXAMessage::MsgCGIRevDonner& record);
  static void PaserRevAllDonner(const ReplyText& reply, NEXAMessage::MsgCGIRevAllDonner& record);
  static void PaserMsgBox(const ReplyText& reply, NEXAMessage::MsgCGIMsgBox& record);
  static void PaserBestRank(const ReplyText& reply, NEXAMessage::MsgCGIBestRank& record);
};
