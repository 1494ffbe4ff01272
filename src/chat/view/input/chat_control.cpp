/*
 * Turns membership levels into colours and badges, and turns text written by others into markup
 * that the chat can display. Players' words and server notices take separate paths: WordsWithFaces
 * lets only face pictures through as tags, while NoticeText keeps colours. HasLink and OpenLink
 * both rely on ChatManage::GetChatMsgAT, so a line that counts as linked is also one that can be
 * opened.
 */
#include "chat/view/input/chat_control.h"

#include <QRegularExpression>

#include "chat/room/chat_manage.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/msgs.h"
#include "foundation/tools/utility_tools.h"
#include "ui/kit/assets/pictures.h"

QString ChatControl::SetVIPSprites(int Vip_Type) {
  return Vip_Type == 2 ? u"vip_baijin"_s : Vip_Type == 1 ? u"vip_jin"_s : QString();
}

QColor ChatControl::SetChatNameOrGradeColor(int Vip_Type) {
  if (Vip_Type == 0) return {0x3a, 0x77, 0xc9};
  // Zero has already returned, so the range covers kOwnLine (-1), 1, 2 and 3; a value such as 4
  // gets the light blue.
  return Vip_Type >= kOwnLine && Vip_Type <= 3 ? CHATMSG_COLOR_RED : QColor(0x78, 0xae, 0xf3);
}

QString ChatControl::Badge(const QString& name) {
  const QString picture = u"Badges/"_s + name;
  return name.isEmpty() || Pictures::File(picture).isEmpty() ? QString() : picture;
}

QString ChatControl::WordsWithFaces(const QString& content) {
  QString words = UtilityTools::ReplaceFormatChar(content);
  words.replace(u'\n', u' ');  // or a line could pass for two, the second somebody else's
  words.replace(QChar::LineSeparator, u' ').replace(QChar::ParagraphSeparator, u' ');
  // Runs after ReplaceFormatChar, which would otherwise meet the brackets of our own sprite tags.
  return UIHelper::ChatFaceOldToNew(words).replace(u"<sprite="_s, u"<sprite=Faces/"_s);
}

// A word joiner can't be seen, and no tag begins with one.
QString ChatControl::AsTyped(QString text) {
  return text.replace(u'<', u"<\u2060"_s);
}

QString ChatControl::NoticeText(const QString& content) {
  static const QRegularExpression kLinkTag(u"<link=[^<>]*>|</link>"_s), kColorTag(u"<\u2060(?=/?color\\b)"_s);
  // Links go first, then AsTyped disarms every remaining "<", and kColorTag restores those before
  // "color" or "/color". So "<b><color=red>Hi</color>" keeps its colour while "<b>" shows as plain
  // text. A link tag that forms only when an inner one is cut out is disarmed too.
  return AsTyped(QString(content).remove(kLinkTag)).replace(kColorTag, u"<"_s);
}

bool ChatControl::HasLink(const QString& content) {
  QString target;
  return ChatManage::GetChatMsgAT(content, target) != ChatAnnounceType::Text;
}

void ChatControl::OpenLink(const QString& content) {
  QString target;
  const ChatAnnounceType kind = ChatManage::GetChatMsgAT(content, target);
  if (kind != ChatAnnounceType::Text) Msgs::Inst().Fire(ChatManage::kLinkClicked, MakeArgs(kind, target));
}
