// The replies of web services: of those that the adapter performs and of those that the client asks itself.
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "foundation/vuz_log.h"
#include "http/cgi/cgi_maker.h"
#include "net/native/nexa_service.h"
#include "net/native/notification.h"
#include "net/net_hooks.h"
#include "state/global_model.h"
#include "state/player_login_data_mgr.h"
#include "state/user_info_data.h"
#include "ui/tips/message_box.h"

using namespace NEXAMessage;

namespace {
// A result of 0 means success throughout, so a reply that failed needs some other number in its
// result field. The handlers for purchases and read mail use -404 instead.
constexpr int kNoReply = 404;

// Status and body of one relayed reply, taken out of the record's fields nHttpCode and bData, so
// that the handlers below needn't know the record.
struct WebReply {
  int status;
  QByteArray data;

  explicit WebReply(const NativeRecord& record)
      : status(int(record.Int("nHttpCode"))), data(record.Bytes("bData")) {}

  // Only 200 counts. Another status of the 2xx range, such as 204, is treated as a failed reply.
  bool Arrived() const { return status == 200; }
  QString Text() const { return QString::fromUtf8(data); }
  // The number to report once a reply is known to have failed. 503 stays 503. 0 becomes 404,
  // because it would read as success, and so does 200, which gets here when the reply arrived but
  // held no result.
  int FailureCode() const { return Arrived() || status == 0 ? kNoReply : status; }
};

// Whether a reply says how the service went. One that doesn't reads as 0, which would pass for success.
bool HasResult(const ReplyText& reply, const char* key) {
  // The value is asked for as text, as only this tells a missing key from a real 0. An empty text
  // counts as missing too.
  const Json map = JsonGetters::ReadObject(reply.text);
  return !JsonGetters::GetJsonString(map, QString::fromLatin1(key)).isEmpty();
}

// Reads a reply; one that failed on its way or has no result gets `failure` for one.
template <class T>
T Read(const WebReply& reply, void (*parse)(const ReplyText&, T&), int32_t std::type_identity_t<T>::*result,
       const char* resultKey, int failure = kNoReply) {
  // T is deduced from the parser alone; type_identity keeps the member pointer out of the
  // deduction, so a field inherited from a base class fits as well.
  T record;
  // Parsing comes before the check, and only the result field is overwritten afterwards. A reply
  // with status 500 and a body whose result is 0 thus ends with `failure` as its result, while the
  // other fields keep what the parser found.
  parse(reply.data, record);
  if (!reply.Arrived() || !HasResult(reply.data, resultKey)) record.*result = failure;
  return record;
}

using Handler = std::function<void(const WebReply&)>;

// A row for the notification of a relayed web service.
Notification Service(NEXAToVanta id, const char* name, Handler handle,
                     const char* statusLabel = " nHttpCode: ") {
  // The handler is captured by value, because the row stays in the table of WebReplies long after
  // this call has returned.
  return {id,
          name,
          &T2UMsgCGIRsp,
          [handle](const NativeRecord& record) { handle(WebReply(record)); },
          {{statusLabel, "nHttpCode"}}};
}

// The service whose reply is read into a record and handed on.
template <class T>
Handler Parsed(void (*parse)(const ReplyText&, T&), int32_t std::type_identity_t<T>::*result,
               const char* resultKey, NEXAMessageEvnet event) {
  // Listeners hear of failures too, with 404 in the result field. The lambda keeps the pointer
  // resultKey, not its text, so pass a string literal or something that lives as long.
  return
      [=](const WebReply& reply) { Tell(event, QVariant::fromValue(Read(reply, parse, result, resultKey))); };
}

// The service whose reply is handed on as text, when it arrived.
template <class E>
Handler AsText(E event) {
  // A template because the events come from two enums, NEXAMessageEvnet and NEXAToVanta. A failed
  // reply is dropped without a word to the listeners, unlike in Parsed.
  return [event](const WebReply& reply) {
    if (reply.Arrived()) Tell(event, reply.Text());
  };
}

// Settles a purchase in three steps: the two result fields become one, goods that need a new login
// end in a message box, and for the rest the listeners are told before the balance in Self is
// updated.
void OnItemBought(const WebReply& reply) {
  auto bought = Read(reply, CGIMaker::ParserBuyItemByDiamond, &MsgCGIBuyItemByDiamond::ret, "result", -404);
  Log::Info(u"OnNEXAMsgCallBack::OnCGIGetDiamond buyitem.ret is :%1"_s.arg(bought.ret));
  // The record has two result fields, and a non-zero reslut wins: ret 0 with reslut 5 gives 5.
  // When reslut is 0, ret stands, including the -404 of a failed reply. The log line above shows
  // ret as it was before this.
  if (bought.reslut != 0) bought.ret = bought.reslut;
  // Both ends belong to the range, which makes four goods: 369030010, 369030011, 369030012 and
  // 369030013.
  const bool needsNewLogin = bought.goodsindex >= 369030010 && bought.goodsindex <= 369030013;
  if (bought.ret == 0 && needsNewLogin) {
    // The button is ignored: whichever one leads to this callback, the player is logged out.
    const auto logOut = [](BaseBox::EnumButtonClick) { return NEXAService::Inst().LogOut(0) != 0; };
    // Returning here skips everything below, so for these goods neither the purchase event nor the
    // new balance goes out.
    return MessageBox::ShowBox(u"提示"_s, u"购买成功，需要重新登录才能生效"_s, logOut);
  }
  Tell(NEXAMessageEvnet::OnNEXACGIBuyItemByDiamond, QVariant::fromValue(bought));
  // Failed purchases have been told to the listeners by now, but must not touch the balance.
  if (bought.ret != 0) return;

  User& self = *UserInfoData::Inst().Self;
  // The limits differ: a leftbean of 0 leaves the old amount in place, while a leftdiamond of 0 is
  // taken over. With both at 0, vespMoney stays and diamond becomes 0.
  if (bought.leftbean >= 1) self.vespMoney = bought.leftbean;
  if (bought.leftdiamond >= 0) self.diamond = bought.leftdiamond;
  VuzLog::ShowLog(u"buyitem.leftbean=%1 info.beanNumber=%2"_s.arg(bought.leftbean).arg(self.vespMoney));
  // Sent from Self rather than from the reply, so an amount that the reply didn't change goes out
  // with its old value. It has to follow the two updates above.
  Tell(NEXAMessageEvnet::OnNEXABeanAndDiamond,
       QVariant::fromValue(BeanDiamandInfo{self.vespMoney, int(self.diamond)}));
  Tell(NEXAMessageEvnet::GetBeanAndDiamond);
  Log::Info(
      u"OnNEXAMsgCallBack::OnCGIBuyItemByDiamond beanNumber is :%1 diamondNumber is :%2"_s.arg(self.vespMoney)
          .arg(self.diamond));
}

void OnRecordsFound(const WebReply& reply) {
  Log::Info(u"OnNEXAMsgCallBack::OnCGISearhChessBook: "_s + reply.Text());
  // The body is handed on unread. The result depends on the status alone, so a 200 with an
  // unusable body still goes out as 0.
  const MsgCGISearchChessBook found{reply.Arrived() ? 0 : kNoReply, reply.data};
  Tell(NEXAMessageEvnet::OnNEXACGIQueryPCChessManual, QVariant::fromValue(found));
}

// Listeners hear only of a record that was really downloaded. Of the failures, -3 alone is shown
// to the player; the others end in the log.
void OnRecordDownloaded(const WebReply& reply) {
  Log::Info(u"OnNEXAMsgCallBack::OnCGIDownloadPCChessManual "_s + reply.Text());
  const Json map = JsonGetters::ReadObject(reply.data);
  const int result = JsonGetters::GetJsonInt(map, u"result"_s);
  // Tested before the status, so the player sees the message even if -3 came with a status other
  // than 200. The box that is open is closed first to make room for this one.
  if (result == -3) {
    NetHooks::Inst().closeMessageBox();
    MessageBox::ShowBox(u"提示"_s, u"棋谱读取失败"_s);
  }
  // The result alone isn't enough: a body without one reads as 0 and would pass as a record with
  // no content.
  if (result != 0 || !reply.Arrived() || !HasResult(reply.data, "result")) return;
  // The record is a string inside the reply's JSON. Listeners get just that string as UTF-8, not
  // the whole body as in OnRecordsFound.
  const QByteArray chess = JsonGetters::GetJsonString(map, u"chess"_s).toUtf8();
  Log::Info(u"chess data="_s + QString::fromUtf8(chess));
  Tell(NEXAMessageEvnet::OnNEXaCGIDownloadPCChessManual,
       QVariant::fromValue(MsgCGISearchChessBook{0, chess}));
}

void OnRecordDeleted(const WebReply& reply) {
  const auto deleted = Read(reply, CGIMaker::GetDeleteRecordChess, &DeleteRecordChessRsp::result, "result");
  Log::Info(u"deletechess.result:%1  deletechess.chessid: %2"_s.arg(deleted.result).arg(deleted.chessid));
  // This event has two kinds of payload: a DeleteRecordChessRsp from here, and the reply's plain
  // text when the client asked the service itself.
  Tell(NEXAMessageEvnet::OnNEXACGIRecordChess, QVariant::fromValue(deleted));
}

void OnFavorites(const WebReply& reply) {
  // Only logged. The text is handed on even after a failure, so listeners must cope with an empty
  // or foreign body.
  if (!reply.Arrived()) Log::Error(u"CGIQueryFavoriteChessListRsp nhttpCode error: %1"_s.arg(reply.status));
  Tell(NEXAMessageEvnet::OnNEXACGIGetFavoriteChessListRsp, reply.Text());
}

void OnFavoriteChanged(const WebReply& reply) {
  // Ends here on failure, in contrast to OnFavorites: listeners aren't told that the change didn't
  // go through.
  if (!reply.Arrived())
    return Log::Error(u"CGICollectOrCancelFavoriteChessListRsp nhttpCode error: %1"_s.arg(reply.status));
  Log::Info(u"CGICollectOrCancelFavoriteChessListRsp strData: "_s + reply.Text());
  Tell(NEXAMessageEvnet::OnNEXACGICollectOrCancelFavoriteChessRsp, reply.Text());
}

void TellRegistered(const MsgCGIRegisterPlayerInfo& player) {
  // resultstr is joined with + and not passed to arg(), so that a percent sign in the service's
  // text can't be taken for a placeholder.
  Log::Info(u"OnCGIRegisterPlayerInfo ret: %1 resultstr: "_s.arg(player.ret) + player.resultstr +
            u" uid: %1 uin: %2"_s.arg(player.uid).arg(player.uin));
  Tell(NEXAMessageEvnet::OnCGIRegisterPlayerInfo, QVariant::fromValue(player));
}

// Sets no failure code, so callers must sort out failed replies first. The relayed path asks for
// status 200 and readable JSON, the client's own path for a text that isn't empty.
void OnProfile(const ReplyText& reply) {
  MsgCGIChessPlayerInfo player;
  CGIMaker::PaserChessPlayerInfo(reply, player);
  Tell(NEXAMessageEvnet::OnNEXACGIQeruyChessPlayerInfo, QVariant::fromValue(player));
}

void OnLoginChecked(const WebReply& reply) {
  MsgCGICheckRegisterInfo info;
  CGIMaker::PaserCheckRegisterInfo(reply.data, info);
  Log::Info(u"OnCGICheckRegisterInfo ret: %1 uid: %2 uin: %3 resultstr: %4"_s.arg(info.ret)
                .arg(info.uid)
                .arg(info.uin)
                .arg(info.resultstr));
  // A check that failed on its way counts like a refusal: status 500 logs the player out even if
  // ret is 0.
  if (!reply.Arrived() || info.ret != 0) Msgs::Inst().Fire(eEventType::FORCE_LOG_OUT);
}

void OnStudyProgress(const WebReply& reply) {
  const auto progress =
      Read(reply, CGIMaker::PaserGetStudyProgress, &MsgCGIGetStudyProgress::ret, "ret", reply.FailureCode());
  Tell(NEXAMessageEvnet::OnNEXAIGetStudyProgress, QVariant::fromValue(progress));
}

MsgCGISelectDan TakeGrade(const WebReply& reply) {
  const auto grade = Read(reply, CGIMaker::PaserSelectDan, &MsgCGISelectDan::result, "result");
  // Read has put 404 into the result of a failed reply, so only a confirmed choice reaches the
  // player's own data.
  if (grade.result == 0) UserInfoData::Inst().Self->grade_old = grade.Dan;
  return grade;
}

void OnGradeSelected(const WebReply& reply) {
  const MsgCGISelectDan grade = TakeGrade(reply);
  Log::Info(u" OnCGISelectedDan result: %1"_s.arg(grade.result));
  Tell(NEXAMessageEvnet::OnNEXACGISelectedDan, QVariant::fromValue(grade));
}

// Tells no listener. The chosen grade takes effect only through what TakeGrade stores in Self.
void OnFirstGradeSelected(const WebReply& reply) {
  const MsgCGISelectDan grade = TakeGrade(reply);
  Log::Info(u"OnCGIRegisterSelectDan nHttpCode: %1, result:%2, QiLi:%3, Dan:%4"_s.arg(reply.status)
                .arg(grade.result)
                .arg(grade.QiLi)
                .arg(grade.Dan));
}

// Nobody waits for it; the reader tells the log.
void OnGuideProgress(const WebReply& reply) {
  MsgCGIGuide progress;
  CGIMaker::PaserGuideLearnRsp(reply.data, progress);
}

void OnBestRank(const WebReply& reply) {
  MsgCGIBestRank rank;
  // Done by hand instead of with Read, so that the body of a failed reply is never parsed: rank
  // then keeps its initial values except for the result.
  if (reply.Arrived()) CGIMaker::PaserBestRank(reply.data, rank);
  if (!reply.Arrived() || !HasResult(reply.data, "result")) rank.result = reply.FailureCode();
  // The view is looked at when the reply comes, not when it was asked for. If TotalServerDanRank
  // is open by then, the reply is dropped.
  if (AppData::Inst().viewKey != RankTypeKey::TotalServerDanRank)
    Tell(NEXAMessageEvnet::OnNEXARankList, QVariant::fromValue(rank));
}

// A read mail may have held a gift: balance and profile are fetched again.
void FetchSelfAgain() {
  Tell(NEXAMessageEvnet::GetBeanAndDiamond);
  const QueryPersonInfoStruct query{PlayerLoginDataMgr::Inst().GetLoginDataUin(), u"mail_read"_s};
  Tell(NEXAMessageEvnet::GetPersonInfo, QVariant::fromValue(query));
}

void OnGiftGiven(const WebReply& reply) {
  const auto gift = Read(reply, CGIMaker::PaserGivenDonner, &MsgCGIGivenDonner::result, "result");
  VuzLog::ShowLog(u"CGIGivenDonner%1--%2"_s.arg(reply.status).arg(gift.result));
  Tell(NEXAMessageEvnet::OnNEXACGIGivenDonner, QVariant::fromValue(gift));
}

// Shared by the two notifications of a read mail, which differ in their failure number: -404 for
// OnMailRead, the HTTP status or 404 for OnMessageRead.
CGIMailReaded ReadMailReply(const WebReply& reply, int failure) {
  const auto mail = Read(reply, CGIMaker::ParserCGIMailReaded, &CGIMailReaded::Result, "result", failure);
  Log::Info(u"OnNEXAMsgCallBack::OnCGIMailReaded mailReaded.Result: %1"_s.arg(mail.Result));
  return mail;
}

void OnMailRead(const WebReply& reply) {
  const CGIMailReaded mail = ReadMailReply(reply, -404);
  if (mail.Result == 0) {
    // Only this path makes the charge; OnMessageRead handles the same kind of reply without it.
    Charge(NEXADuty::MailRead);
    FetchSelfAgain();
  }
  // Told last and whatever the result, so that a failure reaches the listeners too.
  Tell(NEXAMessageEvnet::OnNEXAMessageReaded, QVariant::fromValue(mail));
}

void OnMessageRead(const WebReply& reply) {
  const CGIMailReaded mail = ReadMailReply(reply, reply.FailureCode());
  if (mail.Result == 0) {
    FetchSelfAgain();
    Tell(NEXAMessageEvnet::OnNEXAMessageChangeReq);
  }
  Tell(NEXAMessageEvnet::OnNEXAMessageReaded, QVariant::fromValue(mail));
}
}  // namespace

