/*
 * Checks the tablet limits on both sides of 7.4 and 7.9 inches, then that the layout setting
 * leaves the client type alone.
 */
#include "platform/profile.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(Profile, TabletsBySizeAndShape) {
  struct Case {
    float diagonal, ratio;
    bool tablet;
  };
  for (const Case& c : {Case{7.5f, 0.45f, false}, Case{7.5f, 0.75f, true}, Case{7.95f, 0.45f, true},
                        Case{7.45f, 1, true}, Case{7.3f, 1, false}}) {
    // Solves width = ratio * height for the wanted diagonal; at 10000 dpi, cutting to whole pixels
    // loses at most 0.0001 inch a side.
    const float height = 10000 * c.diagonal / std::hypot(c.ratio, 1.0f);
    EXPECT_EQ(IsTabletScreen(static_cast<int>(height * c.ratio), static_cast<int>(height), 10000), c.tablet)
        << c.diagonal;
  }
  EXPECT_FALSE(IsTabletScreen(100, 100, 0));
  AppRoot::SetPCUI(1);
  EXPECT_FALSE(AppRoot::IsPCUI());
  EXPECT_EQ(AppRoot::ClientTypeNumber(), 268) << "the device decides, not the layout";
  AppRoot::SetPCUI(7);
  EXPECT_FALSE(AppRoot::IsPCUI());
  AppRoot::SetPCUI(0);
  EXPECT_TRUE(AppRoot::IsPCUI());
}
