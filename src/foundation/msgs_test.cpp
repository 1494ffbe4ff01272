/*
 * Drives the message hub through its singleton: handlers are registered under a key and an owning
 * QObject, and most of them append a short text to one shared list. The tests fire keys and
 * compare that list with the calls they expect, in order. The list is cleared before each test and
 * the services are dropped after it, so a test starts with its own registrations.
 */
#include "foundation/msgs.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>

namespace {

QStringList calls;

class Listener : public QObject {
 public:
  explicit Listener(const QString& name = "a") { setObjectName(name); }
  // Joins the owner's name and the number of arguments, so "a2" means that the handler of "a" got
  // two.
  void OnEvent(const Args& args) { calls += objectName() + QString::number(args.size()); }
  // Unregisters itself from within the round that is calling it.
  void OnOnce(const Args&) {
    calls += objectName() + "!";
    Msgs::Inst().UnReg("k", this, &Listener::OnOnce);
  }
  void OnFlag(bool flag) { calls += flag ? "true" : "false"; }
  void OnPair(int number, const QString& text) { calls += QString::number(number) + text; }
  void OnNothing() { calls += "nothing"; }
};

class MsgsTest : public testing::Test {
 protected:
  void SetUp() override { calls.clear(); }
  void TearDown() override { Services::DropAll(); }
  // Clears the list first, so the result holds the calls of this one round.
  QStringList Fired(const QString& key) {
    calls.clear();
    Msgs::Inst().Fire(key);
    return calls;
  }
  // gtest builds a new fixture for each test, so the reference is taken again after the previous
  // test's DropAll.
  Msgs& msgs = Msgs::Inst();
};

TEST_F(MsgsTest, KeysComeFromNamesNumbersAndSubIds) {
  Listener listener;
  msgs.Reg("12345", &listener, &Listener::OnEvent);
  msgs.Reg("12345", &listener, &Listener::OnEvent);  // once is enough
  msgs.Fire(static_cast<eEventType>(12345), MakeArgs(1, "x"));
  EXPECT_EQ(calls, QStringList({"a2"}));

  msgs.Reg(eEventType::SETTING_ITEM_CHANGED, "SetBackground", &listener, &Listener::OnEvent);
  msgs.Reg(eEventType::FLY_CUTTER_LEFT_NUM_NOTIFY, &listener, &Listener::OnEvent);
  calls.clear();
  // Without the sub id the key is another one, so the handler stays silent.
  msgs.Fire(eEventType::SETTING_ITEM_CHANGED);
  EXPECT_TRUE(calls.isEmpty());
  msgs.Fire(eEventType::SETTING_ITEM_CHANGED, "SetBackground");
  // The text key is the name of the event with the sub id directly behind it, without a separator.
  msgs.Fire("SETTING_ITEM_CHANGEDSetBackground");
  msgs.Fire(eEventType::FLY_CUTTER_LEFT_NUM_TOP_NOTIFY);  // shares the value
  EXPECT_EQ(calls.size(), 3);
  msgs.UnReg(eEventType::SETTING_ITEM_CHANGED, "SetBackground", &listener, &Listener::OnEvent);
  EXPECT_TRUE(Fired("SETTING_ITEM_CHANGEDSetBackground").isEmpty());
}

TEST_F(MsgsTest, TheListMayChangeWhileItIsCalled) {
  Listener a("a"), b("b"), late("late");
  auto doomed = std::make_unique<Listener>("doomed");
  msgs.Reg("k", &a, &Listener::OnOnce);
  // In the middle of a round this handler removes itself, adds a new one and destroys the owner of
  // one still to come. The expected list shows that the added handler is called in the same round
  // and the destroyed owner's is not.
  msgs.Reg("k", &b, [&](const Args&) {
    calls += "b";
    msgs.UnReg("k", &b);
    msgs.Reg("k", &late, &Listener::OnEvent);
    doomed.reset();
  });
  msgs.Reg("k", doomed.get(), &Listener::OnEvent);
  EXPECT_EQ(Fired("k"), QStringList({"a!", "b", "late0"}));
  EXPECT_EQ(Fired("k"), QStringList({"late0"}));
}

TEST_F(MsgsTest, WhatAHandlerThrowsReachesTheFirerAndSparesTheNextRound) {
  Listener a, b("b");
  // Unregisters before it throws, so the second round meets only the handler of "b".
  msgs.Reg("k", &a, [&](const Args&) {
    msgs.UnReg("k", &a);
    throw std::runtime_error("x");
  });
  msgs.Reg("k", &b, &Listener::OnEvent);
  EXPECT_THROW(msgs.Fire("k"), std::runtime_error);
  EXPECT_EQ(Fired("k"), QStringList({"b0"}));
}

TEST_F(MsgsTest, TypedHandlersAreChosenByTheirParameters) {
  Listener listener;
  msgs.Register("r", &listener, &Listener::OnFlag);
  msgs.Register("r", &listener, &Listener::OnNothing);
  msgs.Register("r", &listener, &Listener::OnPair);
  msgs.Register("r", &listener, [](const QString& text) { calls += "lambda " + text; });
  msgs.Send("r", true);
  msgs.Send("r");
  msgs.Send("r", 5, "x");
  msgs.Send("r", "y");
  // No handler takes a double, and 5.0 isn't turned into an int for OnFlag or OnPair. Fire with
  // the same key adds nothing either, so six calls leave four texts.
  msgs.Send("r", 5.0);
  msgs.Fire("r");
  EXPECT_EQ(calls, QStringList({"true", "nothing", "5x", "lambda y"}));
  msgs.UnRegister("r", &listener);
  EXPECT_TRUE(msgs.EventContainKey("r"));
  EXPECT_FALSE(msgs.EventContainKey("k"));
}

TEST_F(MsgsTest, OnePredicateIsEnoughToObject) {
  EXPECT_TRUE(msgs.Check("p", 1)) << "nobody to ask";
  QObject owner;
  {
    QObject strict;
    msgs.OnRegister("p", &strict, [](const QVariant& value) { return value.toInt() < 5; });
    // The comma expression notes the call and then returns true.
    msgs.OnRegister("p", &owner, [](const QVariant&) { return calls += "asked", true; });
    EXPECT_TRUE(msgs.Check("p", 4));
    EXPECT_FALSE(msgs.Check("p", 5));
    EXPECT_EQ(calls.size(), 1) << "the first no ends the round";
  }
  // The strict predicate went with its owner at the end of the block; the remaining one accepts 5.
  EXPECT_TRUE(msgs.Check("p", 5)) << "its owner is gone";
  EXPECT_FALSE(msgs.EventContainKey("p"));
}

}  // namespace
