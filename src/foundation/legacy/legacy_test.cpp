/*
 * Checks two helpers: the dictionary's order, duplicate keys and errors, and the search for parts
 * of an object by interface.
 */
#include <gtest/gtest.h>

#include "foundation/legacy/scene_object_extensions.h"
#include "foundation/legacy/serializable_dictionary.h"

TEST(SerializableDictionary, KeepsTheOrderAndFindsTheLastOfALoadedKey) {
  SerializableDictionary<QString, int> map;
  for (const char* key : {"b", "a", "c"}) map.Add(key, 1);
  map.Set("a", 2);
  EXPECT_THROW(map.Add("a", 3), std::invalid_argument);
  EXPECT_TRUE(map.Remove("b"));
  EXPECT_EQ(map.Keys(), (std::vector<QString>{"a", "c"}));
  EXPECT_EQ(map.At("a"), 2);
  EXPECT_THROW(map.At("b"), std::out_of_range);
  // Writing to the list directly leaves the key positions of earlier lookups stale until
  // OnAfterDeserialize() drops them.
  map.list = {{"x", 1}, {"x", 2}};
  map.OnAfterDeserialize();
  EXPECT_EQ(map.At("x"), 2);
  // Entries are counted, not distinct keys.
  EXPECT_EQ(map.Count(), 2);
  std::vector<SerializableDictionary<QString, int>::SerializableKeyValuePair> places(2);
  // Two entries from index 1 would need three places.
  EXPECT_THROW(map.CopyTo(&places, 1), std::invalid_argument);
}

struct Rings {
  virtual ~Rings() = default;
  virtual void Ring() = 0;
};
struct Bell : QObject, Rings {
  using QObject::QObject;
  void Ring() override {}
};

TEST(SceneObjectExtensions, FindsPartsByInterface) {
  QObject view;
  QObject silent(&view);
  Bell first(&view), second(&view);
  // The view itself and the silent child don't implement Rings; the bells come in order of
  // creation.
  EXPECT_EQ(SceneObjectExtensions::GetInterfaces<Rings>(&view), (std::vector<Rings*>{&first, &second}));
  EXPECT_EQ(SceneObjectExtensions::GetInterface<Rings>(&silent), nullptr);
  EXPECT_EQ(SceneObjectExtensions::GetInterfaceInChildren<Rings>(&first), &first);
}
