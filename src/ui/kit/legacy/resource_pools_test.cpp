/*
 * Checks that recycled objects are lent again under their ids, and that the picture cache keeps
 * ten entries through a ForceGC but not eleven.
 */
#include "ui/kit/legacy/resource_pools.h"

#include <gtest/gtest.h>

class ResourcePools : public testing::Test {
 protected:
  void TearDown() override { Services::DropAll(); }
};

TEST_F(ResourcePools, InstancesAreLentAgain) {
  auto& pool = ResourcesMgr::Inst();
  pool.SetTemplate("row", [] { return new QObject; });
  for (int id : {0, 1, 2}) EXPECT_EQ(pool.GetRes("row").id, id);
  pool.Recycle(1);
  // No object 7 was lent, so this must change nothing.
  pool.Recycle(7);
  EXPECT_EQ(pool.GetRes("row").id, 1);
  pool.Recycle();
  const ResObj lent = pool.GetRes("row");
  // An object that its borrower deleted must not be lent again.
  delete lent.obj;
  pool.Recycle();
  EXPECT_NE(pool.GetRes("row").id, lent.id);
}

TEST_F(ResourcePools, EncodedPicturesArePurgedInBulk) {
  auto& cache = MartixImageCache::Inst();
  for (int i = 0; i < 10; ++i) cache.AddTexture2DToPool(QString::number(i), "x");
  // The key is taken, so the first picture stays.
  cache.AddTexture2DToPool("0", "y");
  cache.ForceGC();
  EXPECT_EQ(cache.GetTexture2DFromPool("0"), "x");
  cache.AddTexture2DToPool("10", "x");
  cache.ForceGC();
  EXPECT_FALSE(cache.HasTexture2DInPool("0"));
}