std::span<const Notification> WebReplies() {
  using enum NEXAMessageEvnet;
  // Gives the parser the plain signature that Parsed takes. T can't be deduced from a lambda,
  // which is why its row spells out Parsed<ReportAD>.
  const auto reportAD = [](const ReplyText& reply, ReportAD& record) { CGIMaker::ReportAD(reply, record); };
  // Static because the returned span only points at the rows. They are built once, on the first
  // call.
  static const Notification all[] = {
      Service(NOTIFICATION(OnCGIBuyItemByDiamond), OnItemBought),
      Service(NOTIFICATION(OnCGIMailReaded), OnMailRead, "OnNEXAMsgCallBack::OnCGIMailReaded nHttpCode:　"),
      Service(NOTIFICATION(OnCGIQueryPCChessManual), OnRecordsFound),
      Service(NOTIFICATION(OnCGIDownloadPCChessManual), OnRecordDownloaded),
      Service(
          NOTIFICATION(OnCGIQeruyChessPlayerInfo),
          [](const WebReply& reply) {
            Log::Info(u" OnCGIQeruyChessPlayerInfo msg.data: "_s + reply.Text());
            // Without status 200 and readable JSON nobody is told, so whoever asked for the
            // profile gets no failure event.
            if (reply.Arrived() && !JsonGetters::ReadObject(reply.data).IsNull()) OnProfile(reply.data);
          },
          " OnCGIQeruyChessPlayerInfo msg.nHttpCode: "),
      Service(NOTIFICATION(OnKOBAPlayerLoginByOpenParlo), OnLoginChecked),
      Service(NOTIFICATION(OnCGIRegisterPlayerInfo),
              [](const WebReply& reply) {
                // A failed reply goes the same way with ret 404, so listeners hear of it as well.
                TellRegistered(
                    Read(reply, CGIMaker::PaserRegisterPlayerInfo, &MsgCGIRegisterPlayerInfo::ret, "result"));
              }),
      Service(NOTIFICATION(OnCGIGetStudyProgress), OnStudyProgress),
      Service(NOTIFICATION(OnCGIPsuhStudyProgress),
              Parsed(CGIMaker::PaserPushStudyProgress, &MsgCGIPushStudyProgress::ret, "ret",
                     OnNEXAIPushStudyProgress)),
      Service(NOTIFICATION(OnCGIGetChessHeaderUrl),
              Parsed(CGIMaker::PaserGetChessHeaderUrl, &MsgCGIGetChessHeaderUrl::cgiresult, "CgiResult",
                     OnNEXACGIGetChessHeaderUrl)),
      Service(NOTIFICATION(OnCGISelectedDan), OnGradeSelected),
      Service(NOTIFICATION(OnCGIRegisterSelectDan), OnFirstGradeSelected),
      Service(NOTIFICATION(OnCGIDeleteRecorChess), OnRecordDeleted,
              "OnNEXAMsgCallBack::OnCGIGetChessHeaderUrl httpcode: "),
      Service(NOTIFICATION(CGIQueryFavoriteChessListRsp), OnFavorites),
      Service(NOTIFICATION(CGICollectOrCancelFavoriteChessListRsp), OnFavoriteChanged),
      Service(NOTIFICATION(OnCGIPushGuideLearnProgress), OnGuideProgress),
      Service(NOTIFICATION(OnCGIReportingData), [](const WebReply&) {}),
      Service(NOTIFICATION(NotifyMessageReaded), OnMessageRead,
              "OnNEXAMsgCallBack::OnCGIMailReaded nHttpCode: "),
      Service(NOTIFICATION(OnCGIGivenDonner), OnGiftGiven),
      Service(NOTIFICATION(OnCGIMsgBox),
              Parsed(CGIMaker::PaserMsgBox, &MsgCGIMsgBox::result, "result", OnNEXACGIMsgBox)),
      Service(
          NOTIFICATION(OnCGIRevAllDonner),
          Parsed(CGIMaker::PaserRevAllDonner, &MsgCGIRevAllDonner::result, "result", OnNEXACGIRevAllDonner)),
      Service(NOTIFICATION(OnCGIBestRank), OnBestRank),
      Service(NOTIFICATION(RSP_CGI_CallGMJudgeResult),
              Parsed(CGIMaker::ParseRSPCallGM, &Msg_CGI_RSO_CallGM::result, "result",
                     NEXAMessageEvnet::RSP_CGI_CallGMJudgeResult)),
      {NOTIFICATION(RSP_CGI_CallGMUncivilizedLanguage), nullptr,
       [](const NativeRecord&) { Tell(NEXAMessageEvnet::RSP_CGI_CallGMUncivilizedLanguage); }},
      Service(NOTIFICATION(Rsp_CGI_ReportAD),
              Parsed<ReportAD>(reportAD, &ReportAD::result, "result", RSP_CGI_ReportAD)),
      Service(NOTIFICATION(OnCGIRequest2PlayerInfo), AsText(NEXAMessageEvnet::OnCGIRequest2PlayerInfo)),
      Service(NOTIFICATION(OnCGIRequestBetHistory), AsText(NEXAToVanta::OnCGIRequestBetHistory)),
      Service(NOTIFICATION(OnCGIRequestMobileBetAwardFirstTime),
              AsText(NEXAToVanta::OnCGIRequestMobileBetAwardFirstTime)),
  };
  return all;
}

