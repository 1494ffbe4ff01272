/*
 * Turns one chat line into the map of values that its row is drawn from. SetChatItemUI fills in
 * defaults first, then lets the line's type decide which helpers overwrite them in the same map.
 * Player lines go through SetUserInfo, and a shared variation needs it to run before SetTrendUI,
 * which reuses the name's colour. The line itself changes too, because filtered text is written
 * back into it.
 */
#include "chat/view/room/chat_item.h"

#include "chat/room/peer_text.h"
#include "chat/view/input/chat_control.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/tools/utility_tools.h"
#include "protocol/transit/messages/transit.pb.h"

QVariantMap ChatItem::SetChatItemUI(ChatInfo& line) {
  using Type = ChatInfo::Type;
  QVariantMap row{{u"color"_s, defaultContentColor.name()}, {u"linked"_s, false}};
  for (const char* unset : {"name", "nameColor", "vip", "mark", "tone", "text", "trend"})
    row[unset] = QString();
  // This relies on the order of the enum: types from Reming upwards count as notices, apart from
  // the pinned message.
  const bool isNotice = line.iType >= Type::Reming && line.iType != Type::AT_Top;
  // A line without a sender gets its text here as well, since the default case below sets only a
  // colour.
  if (isNotice || line.m_chatPlayerInfo.dwUid == 0)
    row[u"text"_s] = ChatControl::NoticeText(line.msg_content);
  if (isNotice) row[u"color"_s] = infoContentColor.name();

  switch (line.iType) {
    case Type::Word:
      SetUserInfo(line, row);
      // Storing the filtered text back matters to later readers of the line: PageGamingChat looks
      // up the voice by it and hands it to the moderators' menu.
      line.msg_content = UtilityTools::FilterChatSpecial(line.msg_content);
      row[u"text"_s] = ChatControl::WordsWithFaces(line.msg_content).replace(u' ', QChar::Nbsp);
      break;
    case Type::RefBranch:
      SetUserInfo(line, row);
      SetTrendUI(line, row);
      break;
    case Type::Reming:
      SetMark(u"消息"_s, u"blue"_s, row);
      break;
    case Type::AnnounceAndWarning:
      SetMark(u"公告"_s, u"red"_s, row);
      break;
    case Type::ImportantAndError:
    case Type::AT_Broadcast:
      SetMark(line.iType == Type::AT_Broadcast ? u"广播"_s : u"公告"_s, u"yellow"_s, row);
      ClickedChatInfo(line.msg_content, row);
      break;
    case Type::GMViewSystemLog:
    case Type::GuideRefBranch:
      break;
    default:
      row[u"color"_s] = line.msg_content_color.name();
  }
  return row;
}

// The marks around the name keep one that is written from right to left from turning the whole line.
void ChatItem::SetUserInfo(const ChatInfo& line, QVariantMap& row) {
  const ChatPlayerInfo& sender = line.m_chatPlayerInfo;
  // Without a sender the name, its colour and the VIP badge stay the empty strings set at the
  // start.
  if (sender.dwUid <= 0) return;
  const int vip = static_cast<int>(sender.VIP_type);
  row[u"vip"_s] = ChatControl::Badge(ChatControl::SetVIPSprites(vip));
  row[u"nameColor"_s] =
      ChatControl::SetChatNameOrGradeColor(line.IsOwn() ? ChatControl::kOwnLine : vip).name();
  row[u"name"_s] = u"\u200e%1\u200e[%2]: "_s.arg(ChatControl::AsTyped(sender.userName),
                                                 UIHelper::GetGradeString(sender.grade));
}

void ChatItem::SetTrendUI(ChatInfo& line, QVariantMap& row) {
  if (!line.set_piece_branch) return;
  const QString desc = UtilityTools::FilterChatSpecial(PeerText(line.set_piece_branch->desc()));
  // The branch keeps the filtered description, so the variation that is opened from this line
  // carries the same text as the row.
  line.set_piece_branch->set_desc(desc.toStdString());
  row[u"text"_s] = ChatControl::AsTyped(desc);
  row[u"color"_s] = row[u"nameColor"_s];
  // Start round 51 with branch number 7 gives "[变化图50-7]>>". The cast comes before the
  // subtraction, so round 0 gives -1 and can't wrap around. PageGamingChat cuts the label at its
  // first '>' where there is no button.
  row[u"trend"_s] =
      u"[变化图%1-%2]>>"_s.arg(qint64(line.set_piece_branch->start_round()) - 1).arg(line.branch_num);
}

void ChatItem::SetMark(const QString& label, const QString& tone, QVariantMap& row) {
  row[u"mark"_s] = label;
  row[u"tone"_s] = tone;
}

void ChatItem::ClickedChatInfo(const QString& text, QVariantMap& row) {
  // Without a link the row keeps the notice colour it was given before the switch. The linked flag
  // is what later allows a press on the text to open the link.
  if (!ChatControl::HasLink(text)) return;
  row[u"linked"_s] = true;
  row[u"color"_s] = ChatControl::kLinkColor.name();
}
