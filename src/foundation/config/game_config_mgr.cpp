/*
 * Fills the game settings from an XML document and answers questions about channels, users and
 * playing fields from them. Init obtains the text and hands the parsed document to Read, which
 * goes through the sections in a fixed order and writes straight into the members. A ConfigError
 * in an unguarded section ends the load without undoing earlier writes, while guarded sections
 * lose only their own remainder. The event fires after Read has come to its end, so listeners see
 * a finished load. Most values keep their current setting when the document doesn't mention them,
 * but several lists are emptied.
 */
#include "foundation/config/game_config_mgr.h"

#include <algorithm>
#include <variant>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/config/config_reader.h"
#include "foundation/config/outside_facts.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "platform/device.h"

using Games = GameConfigMgr;

// Pairs an attribute with the member it fills, so that one loop can read and log a whole section.
// It is nested in the class because it is part of a private method's signature.
struct GameConfigMgr::NumberKey {
  const char* attribute;
  int Games::*field;
};

namespace {

using FieldInfo = PlayTypeItem::PlayTypeInfo;
// The target is a number or a text; which of the two the variant holds decides how the attribute
// is parsed.
struct FieldKey {
  const char* attribute;
  std::variant<int FieldInfo::*, QString FieldInfo::*> target;
};
// A new attribute of a playing field needs its member and a row here, nothing more. Rows whose
// attribute is absent leave the member's default.
const FieldKey kFieldKeys[] = {
    {"Index", &FieldInfo::Index},
    {"SceneID", &FieldInfo::SceneID},
    {"TitleDes", &FieldInfo::TitleDes},
    {"RuleDes", &FieldInfo::RuleDes},
    {"PlayTypeStyle", &FieldInfo::PlayTypeStyle},
    {"ItemBGStyle", &FieldInfo::ItemBGStyle},
    {"FixtureStyle", &FieldInfo::FixtureStyle},
    {"FixtureDes", &FieldInfo::FixtureDes},
    {"FixtureImgLen", &FieldInfo::FixtureImgLen},
    {"BoardNum", &FieldInfo::BoardNum},
    {"CombatDes", &FieldInfo::CombatDes},
    {"OldIndex", &FieldInfo::OldIndex},
    {"JuShi", &FieldInfo::JuShi},
    {"Win", &FieldInfo::Win},
    {"Pay", &FieldInfo::Pay},
    {"UseTime", &FieldInfo::UseTime},
    {"DuMiao", &FieldInfo::DuMiao},
    {"OverTimeCount", &FieldInfo::OverTimeCount},
    {"TotalNum", &FieldInfo::TotalNum},
    {"TimePerQuestion", &FieldInfo::TimePerQuestion},
    {"LADType", &FieldInfo::LADType},
};

// The visit picks the Put overload that fits the member's type. An unreadable number throws out of
// here, and the half-filled field is discarded with its pointer, so callers get a whole field or
// none.
std::shared_ptr<FieldInfo> ReadField(const XmlElement& element) {
  auto field = std::make_shared<FieldInfo>();
  for (const FieldKey& key : kFieldKeys)
    if (element.HasAttribute(key.attribute))
      std::visit([&](auto member) { Put(element.Attribute(key.attribute), &((*field).*member)); },
                 key.target);
  return field;
}

// Runs a part of the reading whose failure doesn't end the rest.
template <class Read>
void Guarded(const char* what, Read read) {
  // Only ConfigError is caught. Whatever the part had stored before it threw stays.
  try {
    read();
  } catch (const ConfigError& error) {
    Log::Error(QLatin1String(what) + error.text);
  }
}

template <class List, class Value>
bool Contains(const List& list, const Value& value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

// Strict like ReadAll: one element without the attribute throws, and no partial list is returned.
QStringList ReadTexts(const XmlDocument& document, const char* path, const char* attribute) {
  const auto texts = ReadAll<QString>(document, path, attribute);
  return QStringList(texts.begin(), texts.end());
}

// These lists are replaced only by one of another length.
template <class List>
void ReplaceIfCountDiffers(const List& read, List* list) {
  // Equal length is taken as unchanged, so one phrase 'b' doesn't displace one phrase 'a'. Reading
  // no entries clears a filled list.
  if (read.size() != list->size()) *list = read;
}

}  // namespace

// The backup address starts out equal to the main one; its port is not touched here.
void GameConfigMgr::Init() {
  FgwServerIP = BackupFgwServerIP = Endpoints::Text(Endpoint::GatewayHost);
  FgwServerPort = Endpoints::Number(Endpoint::GatewayPort);
  FgwServerStr = u"%1:%2"_s.arg(FgwServerIP).arg(FgwServerPort);
}

void GameConfigMgr::Init(const QString& pathText, int type, const QByteArray& localConfig) {
  XmlDocument document;
  const QByteArray text = type == 0 ? ReadWholeFile(pathText) : type == 1 ? localConfig : QByteArray();
  // An empty file still goes to the parser, but an empty built-in copy, or a type other than 0 and
  // 1, skips it. Read then runs on a blank document: numbers keep their values, the playing fields
  // are cleared and the event is fired.
  const bool nothingToRead = type != 0 && text.isEmpty();
  if (type == 1 && nothingToRead) Log::Error(u"GameConfig init error localConfig is null"_s);
  try {
    if (!nothingToRead && !XmlDocument::Parse(text, &document)) throw ConfigError{"no XML document"};
    Read(document);
  } catch (const ConfigError& error) {
    // Returning here is what withholds the event. Members written before the failure are not
    // rolled back.
    return Log::Error("GameConfigMgr::exception: " + error.text);
  }
  Msgs::Inst().Fire(eEventType::Game_Config_Update_Finshed);
}

void GameConfigMgr::Read(const XmlDocument& document) {
  // The gateway comes first, so its address is already updated when a later section fails.
  ReadGateway(document);
  ReadNumbers(document, "//Root/NetStateConfig",
              {{"HeartBeatInterval", &Games::HeartBeatInterval},
               {"OnlinerReportInterval", &Games::OnlinerReportInterval},
               {"ReportLagInterval", &Games::ReportLagInterval},
               {"PacageOutOfTimeInterval", &Games::PacageOutOfTimeInterval},
               {"AutoRetryReconnectMaxLimit", &Games::AutoRetryReconnectMaxLimit},
               {"AutoReconnectRetryCount", &Games::AutoReconnectRetryCount},
               {"AutoReconnectRetryInterval", &Games::AutoReconnectRetryInterval},
               {"ManualReconnectRetryCount", &Games::ManualReconnectRetryCount},
               {"ManualReconnectRetryInterval", &Games::ManualReconnectRetryInterval},
               {"GameSvrHeartBeatOutOfTime", &Games::GameSvrHeartBeatOutOfTime},
               {"FgwChannelHeartBeatOutOfTime", &Games::FgwChannelHeartBeatOutOfTime},
               {"FgwSingleLevel1", &Games::FgwSingleLevel1},
               {"FgwSingleLevel2", &Games::FgwSingleLevel2},
               {"FgwSingleLevel3", &Games::FgwSingleLevel3},
               {"FgwSingleLevel4", &Games::FgwSingleLevel4}});
  // Not guarded, like the section above: one bad number here ends the load, so playing fields and
  // lists keep what the previous load gave them.
  ReadNumbers(document, "//Root/GameSvrMGrConfig",
              {{"NewFGWGameSvrMgrConnectTime", &Games::NewFGWGameSvrMgrConnectTime},
               {"NewFGWMatchingWaitingTime", &Games::NewFGWMatchingWaitingTime},
               {"AlwaysMatchingInNewFGW", &Games::AlwaysMatchingInNewFGW},
               {"LADContinueLimitTime", &Games::LADContinueLimitTime},
               {"GameSvrHeartBeatGapFrame", &Games::GameSvrHeartBeatGapFrame},
               {"CallGMShowResult", &Games::CallGMShowResult}});
  // The time to wait for a problem battle is built in; the documents still carry one.
  if (document.Find("//Root/GameSvrMGrConfig").HasAttribute("LADMatchingWaitingTime"))
    Log::Info(u"LADMatchingWaitingTime : %1"_s.arg(LADMatchingWaitingTime));
  // The whole list is parsed before the first assignment, so a bad entry leaves the flag as it was
  // and ends the load. With several entries the last one wins.
  for (const int flag : ReadAll<int>(document, "//Root/ForceUpdateControl/ForceUpdateFlag", "value")) {
    ForceUpdateFlag = flag;
    Log::Info(u"ForceUpdateFlag : %1"_s.arg(flag));
  }
  // Guarded, so that a bad scene number costs the rest of this list but not the playing fields
  // after it.
  Guarded("GraySceneID exception: ", [&] { ReadGrayScenes(document); });
  ReadPlayingFields(document);
  Guarded("exception: ", [&] {
    ReadNumbers(document, "//Root/FGUIWebInfoConfig",
                {{"WebInfoListPageCount", &Games::WebInfoListPageCount},
                 {"AutoRefreshTimer", &Games::AutoRefreshTimer},
                 {"DisableRefreshTimer", &Games::DisableRefreshTimer},
                 {"AutoPullInfoDataTimer", &Games::AutoPullInfoDataTimer}});
  });
  Guarded("Trifling exception: ", [&] {
    ReadNumbers(document, "//Root/Trifling",
                {{"AutoPullVersionControlConfigInteral", &Games::AutoPullVersionControlConfigInteral}});
  });
  // Found at any depth, unlike the sections under Root. A missing type is only logged and the
  // former one stays, so it doesn't end the load.
  if (const XmlElement environment = document.Find("//Environment")) {
    if (environment.HasAttribute("type"))
      _ServryType = environment.Attribute("type");
    else
      Log::Error(u"Environment exception: no type"_s);
  }
  // Unguarded again: a list entry without its attribute ends the load before the crash sampling is
  // read and before the event.
  ReadLists(document);
  ReadCrashSampling(document);
}

void GameConfigMgr::ReadGateway(const XmlDocument& document) {
  // With several elements the last one wins, attribute by attribute. The ip is stored before the
  // port is parsed, so a port of 'x' ends the load with the new ip beside the old port.
  for (const XmlElement& element : document.FindAll("//Root/FgwServerInfo")) {
    FgwServerIP = element.Attribute("ip", FgwServerIP);
    if (element.HasAttribute("port")) Put(element.Attribute("port"), &FgwServerPort);
    Log::Info(u"FgwServerIP : %1, FgwServerPort : %2"_s.arg(FgwServerIP).arg(FgwServerPort));
  }
}

void GameConfigMgr::ReadNumbers(const XmlDocument& document, const char* path,
                                const std::vector<NumberKey>& keys) {
  // Attributes are taken in the order of the keys, not of the document. When one is bad, the keys
  // before it in the table are stored and those after it are not.
  for (const XmlElement& element : document.FindAll(path))
    for (const NumberKey& key : keys) {
      // Skipping keeps the current value, which may be the built-in one or that of an earlier
      // load.
      if (!element.HasAttribute(key.attribute)) continue;
      Put(element.Attribute(key.attribute), &(this->*key.field));
      Log::Info(u"%1 : %2"_s.arg(QLatin1String(key.attribute)).arg(this->*key.field));
    }
}

void GameConfigMgr::ReadGrayScenes(const XmlDocument& document) {
  // Cleared first so that a reload replaces the scenes instead of appending to them. After a bad
  // number the list holds just the scenes before it: 1, x, 2 leaves 1.
  GrayGameChoiceSceneList.clear();
  for (const XmlElement& group : document.FindAll("//FgwGameChoiceSceneList_V3/GraySceneID"))
    for (const XmlElement& scene : group.Children())
      if (scene.HasAttribute("value"))
        GrayGameChoiceSceneList.push_back(Parse<int>(scene.Attribute("value")));
}

void GameConfigMgr::ReadPlayingFields(const XmlDocument& document) {
  GameChoiceConfigList.clear();
  for (const XmlElement& element : document.FindAll("//FgwGameChoiceSceneList_V3/GameChoiceSceneTypeinfos")) {
    auto group = std::make_shared<PlayTypeItem::SceneTypeInfos>();
    // Each child is guarded by itself, so an unreadable field is logged and left out while its
    // neighbours are still added.
    for (const XmlElement& child : element.Children())
      Guarded("GameChoiceConfigNodeList Exception:  ", [&] {
        // SceneType is tested first: a child that has both attributes sets the group's type and
        // adds no field. A child with neither is ignored.
        if (child.HasAttribute("SceneType"))
          group->roadType =
              static_cast<PlayTypeItem::ChoiceSceneType>(Parse<int>(child.Attribute("SceneType")));
        else if (child.HasAttribute("SceneID"))
          group->Add(ReadField(child));
      });
    // The group is added even if no child could be used, and groups of the same type are not
    // merged.
    GameChoiceConfigList.push_back(group);
  }
  if (!GameChoiceConfigList.empty()) Log::Info(u"FgwSceneList update finished. "_s);
}

void GameConfigMgr::ReadLists(const XmlDocument& document) {
  const auto channels = [&](const char* path) { return ReadTexts(document, path, "channelid"); };
  // Each list is read completely before it is assigned, so a failure leaves that list and the
  // following ones as they were. These three are replaced on each load and become empty when the
  // document has no entries for them.
  CloseCountryAndShareChannelList = channels("//Root/CloseCountryAndShareChannelList/channelidInfo");
  CloseFriendInvitationChannelList = channels("//Root/CloseFriendInvitationChannelList/channelidInfo");
  UseLowFPSChannelList = channels("//Root/UseLowFPSChannelList/channelidInfo");
  ReplaceIfCountDiffers(channels("//Root/channelidList/channelidInfo"), &ChannelIDList);
  ReplaceIfCountDiffers(ReadTexts(document, "//Root/QuickWordList/QuickWordInfo", "word"), &QuickWordList);
  ReplaceIfCountDiffers(ReadAll<qint64>(document, "//Root/FemaleChampionList/FemaleChampionIdInfo", "id"),
                        &femaleWorldChampionList);
}

void GameConfigMgr::ReadCrashSampling(const XmlDocument& document) {
  // The current value is passed as the fallback, so a document without the element changes
  // nothing. An element that has other attributes but no value yields an empty text, which is no
  // number and throws.
  _FerrixBanRate = GetAttributeValue(_FerrixBanRate, document, "//Root/FerrixConfig/FerrixBanRate", "value");
  _FerrixBanRateDenominator = GetAttributeValue(_FerrixBanRateDenominator, document,
                                                "//Root/FerrixConfig/FerrixBanRateDenominator", "value");
  const QString version =
      GetAttribute(document, "//Root/FerrixConfig/GrayBlitVersion", "value").value_or(QString());
  // An empty version in the document never matches, even if the device reports none. Nothing in
  // this class clears the flag again, so a match lasts through later loads.
  if (!version.isEmpty() && version == Device::Version()) _isGrayBlitVersion = true;
  FerrixUnBanUIDList =
      ReadAll<quint32>(document, "//Root/FerrixConfig/FerrixUnBanUIDList/FerrixUnBanUID", "banuid");
}

// Numbers, addresses and channel lists stay; only what the match screen chooses from is emptied.
void GameConfigMgr::Reset() {
  GrayGameChoiceSceneList.clear();
  GameChoiceConfigList.clear();
}

// The result shares its groups with the store. A later load builds new groups, so a caller that
// holds on to these keeps seeing the old fields.
std::vector<std::shared_ptr<PlayTypeItem::SceneTypeInfos>> GameConfigMgr::GameChoiceConfigListByType(
    int type) const {
  std::vector<std::shared_ptr<PlayTypeItem::SceneTypeInfos>> groups;
  for (const auto& group : GameChoiceConfigList)
    if (static_cast<int>(group->roadType) == type) groups.push_back(group);
  return groups;
}

bool GameConfigMgr::IsFemaleChampion(qint64 uid) const {
  return Contains(femaleWorldChampionList, uid);
}

bool GameConfigMgr::CloseCountryAndShare() const {
  // The channel is asked for at each call, so the answer follows it without a new load.
  return CloseCountryAndShareChannelList.contains(OutsideFacts::Inst().channelId());
}

bool GameConfigMgr::CloseFriendInvitation() const {
  const OutsideFacts& facts = OutsideFacts::Inst();
  // Both must hold: a listed channel alone closes nothing while the version isn't in review.
  return facts.versionInReview() && CloseFriendInvitationChannelList.contains(facts.channelId());
}

bool GameConfigMgr::UseLowFPSChannel() const {
  return UseLowFPSChannelList.contains(OutsideFacts::Inst().channelId());
}

bool GameConfigMgr::IsChannelID() const {
  return ChannelIDList.contains(OutsideFacts::Inst().channelId());
}

bool GameConfigMgr::IsFerrixUnBanUID(quint32 uid) const {
  if (Contains(FerrixUnBanUIDList, uid)) return true;
  // Widened so that the remainder and the comparison with the rate are signed; with the unsigned
  // id, a negative setting would turn into a huge number.
  const qint64 modulus = _FerrixBanRateDenominator;
  // The id picks a fixed share of users: at 50 in 100, remainders 50 to 99 pass, so 1250 does and
  // 1249 doesn't. A denominator of 0 would divide by zero, so the id itself is compared then.
  return (modulus == 0 ? uid : uid % modulus) >= _FerrixBanRate;
}
