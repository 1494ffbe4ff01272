/*
 * Looks up the fixed phrases, their voice files and the names of the faces by id. A typed text
 * that equals a phrase finds its voice by way of the same table.
 */
#include "chat/room/chat_helper.h"

#include <iterator>

#include "engine/literals.h"

namespace {

struct ChatPhrase {
  const char *text, *male, *female;
};
// The index is the id. The last three rows differ by gender, and rows 11 and 12 have just a female
// voice.
constexpr ChatPhrase kChatPhrases[] = {
    {"很高兴认识你，请多多指教。", "Audio/很高兴认识你", "Audio/女很高兴认识你"},
    {"谢谢指教，我学到了很多。", "Audio/谢谢指教我学到了很多", "Audio/女谢谢指教"},
    {"不要走，决战到天亮！", "Audio/不要走", "Audio/女不要走"},
    {"请认真对待。", "Audio/请认真对待", "Audio/女请认真对待"},
    {"你还在吗？请落子。", "Audio/你还在吗请落子", "Audio/女你还在吗请落子"},
    {"这手棋真是太妙了！", "Audio/这手棋真是太妙了", "Audio/女这手棋真是太妙了"},
    {"祝贺你获得胜利。", "Audio/获得胜利", "Audio/女获得胜利"},
    {"真希望能再下一盘。", "Audio/真希望能再下一盘", "Audio/女再来一局"},
    {"我这么下，你就不行了吧？", "Audio/我这么下你就不行了吧", "Audio/女我这么下"},
    {"这手棋可能有问题。", "Audio/这手棋有问题", "Audio/女这手棋有问题"},
    {"打吃！", "Audio/叫吃", "Audio/女升段"},
    {"", "", "Audio/女升级"},
    {"", "", "Audio/女叫吃"},
};

ChatPhrase PhraseAt(int id) {
  return id >= 0 && id < std::ssize(kChatPhrases) ? kChatPhrases[id] : ChatPhrase{"", "", ""};
}

}  // namespace

QString ChatHelper::GetChatString(int id) {
  return QString::fromUtf8(PhraseAt(id).text);
}

QString ChatHelper::GetChatSoundName(int id, int Gender) {
  return QString::fromUtf8(Gender == kFemale ? PhraseAt(id).female : PhraseAt(id).male);
}

QString ChatHelper::GetStringChatSoundName(const QString& info, int Gender) {
  constexpr int kAtari = 10, kFemaleAtari = 12;
  // Stops at kPhrases because rows 11 and 12 have an empty text, which an empty info would match.
  // The phrase at 10 becomes row 12 for a female voice.
  for (int id = 0; id < kPhrases; ++id)
    if (GetChatString(id) == info)
      return GetChatSoundName(id == kAtari && Gender == kFemale ? kFemaleAtari : id, Gender);
  return {};
}

QString ChatHelper::GetChatExpressionName(int id) {
  constexpr int kExpressions = 118;
  return id >= 0 && id < kExpressions ? u"chat_face_%1"_s.arg(id) : QString();
}
