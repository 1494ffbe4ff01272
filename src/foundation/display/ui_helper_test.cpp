/*
 * Pins down by example how codes, amounts and names turn into display text. The UIHelper functions
 * are static, so the cases mostly feed in a value and compare the result. The chat face case also
 * depends on the ChatFaces table, which it loads itself before converting text in both directions.
 */
#include "foundation/display/ui_helper.h"
#include "engine/literals.h"

#include <gtest/gtest.h>

#include "engine/storage/resources.h"
#include "foundation/display/chat_faces.h"

TEST(UIHelper, Grades) {
  // Kyu numbers run down as the code rises: 18 minus the code, so -7 is 25 and 17 is 1. Dan is the
  // code minus 17. Code 109 keeps the character but has no numeral, and codes in the gaps, 150 and
  // -8, give "--".
  const std::pair<int, const char*> kGrades[] = {{-7, "25级"},  {0, "18级"},   {17, "1级"},   {18, "1段"},
                                                 {35, "18段"},  {100, "初段"}, {108, "九段"}, {109, "段"},
                                                 {200, "初级"}, {202, "高级"}, {150, "--"},   {-8, "--"}};
  for (const auto& [code, text] : kGrades)
    EXPECT_EQ(UIHelper::GetGradeString(code), QString::fromUtf8(text)) << code;
  // Subtracting from 18 would give 21 here; the number stops at 18.
  EXPECT_EQ(UIHelper::GetGradeInt(-3), 18);
  EXPECT_EQ(UIHelper::GetGradeInt(108), 9);
  using Condition = UIHelper::GradeConditon;
  // The fields run basic, up2, up1, down1, down2. For the same grade, a second argument of 1 turns
  // 17 and 13 into 0 and 15.
  EXPECT_EQ(UIHelper::GetGradeConditon(26), (Condition{20, 0, 0, 17, 13}));
  EXPECT_EQ(UIHelper::GetGradeConditon(26, 1), (Condition{20, 0, 0, 0, 15}));
  EXPECT_EQ(UIHelper::GetGradeConditon(30), Condition());
}

TEST(UIHelper, ResultsStillNeeded) {
  EXPECT_EQ(UIHelper::GetUpDownNum("1101", 10, 6, '1'), 3);
  EXPECT_EQ(UIHelper::GetUpDownNum("0111111", 10, 6, '1'), 0);
  // A full window slides: each new win pushes out the oldest result, so the first three wins only
  // replace old ones and six are needed.
  EXPECT_EQ(UIHelper::GetUpDownNum("1110000000", 10, 6, '1'), 6)
      << "the three old wins drop out of the window";
  EXPECT_EQ(UIHelper::GetUpDownTwoGrade("1101", 10, 8, '1'), 5);
  // Seven wins in ten games. Sliding the window would give 3, but this count expects 0 once the
  // window is full.
  EXPECT_EQ(UIHelper::GetUpDownTwoGrade("1101101101", 10, 8, '1'), 0);
}

TEST(UIHelper, Money) {
  // Digits are cut, so 99999999 stays 9999.9万 and doesn't round up to 1亿. Larger 亿 amounts show
  // fewer decimals: 1.00 but 1234.5.
  const std::pair<qint64, const char*> kAmounts[] = {{999999, "999999"},
                                                     {1234567, "123.4万"},
                                                     {99999999, "9999.9万"},
                                                     {100000000, "1.00亿"},
                                                     {-20000000, "-2000.0万"},
                                                     {123456789012, "1234.5亿"},
                                                     {0, "0"},
                                                     {5, "+5"}};
  // The plus sign is requested for the amount 5 alone.
  for (const auto& [amount, text] : kAmounts)
    EXPECT_EQ(UIHelper::FormatMoneyWithSuffix(amount, amount == 5), QString::fromUtf8(text)) << amount;
  EXPECT_EQ(UIHelper::FormatMoneyWithComma(1234567, true), "+1,234,567");
  // The smallest qint64 has no positive counterpart, so simply negating it before grouping would
  // overflow.
  EXPECT_EQ(UIHelper::FormatMoneyWithComma(std::numeric_limits<qint64>::min(), false),
            "-9,223,372,036,854,775,808");
}

