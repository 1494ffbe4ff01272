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
constexpr int kNoReply = 404;

struct WebReply {
  int status;
  QByteArray data;

  explicit WebReply(const NativeRecord& record)
      : status(int(record.Int("nHttpCode"))), data(record.Bytes("bData")) {}

  bool Arrived() const { return status == 200; }
  QString Text() const { return QString::fromUtf8(data); }
  int FailureCode() const { return Arrived() || status == 0 ? kNoReply : status; }
};

// Whether a reply says how the service went. One that doesn't reads as 0, which would pass for success.
bool HasResult(const ReplyText& reply, const char* key) {
  const Json map = JsonGetters::ReadObject(reply.text);
  return !JsonGetters::GetJsonString(map, QString::fromLatin1(key)).isEmpty();
}

// Reads a reply; one that failed on its way or has no result gets `failure` for one.
template <class T>
T Read(const WebReply& reply, void (*parse)(const ReplyText&, T&), int32_t std::type_identity_t<T>::*result,
       const char* resultKey, int failure = kNoReply) {
  T record;
  parse(reply.data, record);
  if (!reply.Arrived() || !HasResult(reply.data, resultKey)) record.*result = failure;
  return record;
}

using Handler = std::function<void(const WebReply&)>;

// A row for the notification of a relayed web service.
Notification Service(NEXAToVanta id, const char* name, Handler handle) {
  return {id,
          name,
          &T2UMsgCGIRsp,
          [handle](const NativeRecord& record) { handle(WebReply(record)); },
          {{" nHttpCode: ", "nHttpCode"}}};
}

// The service whose reply is read into a record and handed on.
template <class T>
Handler Parsed(void (*parse)(const ReplyText&, T&), int32_t std::type_identity_t<T>::*result,
               const char* resultKey, NEXAMessageEvnet event) {
  return
      [=](const WebReply& reply) { Tell(event, QVariant::fromValue(Read(reply, parse, result, resultKey))); };
}

// The service whose reply is handed on as text, when it arrived.
template <class E>
Handler AsText(E event) {
  return [event](const WebReply& reply) {
    if (reply.Arrived()) Tell(event, reply.Text());
  };
}

void OnItemBought(const WebReply& reply) {
  auto bought = Read(reply, CGIMaker::ParserBuyItemByDiamond, &MsgCGIBuyItemByDiamond::ret, "result", -404);
  if (bought.reslut != 0) bought.ret = bought.reslut;
  const bool needsNewLogin = bought.goodsindex >= 369030010 && bought.goodsindex <= 369030013;
  if (bought.ret == 0 && needsNewLogin) {
    const auto logOut = [](BaseBox::EnumButtonClick) { return NEXAService::Inst().LogOut(0) != 0; };
    return MessageBox::ShowBox(u"提示"_s, u"购买成功，需要重新登录才能生效"_s, logOut);
  }
  Tell(NEXAMessageEvnet::OnNEXACGIBuyItemByDiamond, QVariant::fromValue(bought));
  if (bought.ret != 0) return;

  User& self = *UserInfoData::Inst().Self;
  if (bought.leftbean >= 1) self.vespMoney = bought.leftbean;
  if (bought.leftdiamond >= 0) self.diamond = bought.leftdiamond;
  VuzLog::ShowLog(u"buyitem.leftbean=%1 info.beanNumber=%2"_s.arg(bought.leftbean).arg(self.vespMoney));
  Tell(NEXAMessageEvnet::OnNEXABeanAndDiamond,
       QVariant::fromValue(BeanDiamandInfo{self.vespMoney, int(self.diamond)}));
  Tell(NEXAMessageEvnet::GetBeanAndDiamond);
}

void OnRecordsFound(const WebReply& reply) {
  const MsgCGISearchChessBook found{reply.Arrived() ? 0 : kNoReply, reply.data};
  Tell(NEXAMessageEvnet::OnNEXACGIQueryPCChessManual, QVariant::fromValue(found));
}

void OnRecordDownloaded(const WebReply& reply) {
  const Json map = JsonGetters::ReadObject(reply.data);
  const int result = JsonGetters::GetJsonInt(map, u"result"_s);
  if (result == -3) {
    NetHooks::Inst().closeMessageBox();
    MessageBox::ShowBox(u"提示"_s, u"棋谱读取失败"_s);
  }
  if (result != 0 || !reply.Arrived() || !HasResult(reply.data, "result")) return;
  const QByteArray chess = JsonGetters::GetJsonString(map, u"chess"_s).toUtf8();
  Tell(NEXAMessageEvnet::OnNEXaCGIDownloadPCChessManual,
       QVariant::fromValue(MsgCGISearchChessBook{0, chess}));
}

