// What players change about themselves: signature, gender, and with an item their name, grade or head.
#include <algorithm>
#include <string_view>

#include "engine/literals.h"
#include "foundation/language/traditional_script.h"
#include "protocol/transit/messages/legacyvespra.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "service/players/names.h"
#include "service/service_desk/punishments.h"

// With a character that nobody sees, a name would look like another player's.
static bool IsUnseen(char32_t c) {
  // Unicode files these under letters, marks and symbols, so the test for control and format
  // characters below doesn't find them.
  constexpr std::u32string_view kBlankLetters = U"\u034F\u115F\u1160\u2800\u3164\uFFA0";
  const QChar::Category category = QChar::category(c);
  const bool choosesShape = c >= 0xFE00 && c <= 0xFE0F;  // of the character before it
  return category == QChar::Other_Control || category == QChar::Other_Format || choosesShape ||
         kBlankLetters.find(c) != kBlankLetters.npos;
}

// Who reads Traditional Chinese sees both scripts as one.
static bool LooksTaken(Players& players, const QString& name, qint64 forUid) {
  const QString shown = ToTraditional(name);
  return std::ranges::any_of(players.All(), [&](const auto& entry) {
    const Player& other = entry.second;
    // The lengths are compared first, so only names as long as this one are converted.
    return other.uid != forUid && other.name.size() == name.size() && ToTraditional(other.name) == shown;
  });
}

// Expects the uid of the player who has or wants the name. With 0 nobody is left out of the
// comparison, and a player's own name counts as taken.
NameFault CheckName(Players& players, const QString& name, qint64 forUid) {
  constexpr int kLongestName = 32;
  // The length counts UTF-16 units, so an emoji of two units takes two of the 32. Characters are
  // judged whole, which is why the name is converted first. An emoji joined by U+200D is refused,
  // as that is a format character.
  if (name.trimmed().isEmpty() || name.size() > kLongestName || std::ranges::any_of(name.toUcs4(), IsUnseen))
    return NameFault::Reserved;
  const Player* owner = players.FindByName(name.trimmed());
  const bool isOwn = owner && owner->uid == forUid;  // one that he has, he keeps
  // Without isOwn, a player whose name resembles another's would be told that his own is taken.
  if (!isOwn && LooksTaken(players, name.trimmed(), forUid)) return NameFault::Taken;
  // An owner who gets this far is the player himself, since another's exact name has just been
  // answered with Taken. So only a moderator who already has such a name may keep it.
  const bool isStaff = owner && owner->IsModerator();
  // Written in Traditional Chinese, because the name is converted before the search: "网管" is found
  // as "網管".
  for (const QString& word : {u"網管"_s, u"官方"_s, u"客服"_s})
    if (!isStaff && ToTraditional(name).contains(word)) return NameFault::Reserved;
  return NameFault::None;
}

// The numbers are those at which the sign-in asks for a new name.
Json NameAnswer(NameFault fault) {
  const auto answer = [](int result, const char* text) {
    return Json::MakeMap({{"result", result}, {"resultstr", text}});
  };
  return fault == NameFault::Taken      ? answer(-11, "该昵称已被使用")
         : fault == NameFault::Reserved ? answer(-12, "名称中含有敏感字符")
                                        : answer(0, "");
}

