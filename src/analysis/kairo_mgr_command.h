#pragma once

#include <functional>
#include <optional>
#include <string>

#include "analysis/messages/kairo.pb.h"
#include "engine/singleton.h"
#include "foundation/msgs.h"
#include "net/codec/net_message.h"

// Sends to the AI service. Its replies have ids of their own, and every handler of a reply id hears every
// reply of that id, until its owner goes or removes it. A request that gets no reply is told to nobody. Where
// a reply doesn't say what it is about, Ask() gives it to its own request alone.
//
//   KairoMgrCommand::Inst().Request(MTID_CS_WINRATE, request, MTID_SC_WINRATE, this, &Panel::OnCurve);
//   void Panel::OnCurve(const QByteArray& body) { const auto reply = KairoReply<CurveResp>(body); … }
class KairoMgrCommand : public SingletonBase<KairoMgrCommand> {
 public:
  using MessageID = proto::kairo::KairoMessageID;
  using Message = google::protobuf::MessageLite;

  static constexpr double kTimeOut = 6;  // seconds after which a screen stops waiting

  template <class Owner, class Base>
  void Request(MessageID requestId, const Message& request, MessageID replyId, Owner* owner,
               void (Base::*handler)(const QByteArray&)) {
    Msgs::Inst().OnRegister(Key(replyId), owner, handler);
    SendMsgToGameSvr(requestId, request);
  }
  void Request(MessageID requestId, const Message& request) { SendMsgToGameSvr(requestId, request); }

  using Answered = std::function<void(const QByteArray* body)>;  // none when nothing came in time
  void Ask(MessageID requestId, const Message& request, double patience, Answered answered);

  void SendMsgToGameSvr(MessageID messageId, const Message& request);
  void SendMsgToGameSvr(MessageID messageId);

  // These two have no reply.
  void KairoeEssenceMobileShareREQ(const proto::kairo::EssenceShareReq& request);
  void KairoeScoreExchangeTimeNotify(const proto::kairo::EssenceQipu& request);

  static QString Key(MessageID replyId);  // of the typed table of Msgs
  static void StopHearing(MessageID replyId, const QObject* owner);
  static std::string Ticket();  // for the field `ciphertext`

  // A request with the signed-in player's uid.
  template <class M>
  static M OwnRequest() {
    M request;
    request.set_uid(OwnUid());
    return request;
  }
  static qint64 OwnUid();
};

// None when the body is no such reply, or doesn't say how the request went.
template <class M>
std::optional<M> KairoReply(const QByteArray& body) {
  std::optional<M> reply = NetMessage::DecodeProto<M>(body);
  return reply && reply->has_errcode() ? reply : std::nullopt;
}

// None unless it says success.
template <class M>
std::optional<M> KairoSuccess(const QByteArray& body) {
  std::optional<M> reply = KairoReply<M>(body);
  return reply && reply->errcode() == 0 ? reply : std::nullopt;
}

// Tells the player why a curve or a recommendation was refused, and offers the AI hub when points are
// lacking.
void ShowCurveStatusTip(int errcode);
