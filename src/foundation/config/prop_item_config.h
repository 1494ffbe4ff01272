#pragma once

#include <QByteArray>
#include <QString>

#include <map>
#include <vector>

// What an item of the backpack is: one table for the process, filled once at start-up.
struct PropItemConfig {
  int ItemID = 0;
  QString ItemName, ItemDes;
  int AddCoin = 0;
  bool isCanUse = false;
  QString Icon;

  static const PropItemConfig* Get(int itemId);  // none for an unknown id
  static const std::map<int, PropItemConfig>& GetDictionary();
};

struct SerializableSet {
  std::vector<PropItemConfig> PropItems;

  static SerializableSet Parse(const QByteArray& json);  // the form of the resource "Config/SerializableSet"
  static SerializableSet Load();
};

struct Deserializer {
  // Adds the set's items to the table. An id that is there already ends it: false.
  static bool Deserialize(const SerializableSet& set);
};