TEST(UIHelper, Komi) {
  // Below one stone the whole part and 又 disappear, and a negative komi reads "0".
  const std::pair<double, const char*> kKomis[] = {{3.75, "3又3/4"}, {6.5, "6又1/2"}, {0.5, "1/2"},
                                                   {7, "7"},         {0.25, "1/4"},   {-0.5, "0"}};
  for (const auto& [stones, text] : kKomis)
    EXPECT_EQ(UIHelper::GetChineseKomiNoZi(stones), QString::fromUtf8(text)) << stones;
  // An integer selects the overload in hundredths, so 375 means 3.75 stones.
  EXPECT_TRUE(UIHelper::GetChineseKomi(375).startsWith(u"3又3/4"_s));
}

TEST(UIHelper, NamesAreCutByWidth) {
  // The dots come on top of the limit: six columns of text, then "...".
  EXPECT_EQ(UIHelper::GetNickName("ABCDEFGH", 6), "ABCDEF...");
  EXPECT_EQ(UIHelper::GetNickName(u"棋手棋手"_s, 6), u"棋手棋..."_s);
  // At least one character survives even when it is wider than the limit, here without dots.
  EXPECT_EQ(UIHelper::GetNickName(u"棋手"_s, 1), u"棋"_s);
  // The second character would need column 4 of 3, so it is dropped and the pad fills the odd
  // column.
  EXPECT_EQ(UIHelper::PadRightTrueLen(u"棋手"_s, 3, '.', true), u"棋."_s);
  EXPECT_EQ(UIHelper::PadLeftTrueLen("ab", 4, '.', true), "..ab");
  EXPECT_EQ(UIHelper::PadLeftTrueLen("abcdef", 4, '.', false), "abcdef");
}

TEST(UIHelper, Badges) {
  EXPECT_EQ(UIHelper::OrderedAuthenticationSpriteName(UIHelper::GetOrderAttType(2), 0, 110, 0, false),
            "huangguan5");
  EXPECT_EQ(UIHelper::OrderedAuthenticationSpriteName(5, 1, 110, 0, true), "4doge");
  EXPECT_EQ(UIHelper::AuthenticationSpriteName(4, 77, 20, 1), "");
  EXPECT_EQ(UIHelper::AuthenticationSpriteName(0, 0, 20, 1), "6");
  // Both routes must name the same picture. Their arguments are ordered differently: gender 1 is
  // second in one call and fourth in the other.
  for (int status = 1; status <= 5; ++status)
    EXPECT_EQ(UIHelper::OrderedAuthenticationSpriteName(UIHelper::GetOrderAttType(status), 1, 20, 0, false),
              UIHelper::GetAttestationSprite(status, 20, 0, 1, 0));
}

TEST(UIHelper, ChatFaces) {
  Resources::SetOverride(RESOURCE_FOLDER);
  EXPECT_GT(ChatFaces::All().size(), 100u);
  EXPECT_TRUE(
      ChatFaces::Load("<R><NormalFace><Face Shortcuts='/wx' spritename='chat_face_3'/>"
                      "<Face Shortcuts='/no' spritename='chat_'/></NormalFace></R>"));
  // A slash and a double quote both introduce a shortcut, but the way back writes a slash for
  // either. The face without a number in its sprite name is left as typed.
  const QString shown = UIHelper::ChatFaceOldToNew("a/wx/\"wx/no");
  EXPECT_EQ(shown, "a<sprite=3><sprite=3>/no");
  EXPECT_EQ(UIHelper::ChatFaceNewToOld(shown), "a/wx/wx/no");
  EXPECT_FALSE(
      ChatFaces::Load("<R><NormalFace><Face Shortcuts='/a'/><Face Shortcuts='/a'/></NormalFace></R>"));
  // A repeated shortcut makes Load fail; the count of 1 matches the earlier table, which had
  // dropped /no.
  EXPECT_EQ(ChatFaces::All().size(), 1u);
}

TEST(UIHelper, ForeignBytes) {
  // The result keeps the input's 8 bytes: the four-byte character shrinks to one space, and three
  // zeros make up the difference.
  EXPECT_EQ(UIHelper::FliterInvalidString("a%s\xF0\x9F\x98\x80z"), "a%  z" + QByteArray(3, '\0'));
  EXPECT_EQ(UIHelper::FliterInvalidString("ab\xF0", 9), "ab " + QByteArray(6, '\0'))
      << "a cut sequence, a long buffer";
  // The dot before sgf goes too, so an extension has to be added after cleaning.
  EXPECT_EQ(UIHelper::ReFileName(u" ../决赛 <1>：胜/负.sgf "_s), u"决赛1胜负sgf"_s);
}
