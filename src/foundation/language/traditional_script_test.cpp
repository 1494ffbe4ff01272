#include "foundation/language/traditional_script.h"

#include <gtest/gtest.h>

#include <utility>

TEST(TraditionalScript, KnowsTheWordsOfGoAndLeavesTheRestAlone) {
  const std::pair<const char*, const char*> cases[] = {
      {"复盘之后发现征子不利", "復盤之後發現征子不利"},
      {"<font color=\"#cd5b1a\">15</font>钻石 🙂\n", "<font color=\"#cd5b1a\">15</font>鑽石 🙂\n"},
      {"朴廷桓 对 范廷钰", "朴廷桓 對 范廷鈺"},
      {"岩本薰 对 桥本宇太郎", "岩本薰 對 橋本宇太郎"},
      {"范围 · 余额 · 关于", "範圍 · 餘額 · 關於"},
      {"斗转星移 · 战斗", "斗轉星移 · 戰鬥"},
      {"復盤、皇后、台北", "復盤、皇后、台北"},
      {"", ""},
  };
  for (const auto& [given, expected] : cases)
    EXPECT_EQ(ToTraditional(QString::fromUtf8(given)).toStdString(), expected);
}
