/*
 * Gives a test a signed-in player, a fake gateway that records requests, and helpers that build
 * and deliver what the chat servers would send. Notifications enter through the gateway's Reply(),
 * while Answer() and Lose() hand a reply or a timeout to FgwNetEvents together with the context of
 * the request it belongs to. Tests read outgoing traffic from the end of gateway->sent, and tips
 * through OpenTips() and TakeTip().
 */
#pragma once

#include <gtest/gtest.h>

#include "chat/chat_services.h"
#include "chat/messages/privatechat.pb.h"
#include "chat/private/private_chat_command.h"
#include "chat/room/chat_manage.h"
#include "engine/frame_loop.h"
#include "foundation/session.h"
#include "foundation/tools/common_tool.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "state/user_info_data.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

// For tests: a signed-in player, and the chat's servers played by hand.
class ChatTest : public testing::Test {
 protected:
  static constexpr qint64 kSelf = 5;

  // The gateway comes first, so that it is in place when the services start and the player signs
  // in.
  void SetUp() override {
    gateway = std::make_unique<FakeGateway>();
    StartChatServices();
    Session::Inst().SignIn(kSelf, {}, "sign");
    UserInfoData::Inst().Self->uid = kSelf;
  }
  // A test may have dropped the gateway already to play a broken link; resetting it again does
  // nothing.
  void TearDown() override {
    gateway.reset();
    Services::DropAll();
  }

  // Just the id varies, so two calls with the same id name the same room.
  static proto::game::RoomKey Room(int id) { return CommonTool::GetRoomKey(31000, 1, id, 1700000000); }

  static proto::chat::MessageNotify Line(const proto::game::RoomKey& room, qint64 sender, const QString& text,
                                         const QString& name = "听雨", int grade = 20) {
    proto::chat::MessageNotify notify;
    *notify.mutable_room_key() = room;
    proto::chat::ChatInfo& chat = *notify.mutable_chat_info();
    chat.set_sender_uid(sender);
    chat.set_local_name(name.toStdString());
    chat.set_content(text.toStdString());
    chat.set_user_grade(grade);
    // Keeps the avatar between 1 and 14: sender 9 gets 10, sender 14 gets 1.
    chat.set_avatar(static_cast<int>(sender % 14 + 1));
    chat.set_vip_level(0);
    chat.set_country(86);
    chat.set_client_type(2);
    chat.set_chat_type(proto::chat::TYPE_TEXT);
    return notify;
  }
  void Push(const proto::chat::MessageNotify& notify) {
    gateway->Reply(ConstCfg::CHAT_SVR, proto::chat::MESSAGE_NOTIFY, notify);
  }
  void Announce(const proto::game::RoomKey& room, proto::chat::AnnouncementType type,
                const std::string& text) {
    proto::chat::AnnouncementNotify notify;
    *notify.mutable_room_key() = room;
    notify.set_type(type);
    notify.set_content(text);
    gateway->Reply(ConstCfg::CHAT_SVR, proto::chat::ANNOUNCEMENT_NOTIFY, notify);
  }

  static proto::privatechat::ChatInfo Letter(qint64 id, qint64 from, qint64 to, const std::string& text) {
    proto::privatechat::ChatInfo chat;
    chat.set_chat_id(id);
    chat.set_sender(from);
    chat.set_receiver(to);
    chat.set_content(text);
    // A higher id is also a later time, so ids alone decide the order of letters.
    chat.set_time(1700000000 + id);
    return chat;
  }
  // Partners with smaller uids wrote last: uid 7 gets letter 93 and uid 8 letter 92. A real
  // request is made for the sake of its context, then taken off the list so that tests don't count
  // it.
  void GivePartners(const std::vector<qint64>& uids) {
    proto::privatechat::GetChatUserResponse reply;
    for (const qint64 uid : uids) {
      proto::privatechat::PrivateUser& user = *reply.add_user_info();
      user.mutable_target_info()->set_uid(uid);
      *user.mutable_last_chat() = Letter(100 - uid, uid, kSelf, "在吗");
      user.set_unread_count(1);
    }
    PrivateChatCommand::GetChatUserRequest();
    const FakeGateway::Sent asked = gateway->sent.back();
    gateway->sent.pop_back();
    Answer(asked, reply);
  }

  // As the channel does it: with what the request was sent with.
  static void Answer(const FakeGateway::Sent& request, const google::protobuf::MessageLite& reply) {
    FgwNetEvents::Inst().onReceiveFgwMessage({.serverType = request.serverType,
                                              .messageId = request.messageId,
                                              .body = NetMessage::EncodeProto(reply),
                                              .context = request.context});
  }

  // Nobody answers a line, nor the question whether it stands in its conversation.
  void Lose(const FakeGateway::Sent& request) {
    // Works without a gateway too, since a request can time out after the link is gone.
    const size_t before = gateway ? gateway->sent.size() : 0;
    FgwNetEvents::Inst().onReceiveFgwMessage({.result = FgwNetEvents::OverTime,
                                              .serverType = request.serverType,
                                              .messageId = request.messageId,
                                              .body = {},
                                              .context = request.context});
    if (!gateway || gateway->sent.size() == before) return;
    // Losing a private line can trigger a lookup of its conversation, which is lost as well. The
    // request is copied because handling it may append to the vector it lies in.
    if (gateway->sent.back().messageId == proto::privatechat::MTID_GET_CHAT)
      Lose(FakeGateway::Sent(gateway->sent.back()));
  }

  static std::vector<UICommonTipView*> OpenTips() {
    auto tips = UIManager::Inst().CommonTips();
    std::erase_if(tips, [](const UICommonTipView* tip) { return !tip->IsUsing; });
    return tips;
  }
  // The text of the tip on top, which is confirmed; empty when there is none.
  static QString TakeTip() {
    // Confirming also carries out what the tip offers: for a lost variation, the press sends it
    // again.
    if (OpenTips().empty()) return {};
    UICommonTipView* tip = OpenTips().back();
    const QString text = tip->textContent->Text();
    tip->buttonCommit->Press();
    return text;
  }

  std::unique_ptr<FakeGateway> gateway;
};