namespace {
// On the dispatcher and, for views, on Msgs.
void TellBoth(NEXAMessageEvnet event, const char* name, const QString& reply) {
  // The same text goes out twice, by event number and by name. The name must match what the views
  // registered for, as nothing checks it against the event.
  Tell(event, reply);
  Msgs::Inst().Fire(QString::fromLatin1(name), MakeArgs(reply));
}

void OnRegistered(const QString& reply) {
  MsgCGIRegisterPlayerInfo player;
  CGIMaker::PaserRegisterPlayerInfo(reply, player);
  // There is no HTTP status on this path, so a missing result is the only sign of failure. An
  // empty reply ends here with 404 too.
  if (!HasResult(reply, "result")) player.ret = kNoReply;
  TellRegistered(player);
}

void OnNameChecked(NEXAMessageEvnet event, const QString& label, const QString& reply) {
  // Serves both the name the player typed and the automatic one; only the event and the log label
  // differ.
  MsgCGIRegisterName name;
  CGIMaker::PaserRegisterName(reply, name);
  if (!HasResult(reply, "result")) name.ret = kNoReply;
  Log::Info(label + QString::number(name.ret) + u" resultstr: "_s + name.resultstr +
            u" uid: %1"_s.arg(name.uid));
  Tell(event, QVariant::fromValue(name));
}

void OnGiftReceived(const QString& reply) {
  MsgCGIRevDonner gift;
  CGIMaker::PaserRevDonner(reply, gift);
  if (!HasResult(reply, "result")) gift.result = kNoReply;
  // The reply is filled in last on purpose: in an earlier arg() its own percent signs could be
  // replaced by the values that follow.
  Log::Info(
      u"CGIRevDonner result: %1 ret.LeftNum: %2 respone: %3"_s.arg(gift.result).arg(gift.LeftNum).arg(reply));
  Tell(NEXAMessageEvnet::OnNEXAFriendMailReaded, QVariant::fromValue(gift));
}
}  // namespace

