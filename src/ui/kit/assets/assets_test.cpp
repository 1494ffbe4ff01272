/*
 * Checks that a path has one cache entry whatever kind is asked for, and that pictures come out at
 * the asked size, cut to shape, and not at all for names that don't lead to a picture.
 */
#include <gtest/gtest.h>

#include "ui/kit/assets/asset_manger.h"
#include "ui/kit/assets/pictures.h"

class Assets : public testing::Test {
 protected:
  void TearDown() override { Services::DropAll(); }
};

TEST_F(Assets, ThePathAloneIsTheKey) {
  auto& assets = AssetManger::Inst();
  const auto head = assets.LoadSelectPrefab<Sprite>("DefaultAvatar/avatar_1");
  ASSERT_TRUE(head);
  EXPECT_EQ(assets.LoadSelectPrefab<Sprite>("DefaultAvatar/avatar_1"), head);
  EXPECT_FALSE(assets.LoadSelectPrefab<QImage>("DefaultAvatar/avatar_1"));
  EXPECT_EQ(assets.UnLoadSelectPrefab("DefaultAvatar/avatar_1"), 0);
  EXPECT_EQ(assets.UnLoadSelectPrefab("DefaultAvatar/avatar_1"), -1);
  // Works only because the path was unloaded above: the entry is made anew, this time as a QImage.
  EXPECT_TRUE(assets.LoadSelectPrefab<QImage>("DefaultAvatar/avatar_1"));
  EXPECT_FALSE(assets.LoadSelectPrefab<AudioClip>("Audio/none"));
}

TEST_F(Assets, PicturesAreDrawnAtTheAskedSizeAndNeverFetched) {
  Pictures::Look look;
  look.size = {40, 20};
  look.tint = Qt::red;
  const QImage icon = Pictures::Draw("board", look);
  ASSERT_EQ(icon.size(), look.size);
  // Inside keeps the proportions: a square icon would be 20x20 here and start at x = 10, so x = 1
  // stays blank.
  EXPECT_EQ(icon.pixelColor(1, 10).alpha(), 0);
  look.fit = Pictures::Cover;
  look.round = true;
  const QImage head = Pictures::Draw("DefaultAvatar/avatar_2", look);
  EXPECT_EQ(head.pixelColor(0, 0).alpha(), 0);
  EXPECT_EQ(head.pixelColor(20, 10).alpha(), 255);
  for (const char* name : {"https://127.0.0.1/x.png", "../../x", "none", ""})
    EXPECT_TRUE(Pictures::Draw(name, look).isNull()) << name;
  EXPECT_GT(Pictures::Draw(QImage(8, 8, QImage::Format_Mono), look).depth(), 1);
}
