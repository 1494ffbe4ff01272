/*
 * Runs a table of Simplified texts through ToTraditional() and compares each result with the
 * expected one. Many rows set an exception beside its rule: 征子 keeps its character, while 特征
 * becomes 特徵.
 */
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
      {"托退定式 · 征吃 · 能征吗 · 引征", "托退定式 · 征吃 · 能征嗎 · 引征"},
      {"委托 · 拜托 · 寄托 · 嘱托 · 托付", "委託 · 拜託 · 寄託 · 囑託 · 託付"},
      {"特征 · 象征 · 征求 · 征集 · 征文", "特徵 · 象徵 · 徵求 · 徵集 · 徵文"},
      {"账号 · 点赞 · 干擾", "帳號 · 點讚 · 干擾"},
      {"柳时熏 · 范廷钰的棋谱 · 余生的房间 · 余下的棋谱", "柳時熏 · 范廷鈺的棋譜 · 余生的房間 · 餘下的棋譜"},
      {"", ""},
  };
  // Without its dictionaries ToTraditional() returns the input, so the rows that change would fail
  // here.
  for (const auto& [given, expected] : cases)
    EXPECT_EQ(ToTraditional(QString::fromUtf8(given)).toStdString(), expected);
}