namespace {

// One number for every refusal: an unknown session, a punishment, or a value that `change` didn't
// accept.
constexpr int kEditRefused = 112101;

// `change` says whether the request could be followed.
void AddWebEdit(Service& service, const QString& path, bool (*change)(Player&, const Json&),
                std::optional<Forbidden> unless = {}) {
  service.Web(path, [&service, change, unless](const WebRequest& web) {
    Players& players = service.players();
    const Json request = web.ToJson();
    Player* player = players.Find(players.UidOfSign(request["session"].ToText()));
    // The order matters, because `change` writes to the player: it is called last, once the player
    // is known and no punishment forbids it. An unknown session gives uid 0, for which no player
    // is found.
    const bool changed =
        player && !(unless && PunishmentOf(service, player->uid, *unless)) && change(*player, request);
    if (changed) players.Save(*player);
    return Json::MakeMap({{"result", changed ? 0 : kEditRefused}});
  });
}

bool ChangeSignature(Player& player, const Json& request) {
  constexpr int kLongestSignature = 40;
  const QString text = request["signature"].ToText();
  // A text that is too long is refused whole rather than cut, and the old one stays. An empty text
  // is accepted and clears the signature.
  if (text.size() <= kLongestSignature) player.signature = text;
  return text.size() <= kLongestSignature;
}

bool ChangeGender(Player& player, const Json& request) {
  const int gender = request["gender"].ToInt(-1);
  if (gender == 0 || gender == 1) player.gender = gender;
  // Equal after a change, and also when the gender was already the one asked for. A request
  // without the field gives -1: a player with 0 keeps it, and -1 == 0 reports the refusal.
  return gender == player.gender;
}

// The request has no sign, so it is followed only for a player who is there and has to change his name.
Json ReplaceForbiddenName(Service& service, const WebRequest& request) {
  constexpr int kNotNeeded = -15;
  Players& players = service.players();
  Player* player = players.Find(request.Field(u"uid"_s).toLongLong());
  // An unknown player, one who isn't online and one whose name is in order get the same answer, so
  // it doesn't tell which it was.
  if (!player || !service.IsOnline(player->uid) ||
      CheckName(players, player->name, player->uid) == NameFault::None)
    return Json::MakeMap({{"result", kNotNeeded}});
  const NameFault fault = CheckName(players, request.Field(u"name"_s), player->uid);
  if (fault == NameFault::None) {
    player->name = request.Field(u"name"_s);
    players.Save(*player);
  }
  return NameAnswer(fault);
}

// Cards are used up; a head stays in the backpack, to be put on again.
int UseItem(Service& service, Player& player, const proto::MobileUseItemRequest& request) {
  constexpr int kRenameCard = 1, kGradeCard = 2;
  constexpr int kReservedName = 1405, kTakenName = -1406, kCannotUse = 1;
  // The card sets a grade from 0 to 20, and from grade 24 on it can't be used any more.
  constexpr int kHighestNewGrade = 20, kFirstFixedGrade = 24;
  // From the item's number to the avatar that it puts on. An item that is neither here nor one of
  // the two cards can't be used.
  static const std::map<int, int> headOfItem = {{4, 10},  {5, 11},  {6, 12},  {7, 13},  {8, 14},
                                                {9, 15},  {10, 16}, {11, 17}, {12, 18}, {13, 19},
                                                {14, 20}, {22, 27}, {23, 28}, {41, 36}, {43, 38}};
  const int item = request.item_id();
  Players& players = service.players();
  if (players.ItemCount(player.uid, item) < 1) return kCannotUse;
  if (item == kRenameCard) {
    const QString name = QString::fromStdString(request.new_nickname());
    // Because of the 0, asking for the name that the player already has is refused, and the card
    // isn't spent on nothing.
    const NameFault fault = CheckName(players, name, 0);  // the own name is taken too
    if (fault != NameFault::None) return fault == NameFault::Taken ? kTakenName : kReservedName;
    player.name = name;
  } else if (item == kGradeCard) {
    if (player.grade >= kFirstFixedGrade || request.new_grade() < 0 || request.new_grade() > kHighestNewGrade)
      return kCannotUse;
    player.grade = request.new_grade();
    player.recent.clear();  // they counted towards leaving the old grade
  } else if (headOfItem.contains(item)) {
    if (PunishmentOf(service, player.uid, Forbidden::NewHead)) return kCannotUse;
    player.avatar = headOfItem.at(item);
  } else {
    return kCannotUse;
  }
  // Reached only when the item has taken effect, as each refusal returned before. So a refused
  // card stays in the backpack.
  if (!headOfItem.contains(item)) players.AddItems(player.uid, item, -1);
  players.Save(player);
  return 0;
}

}  // namespace

void AddEdits(Service& service) {
  AddWebEdit(service, u"/cgi/UpdateSignature"_s, ChangeSignature, Forbidden::NewSignature);
  AddWebEdit(service, u"/cgi/UpdateGender"_s, ChangeGender);
  // The same check answers under both roots. A request without a uid is compared with every
  // player, for the field then reads as 0.
  for (const QString& root : {u"/cgi-bin"_s, u"/brisaapp/cgi-bin"_s})
    service.Web(root + u"/CommonMobileCGI/KOBACheckUserName"_s, [&](const WebRequest& request) {
      return NameAnswer(
          CheckName(service.players(), request.Field(u"name"_s), request.Field(u"uid"_s).toLongLong()));
    });
  service.Web(u"/brisaapp/cgi-bin/CommonMobileCGI/KOBAUpdateDirtyName"_s,
              [&](const WebRequest& request) { return ReplaceForbiddenName(service, request); });
  service.OnTransit(LegacyVespra::MTID_CS_MOBILE_USE_ITEM, [&](const TransitCall& call) {
    const auto request = NetMessage::DecodeProto<proto::MobileUseItemRequest>(call.body);
    Player* player = service.players().Find(call.uid);
    // A request that can't be decoded, or one from an unknown player, gets no reply at all.
    if (!request || !player) return;
    proto::UseItemResponse response;
    response.set_error_code(UseItem(service, *player, *request));
    response.set_uid(call.uid);
    response.set_item_id(request->item_id());
    // Asked after UseItem, so it is what remains: the last card gives 0, while a head that was put
    // on still counts.
    response.set_item_count(static_cast<int>(service.players().ItemCount(call.uid, request->item_id())));
    service.ReplyTransit(call, LegacyVespra::MTID_SC_MOBILE_USE_ITEM, response);
  });
}
