/*
 * Sends protobuf messages to the AI service through the channel manager, and turns its refusals
 * into tips. Plain sends carry no context, so their replies go out on the message bus under Key;
 * Ask attaches its callback, which KairoMgrService finds and calls instead. Without a channel
 * manager both kinds of request are dropped silently.
 */
#include "analysis/kairo_mgr_command.h"

#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/session.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

void KairoMgrCommand::SendMsgToGameSvr(MessageID messageId, const Message& request) {
  if (!ChannelMgr::HasInst()) return;
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_KAIRO, ChannelMgr::kAnyServer,
                                       kTimeOut);
}

void KairoMgrCommand::Ask(MessageID requestId, const Message& request, double patience, Answered answered) {
  // Dropped this way, the callback is never called, so the caller needs a timer of its own, as
  // FreeRecommendation has.
  if (!ChannelMgr::HasInst()) return;
  ChannelMgr::Inst().SendFGWChannelMsg(requestId, request, ConstCfg::SVR_TYPE_KAIRO, ChannelMgr::kAnyServer,
                                       patience, std::make_shared<Answered>(std::move(answered)));
}

// A message without fields has an empty body.
void KairoMgrCommand::SendMsgToGameSvr(MessageID messageId) {
  SendMsgToGameSvr(messageId, proto::kairo::ConfigReq());
}

void KairoMgrCommand::KairoeEssenceMobileShareREQ(const proto::kairo::EssenceShareReq& request) {
  SendMsgToGameSvr(proto::kairo::MTID_CS_ESSENCE_MOBILESHARE_REQ, request);
}

void KairoMgrCommand::KairoeScoreExchangeTimeNotify(const proto::kairo::EssenceQipu& request) {
  SendMsgToGameSvr(proto::kairo::MTID_CS_ESSENCE_BROWSER_QIPU_NOTIFY, request);
}

QString KairoMgrCommand::Key(MessageID replyId) {
  return QString::fromStdString(proto::kairo::KairoMessageID_Name(replyId));
}

void KairoMgrCommand::StopHearing(MessageID replyId, const QObject* owner) {
  Msgs::Inst().UnRegister(Key(replyId), owner);
}

std::string KairoMgrCommand::Ticket() {
  // The session keeps the sign as base64 text; the field takes the decoded bytes, which may
  // include zeros.
  return QByteArray::fromBase64(Session::Inst().sign.toLatin1()).toStdString();
}

qint64 KairoMgrCommand::OwnUid() {
  return UserInfoData::Inst().Self->uid;
}

void ShowCurveStatusTip(int errcode) {
  using namespace proto::kairo;
  // The text key ends in the enum's name, as in KairoFuPan_USER_ZEROCOUNT. The name of a value
  // outside the enum would be empty, hence the check and the bare number.
  const QString name = CURVESTATUS_IsValid(errcode)
                           ? QString::fromStdString(CURVESTATUS_Name(static_cast<CURVESTATUS>(errcode)))
                           : QString::number(errcode);
  TipData tip{.content = LanguageManager::Inst().GetText(u"KairoFuPan_"_s + name)};
  if (errcode == USER_ZEROCOUNT) {
    tip.type = TipData::TipType::CommitCancel;
    tip.actionCommit = [] { UIManager::Inst().ShowUI(UIType::UIKairo); };
  }
  UIManager::Inst().ShowCommonTipSmall(tip);
}