// Takes the answers to requests that the client made itself and picks the handler by the request's
// id. No HTTP status comes along: an empty text is the failure, and each case decides whether
// listeners hear of it.
void NEXAService::OnWWWHTTPCallBack(int requestId, const QString& reply) {
  const int code = reply.isEmpty() ? kNoReply : 0;
  if (code) Log::Error(u"OnWWWHTTPCallBack msgID: %1 respone is null"_s.arg(requestId));
  const auto tellFound = [&](NEXAMessageEvnet event) {
    Tell(event, QVariant::fromValue(SearchPlayerChessRsp{code, reply}));
  };

  using enum NEXAMessageEvnet;
  // The ids come from two enums but share this one switch, so their numbers must not collide.
  switch (requestId) {
    case int(NEXAToVanta::NotifyGameUICMD):
      Log::Info(u"OnLoginLoadingInfo: NotifyGameUICMD 85"_s);
      return Tell(OnloginLoadingInfo, 85);  // per cent of the loading bar
    case int(VantaToNEXA::CGIQueryPCChessManual):
      return tellFound(OnNEXACGIQueryPCChessManual);
    case int(VantaToNEXA::CGIDownloadPCChessManual):
    case int(VantaToNEXA::CGIDownloadPCChessRichCommentManual):
      // Nothing is done with these replies here; the cases keep them from being logged as
      // unhandled.
      return;
    case int(VantaToNEXA::CGIQeruyChessPlayerInfo):
      return code ? Log::Info(MT::QiPu, u"CGIQeruyChessPlayerInfo respone is null"_s) : OnProfile(reply);
    case int(VantaToNEXA::CGIRegisterPlayerInfo):
      if (code) Log::Error(u"OnCGIRegisterPlayerInfo: errorCode: %1"_s.arg(code));
      // Runs for an empty reply as well, so that listeners get their answer with ret 404.
      return OnRegistered(reply);
    case int(VantaToNEXA::CGICheckRegisterName):
      return OnNameChecked(OnCGICheckRegisterName, u"OnCGICheckRegisterName ret: "_s, reply);
    case int(VantaToNEXA::CGICheckAutoRegisterName):
      return OnNameChecked(OnCGICheckAutoRegisterName, u"OnCGICheckAutoRegisterName ret: "_s, reply);
    case int(VantaToNEXA::CGIRevDonner):
      return OnGiftReceived(reply);
    case int(VantaToNEXA::CGIRequestBetHistory):
      // Passed on even when empty, whereas the relayed reply with the same event is dropped if it
      // failed.
      return Tell(NEXAToVanta::OnCGIRequestBetHistory, reply);
    case int(VantaToNEXA::CGIQueryPCChessFavorite):
      Log::Info(u"请求到我的收藏"_s);
      return TellBoth(OnNEXACGIGetFavoriteChessListRsp, "OnNEXACGIGetFavoriteChessListRsp", reply);
    case int(VantaToNEXA::CGIDeleteRecordChess):
      return TellBoth(OnNEXACGIRecordChess, "OnNEXACGIRecordChess", reply);
    case int(VantaToNEXA::CGIAddFavoritaChess):
      return TellBoth(OnNEXACGICollectOrCancelFavoriteChessRsp, "OnNEXACGICollectOrCancelFavoriteChessRsp",
                      reply);
    case int(VantaToNEXA::CGICancelFavoritaChess):
      return tellFound(OnNEXACancelFavoriteChess);
    default:
      Log::Error(u"OnWWWHTTPCallBack msgID: %1 unhandle"_s.arg(requestId));
  }
}
