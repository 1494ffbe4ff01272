/*
 * Builds the rows for chat bubbles from lobby lines, private messages and messages with the
 * moderators. BubbleRow settles whose line it is and gives each key a value, then the caller
 * overwrites the ones its kind of message knows more about. The pictures belong to the ChatHeads
 * that is passed in, so it has to outlive the rows that show them.
 */
#include "chat/view/talks/chat_bubbles.h"

#include "chat/room/peer_text.h"
#include "chat/view/input/chat_control.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/tools/utility_tools.h"
#include "state/user_info_data.h"

static QVariantMap BubbleRow(qint64 sender, const QString& content, int avatar, const QString& url,
                             int gender, ChatHeads& heads) {
  const User& self = *UserInfoData::Inst().Self;
  const bool own = sender == self.uid;
  return {{u"own"_s, own},
          {u"head"_s, QVariant::fromValue(own ? heads.Own() : heads.Show(sender, avatar, url))},
          {u"gender"_s, own ? self.gender : gender},
          {u"title"_s, QString()},
          {u"note"_s, QString()},
          {u"badges"_s, QStringList()},
          {u"text"_s, ChatControl::WordsWithFaces(content)},
          {u"media"_s, false}};
}

QStringList BadgesOfPlayer(int vip, const QString& honor) {
  QStringList badges{ChatControl::Badge(ChatControl::SetVIPSprites(vip)), ChatControl::Badge(honor)};
  // A badge without a picture is an empty string and would otherwise remain as an empty entry. A
  // player with neither badge gets an empty list.
  badges.removeAll(QString());
  return badges;
}

QVariantMap LobbyChatItem::SetItemUI(const ChatInfo& chatInfo, ChatHeads& heads) {
  const ChatPlayerInfo& sender = chatInfo.m_chatPlayerInfo;
  QVariantMap row =
      BubbleRow(sender.dwUid, chatInfo.msg_content, sender.avatarid, sender.avatar_url, sender.gender, heads);
  row[u"title"_s] = sender.userName;
  row[u"note"_s] = UIHelper::GetGradeString(sender.grade);
  row[u"badges"_s] = BadgesOfPlayer(static_cast<int>(sender.VIP_type), sender.spHonor);
  return row;
}

QVariantMap PrivateChatItem::InitItemUI(const proto::privatechat::ChatInfo& chat,
                                        const proto::privatechat::TargetInfo& partner, ChatHeads& heads) {
  QVariantMap row = BubbleRow(chat.sender(), PeerText(chat.content()), partner.avatar(),
                              PeerText(partner.avator_url()), partner.gender(), heads);
  row[u"note"_s] = UtilityTools::GetDateTime(chat.time());
  return row;
}

QVariantMap PrivateChatItem::SupportBubble(qint64 sender, const QString& content, const QDateTime& time,
                                           bool isMedia, ChatHeads& heads) {
  constexpr int kLongest = 4000;  // a problem takes more words than a chat line
  // The content of a media message is not shown as words, so the text stays empty. Avatar 0 gives
  // the other side a built-in head, as no address is known here.
  QVariantMap row =
      BubbleRow(sender, isMedia ? QString() : PeerText(content.toStdString(), kLongest), 0, {}, -1, heads);
  // BubbleRow has put the user's own gender into own rows, so it is overwritten to leave both
  // sides without a mark.
  row[u"gender"_s] = -1;
  row[u"note"_s] = time.toString(u"yyyy/MM/dd HH:mm:ss");
  row[u"media"_s] = isMedia;
  return row;
}
