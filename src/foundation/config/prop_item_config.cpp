/*
 * Holds the table of backpack items, keyed by item id, and fills it from a JSON resource. Load
 * reads and parses the resource into a SerializableSet, and Deserialize copies that set into the
 * one shared table. Get and GetDictionary read from there, so they find nothing until Deserialize
 * has run.
 */
#include "foundation/config/prop_item_config.h"

#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "engine/text/json.h"
#include "foundation/log.h"

static std::map<int, PropItemConfig>& Dictionary() {
  static std::map<int, PropItemConfig> dictionary;
  return dictionary;
}

const std::map<int, PropItemConfig>& PropItemConfig::GetDictionary() {
  return Dictionary();
}

const PropItemConfig* PropItemConfig::Get(int itemId) {
  const auto found = Dictionary().find(itemId);
  return found == Dictionary().end() ? nullptr : &found->second;
}

SerializableSet SerializableSet::Parse(const QByteArray& json) {
  SerializableSet set;
  const Json asset = Json::Parse(json);
  for (const Json& item : asset["PropItems"].Items())
    set.PropItems.push_back({item["ItemID"].ToInt(), item["ItemName"].ToText(), item["ItemDes"].ToText(),
                             item["AddCoin"].ToInt(), item["isCanUse"].ToBool(), item["Icon"].ToText()});
  return set;
}

SerializableSet SerializableSet::Load() {
  return Parse(Resources::ReadText(u"Config/SerializableSet"_s));
}

bool Deserializer::Deserialize(const SerializableSet& set) {
  for (const PropItemConfig& item : set.PropItems) {
    // emplace doesn't overwrite: from ids 1, 2, 1, 3 the table keeps the first 1 and the 2, and 3
    // is not reached.
    if (Dictionary().emplace(item.ItemID, item).second) continue;
    Log::Error(u"item %1 is defined twice"_s.arg(item.ItemID));
    return false;
  }
  return true;
}