void OnProfile(const ReplyText& reply) {
  MsgCGIChessPlayerInfo player;
  CGIMaker::PaserChessPlayerInfo(reply, player);
  Tell(NEXAMessageEvnet::OnNEXACGIQeruyChessPlayerInfo, QVariant::fromValue(player));
}

void OnLoginChecked(const WebReply& reply) {
  MsgCGICheckRegisterInfo info;
  CGIMaker::PaserCheckRegisterInfo(reply.data, info);
  if (!reply.Arrived() || info.ret != 0) Msgs::Inst().Fire(eEventType::FORCE_LOG_OUT);
}

void OnStudyProgress(const WebReply& reply) {
  const auto progress =
      Read(reply, CGIMaker::PaserGetStudyProgress, &MsgCGIGetStudyProgress::ret, "ret", reply.FailureCode());
  Tell(NEXAMessageEvnet::OnNEXAIGetStudyProgress, QVariant::fromValue(progress));
}

MsgCGISelectDan TakeGrade(const WebReply& reply) {
  const auto grade = Read(reply, CGIMaker::PaserSelectDan, &MsgCGISelectDan::result, "result");
  if (grade.result == 0) UserInfoData::Inst().Self->grade_old = grade.Dan;
  return grade;
}

void OnBestRank(const WebReply& reply) {
  MsgCGIBestRank rank;
  if (reply.Arrived()) CGIMaker::PaserBestRank(reply.data, rank);
  if (!reply.Arrived() || !HasResult(reply.data, "result")) rank.result = reply.FailureCode();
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

void OnMailRead(const WebReply& reply) {
  const auto mail = Read(reply, CGIMaker::ParserCGIMailReaded, &CGIMailReaded::Result, "result", -404);
  if (mail.Result == 0) {
    Charge(NEXADuty::MailRead);
    FetchSelfAgain();
  }
  Tell(NEXAMessageEvnet::OnNEXAMessageReaded, QVariant::fromValue(mail));
}

void OnMessageRead(const WebReply& reply) {
  const auto mail =
      Read(reply, CGIMaker::ParserCGIMailReaded, &CGIMailReaded::Result, "result", reply.FailureCode());
  if (mail.Result == 0) {
    FetchSelfAgain();
    Tell(NEXAMessageEvnet::OnNEXAMessageChangeReq);
  }
  Tell(NEXAMessageEvnet::OnNEXAMessageReaded, QVariant::fromValue(mail));
}
}  // namespace

