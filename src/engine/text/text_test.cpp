/*
 * Checks the text codec, the tag markup and the XML wrapper with short inputs, many of them
 * malformed or hostile to the parser. The tests are independent of each other, and each compares
 * with exact results or with a bound on the size.
 */
#include <gtest/gtest.h>

#include "engine/text/rich_text.h"
#include "engine/text/text_codec.h"
#include "engine/text/xml.h"

TEST(TextCodec, ChineseCodePage) {
  const QString text = "黑B[dd] 中国";
  EXPECT_EQ(EncodeText("中", TextEncoding::Gb2312), "\xD6\xD0");
  EXPECT_EQ(DecodeText(EncodeText(text, TextEncoding::Gb2312), TextEncoding::Gb2312), text);
  // The emoji is two UTF-16 units but one character, so it must give a single "?".
  EXPECT_EQ(EncodeText("a😀b", TextEncoding::Gb2312), "a?b");
  // 0xD6 starts a two-byte character whose second byte is absent.
  EXPECT_EQ(DecodeText("a\xD6", TextEncoding::Gb2312), "a?");
}

TEST(TextCodec, GuessesByFormAndMark) {
  EXPECT_EQ(GuessEncoding(""), TextEncoding::Utf8);
  EXPECT_EQ(GuessEncoding("中"), TextEncoding::Utf8);
  // The literal is split because "A" is a hex digit and would otherwise be taken into the escape
  // before it.
  EXPECT_EQ(GuessEncoding("\xFF\xFE"
                          "A"),
            TextEncoding::Utf16LE);
  EXPECT_EQ(GuessEncoding("\xFE\xFF"
                          "\0"),
            TextEncoding::Utf16BE);
  // 0xD6 announces a two-byte sequence, but 0xD0 has no follower's form, so this isn't UTF-8 and
  // has no mark either.
  EXPECT_EQ(GuessEncoding("\xD6\xD0"), TextEncoding::Platform);
  EXPECT_EQ(LooksLikeUtf8("\xE4\xB8"), std::nullopt);
  EXPECT_EQ(LooksLikeUtf8("\x80"), false);
}

TEST(RichText, OnlyOurOwnTagsCount) {
  StyleOptions faces;
  // Any name but "wx" gets a web address, so the "<sprite=evil>" case shows that such a picture is
  // left out.
  faces.sprite = [](const QString& name) {
    return name == "wx" ? "qrc:/faces/wx.svg" : "http://example.com/" + name;
  };
  struct Case {
    const char* text;
    const char* markup;
  };
  // In the onload case the value loses its quotes and becomes "red onload=x", which is neither a
  // hex colour nor plain letters, so a font tag without attributes remains.
  const Case cases[] = {
      {"<b>黑</b>", "<b>黑</b>"},
      {"<img src='http://x/y.png'>", "&lt;img src='http://x/y.png'&gt;"},
      {"<color=#11223344>a</color>", "<font color=\"#44112233\">a</font>"},
      {"<color=\"red\">a", "<font color=\"red\">a</font>"},
      {"<color=red\" onload=\"x>a</color>", "<font>a</font>"},
      {"</b>a", "a"},
      {"<b>a<i>b</b>c</i>", "<b>a<i>b</i></b><i>c</i>"},
      {"a  b\n c&d", "a &nbsp;b<br/>&nbsp;c&amp;d"},
      {"<sprite=evil>!", "!"},
  };
  for (const Case& c : cases) {
    const StyledText styled = ToStyledText(c.text, faces);
    EXPECT_EQ(styled.markup, QString(c.markup)) << c.text;
    EXPECT_FALSE(styled.needsRichText);
  }
  EXPECT_TRUE(ToStyledText("<sprite=wx>", faces).markup.startsWith("<img src=\"qrc:/faces/wx.svg\""));
  EXPECT_TRUE(ToStyledText("<size=30>a</size>").needsRichText);
  // "<x>" is no known tag, so it counts as text and stays.
  EXPECT_EQ(WithoutTags("<color=red>a</color><sprite=wx> <x>"), "a <x>");
}

TEST(RichText, WhatPeopleWriteDoesNoHarm) {
  EXPECT_FALSE(ToStyledText("<b>" + KeepPlain("<size=99>x") + "</b>").needsRichText);
  EXPECT_TRUE(ToStyledText("<size=1e81>x").markup.contains("200px"));
  // These are 20000 characters. Just the first 16 <b> are opened, the <i> find the stack full, and
  // 16 closings empty it, which leaves 112 characters of markup.
  const QString tangled =
      QString("<b>").repeated(2000) + QString("<i>").repeated(2000) + QString("</b>").repeated(2000);
  EXPECT_LT(ToStyledText(tangled).markup.size(), tangled.size());
}

TEST(Xml, RefusesWhatIsNestedBeyondReason) {
  XmlDocument document;
  // Both texts are well formed, so the deeper one can be refused for its depth alone.
  for (const int depth : {50, 30000})
    EXPECT_EQ(
        XmlDocument::Parse(QByteArray("<a>").repeated(depth) + QByteArray("</a>").repeated(depth), &document),
        depth == 50);
}

TEST(Xml, SearchesTheWholeDocumentInOrder) {
  XmlDocument document;
  ASSERT_TRUE(XmlDocument::Parse("<Root><A><B n=' -3 '/></A><C/><A><B n='4x'/><B/></A></Root>", &document));
  // One B lies in the first A and two in the second; the C between them must not disturb the
  // order.
  const auto found = document.FindAll("//Root/A/B");
  ASSERT_EQ(found.size(), 3u);
  EXPECT_EQ(found[0].Number("n"), -3);
  EXPECT_EQ(found[1].Number("n"), std::nullopt);
  EXPECT_EQ(found[2].Attribute("n", "none"), "none");
  EXPECT_FALSE(document.Find("//Missing"));
  EXPECT_TRUE(document.FindAll("//[").empty());
}

TEST(Xml, ReadsNothingOutsideTheTextAndKeepsTheDocumentAlive) {
  XmlElement element;
  {
    XmlDocument document;
    ASSERT_TRUE(XmlDocument::Parse("<!DOCTYPE r [<!ENTITY e SYSTEM 'file:///etc/passwd'>]><r><a>&e;</a></r>",
                                   &document));
    // The document's own handle ends with this block, and the element alone must keep the tree
    // alive.
    element = document.Root().Child("a");
  }
  EXPECT_EQ(element.Text(), "&e;");
  XmlDocument broken;
  // The first and last of these hold no element at all; the others are not closed properly.
  for (const char* text : {"", "<r>", "<r></x>", "plain"})
    EXPECT_FALSE(XmlDocument::Parse(text, &broken)) << text;
}

TEST(Xml, WrittenTextsComeBack) {
  XmlDocument document = XmlDocument::Make("setting");
  document.Root().ChildOrNew("a").SetText("<棋 & \"x\"> ");
  // A text of blanks alone would be dropped by pugixml's default parsing, so this depends on the
  // extra flag in Parse().
  document.Root().ChildOrNew("blank").SetText(" ");
  // ChildOrNew() must find the "a" made above. The line break has to be written as a character
  // reference, since a raw one in an attribute is read back as a blank.
  document.Root().ChildOrNew("a").SetAttribute("n", "1\n2");
  XmlDocument again;
  ASSERT_TRUE(XmlDocument::Parse(document.Write(), &again));
  EXPECT_EQ(again.Root().Child("a").Text(), "<棋 & \"x\"> ");
  EXPECT_EQ(again.Root().Child("blank").Text(), " ");
  EXPECT_EQ(again.Root().Child("a").Attribute("n"), "1\n2");
}