std::span<const Notification> WebReplies() {
  using enum NEXAMessageEvnet;
  const auto reportAD = [](const ReplyText& reply, ReportAD& record) { CGIMaker::ReportAD(reply, record); };
  static const Notification all[] = {
      Service(NOTIFICATION(OnCGIBuyItemByDiamond), OnItemBought),
      Service(NOTIFICATION(OnCGIMailReaded), OnMailRead),
      Service(NOTIFICATION(OnCGIQueryPCChessManual), OnRecordsFound),
      Service(NOTIFICATION(OnCGIDownloadPCChessManual), OnRecordDownloaded),
      Service(NOTIFICATION(OnCGIQeruyChessPlayerInfo),
              [](const WebReply& reply) {
                if (reply.Arrived() && !JsonGetters::ReadObject(reply.data).IsNull()) OnProfile(reply.data);
              }),
      Service(NOTIFICATION(OnKOBAPlayerLoginByOpenParlo), OnLoginChecked),
      Service(NOTIFICATION(OnCGIRegisterPlayerInfo),
              Parsed(CGIMaker::PaserRegisterPlayerInfo, &MsgCGIRegisterPlayerInfo::ret, "result",
                     NEXAMessageEvnet::OnCGIRegisterPlayerInfo)),
      Service(NOTIFICATION(OnCGIGetStudyProgress), OnStudyProgress),
      Service(NOTIFICATION(OnCGIPsuhStudyProgress),
              Parsed(CGIMaker::PaserPushStudyProgress, &MsgCGIPushStudyProgress::ret, "ret",
                     OnNEXAIPushStudyProgress)),
      Service(NOTIFICATION(OnCGIGetChessHeaderUrl),
              Parsed(CGIMaker::PaserGetChessHeaderUrl, &MsgCGIGetChessHeaderUrl::cgiresult, "CgiResult",
                     OnNEXACGIGetChessHeaderUrl)),
      Service(
          NOTIFICATION(OnCGISelectedDan),
          [](const WebReply& reply) { Tell(OnNEXACGISelectedDan, QVariant::fromValue(TakeGrade(reply))); }),
      Service(NOTIFICATION(OnCGIRegisterSelectDan), [](const WebReply& reply) { TakeGrade(reply); }),
      Service(NOTIFICATION(OnCGIDeleteRecorChess),
              Parsed(CGIMaker::GetDeleteRecordChess, &DeleteRecordChessRsp::result, "result",
                     OnNEXACGIRecordChess)),
      Service(NOTIFICATION(CGIQueryFavoriteChessListRsp),
              [](const WebReply& reply) { Tell(OnNEXACGIGetFavoriteChessListRsp, reply.Text()); }),
      Service(NOTIFICATION(CGICollectOrCancelFavoriteChessListRsp),
              AsText(OnNEXACGICollectOrCancelFavoriteChessRsp)),
      Service(NOTIFICATION(OnCGIPushGuideLearnProgress),
              [](const WebReply&) {}),  // nobody waits for these two
      Service(NOTIFICATION(OnCGIReportingData), [](const WebReply&) {}),
      Service(NOTIFICATION(NotifyMessageReaded), OnMessageRead),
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
  Tell(event, reply);
  Msgs::Inst().Fire(QString::fromLatin1(name), MakeArgs(reply));
}

void OnRegistered(const QString& reply) {
  MsgCGIRegisterPlayerInfo player;
  CGIMaker::PaserRegisterPlayerInfo(reply, player);
  if (!HasResult(reply, "result")) player.ret = kNoReply;
  Tell(NEXAMessageEvnet::OnCGIRegisterPlayerInfo, QVariant::fromValue(player));
}

void OnNameChecked(NEXAMessageEvnet event, const QString& reply) {
  MsgCGIRegisterName name;
  CGIMaker::PaserRegisterName(reply, name);
  if (!HasResult(reply, "result")) name.ret = kNoReply;
  Tell(event, QVariant::fromValue(name));
}

void OnGiftReceived(const QString& reply) {
  MsgCGIRevDonner gift;
  CGIMaker::PaserRevDonner(reply, gift);
  if (!HasResult(reply, "result")) gift.result = kNoReply;
  Tell(NEXAMessageEvnet::OnNEXAFriendMailReaded, QVariant::fromValue(gift));
}
}  // namespace

void NEXAService::OnWWWHTTPCallBack(int requestId, const QString& reply) {
  const int code = reply.isEmpty() ? kNoReply : 0;
  if (code) Log::Error(u"OnWWWHTTPCallBack msgID: %1 respone is null"_s.arg(requestId));
  const auto tellFound = [&](NEXAMessageEvnet event) {
    Tell(event, QVariant::fromValue(SearchPlayerChessRsp{code, reply}));
  };

  using enum NEXAMessageEvnet;
  switch (requestId) {
    case int(NEXAToVanta::NotifyGameUICMD):
      return Tell(OnloginLoadingInfo, 85);  // per cent of the loading bar
    case int(VantaToNEXA::CGIQueryPCChessManual):
      return tellFound(OnNEXACGIQueryPCChessManual);
    case int(VantaToNEXA::CGIDownloadPCChessManual):
    case int(VantaToNEXA::CGIDownloadPCChessRichCommentManual):
      return;
    case int(VantaToNEXA::CGIQeruyChessPlayerInfo):
      if (!code) OnProfile(reply);
      return;
    case int(VantaToNEXA::CGIRegisterPlayerInfo):
      if (!code) OnRegistered(reply);
      return;
    case int(VantaToNEXA::CGICheckRegisterName):
      return OnNameChecked(OnCGICheckRegisterName, reply);
    case int(VantaToNEXA::CGICheckAutoRegisterName):
      return OnNameChecked(OnCGICheckAutoRegisterName, reply);
    case int(VantaToNEXA::CGIRevDonner):
      return OnGiftReceived(reply);
    case int(VantaToNEXA::CGIRequestBetHistory):
      return Tell(NEXAToVanta::OnCGIRequestBetHistory, reply);
    case int(VantaToNEXA::CGIQueryPCChessFavorite):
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
