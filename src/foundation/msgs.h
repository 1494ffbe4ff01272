#pragma once

#include <QHash>

#include <array>
#include <typeindex>

#include "engine/args.h"
#include "engine/handler_list.h"
#include "engine/singleton.h"
#include "foundation/event_types.h"

// The application's event bus: handlers are called at once, in order of registration, and die with their
// owner. A handler added during a dispatch is called in it; one removed before its turn isn't; what a handler
// throws ends the dispatch and reaches whoever fired.
//
//   Msgs::Inst().Reg(eEventType::GAME_STATE_CHANGED, this, &Hall::OnStateChanged);  // takes const Args&
//   Msgs::Inst().Reg(eEventType::SETTING_ITEM_CHANGED, "SetBackground", this, [this](const Args&) { … });
//   Msgs::Inst().Fire(eEventType::GAME_STATE_CHANGED, MakeArgs(16));
//
// The typed table is apart from it: Send() reaches the handlers under its key whose parameters have exactly
// the types of the given values.
//
//   Msgs::Inst().Register(WEventType::UpdateRound, this, &Bets::OnRound);  // takes int, const QString&
//   Msgs::Inst().Send(WEventType::UpdateRound, 3, QString("x"));
//
// An event whose only handlers stand in the other table, or take other types, is told as a gap.
class Msgs : public SingletonBase<Msgs> {
 public:
  using CallBack = std::function<void(const Args&)>;

  // A member function is registered once, however often Reg() is called; a lambda counts anew each time.
  template <class T, class B>
  void Reg(const QString& key, T* owner, void (B::*method)(const Args&)) {
    Loose(key)->Add(owner, MethodIdentity(method),
                    [owner, method](const Args& args) { (owner->*method)(args); });
  }
  void Reg(const QString& key, QObject* owner, CallBack handler) {
    Loose(key)->Add(owner, {}, std::move(handler));
  }
  template <class... T>
  void Reg(eEventType event, T&&... rest) {
    RegEvent(event, std::forward<T>(rest)...);
  }
  template <class... T>
  void RegMsg(const QString& key, T&&... rest) {
    Reg(key, std::forward<T>(rest)...);
  }

  // Without a method: all that the owner registered under the key.
  template <class T, class B>
  void UnReg(const QString& key, T* owner, void (B::*method)(const Args&)) {
    if (const auto list = loose_.value(key)) list->Remove(owner, MethodIdentity(method));
  }
  void UnReg(const QString& key, const QObject* owner) {
    if (const auto list = loose_.value(key)) list->Remove(owner);
  }
  template <class... T>
  void UnReg(eEventType event, T&&... rest) {
    UnRegEvent(event, std::forward<T>(rest)...);
  }

  void Fire(const QString& key, const Args& args = {});
  void Fire(eEventType event, const Args& args = {}) { Fire(EventName(event), args); }
  // The sub id is a template so that a list in braces means arguments.
  template <class S, std::enable_if_t<std::is_convertible_v<S, QString>, int> = 0>
  void Fire(eEventType event, const S& subId, const Args& args = {}) {
    Fire(EventName(event) + subId, args);
  }
  void SendMsg(const QString& key, const Args& args = {}) { Fire(key, args); }
  void RemoveEvent(const QString& key);  // drops all handlers of the loose table's key

  // Drops, from all tables, the handlers of the object and of its descendants.
  void RemoveWithin(const QObject* root);

  // Typed table. A key is a text or a WEventType; a handler a member function or a lambda of up to four
  // parameters.
  template <class... T>
  void Register(const QString& key, T&&... rest) {
    LogRegistration(key);
    OnRegister(key, std::forward<T>(rest)...);
  }
  template <class... T>
  void Register(WEventType event, T&&... rest) {
    Register(EventName(event), std::forward<T>(rest)...);
  }
  template <class T, class B, class... P>
  void OnRegister(const QString& key, T* owner, void (B::*method)(P...)) {  // the same without a log line
    AddTyped<P...>(key, owner, MethodIdentity(method),
                   [owner, method](P... values) { (owner->*method)(values...); });
  }
  template <class F>
  void OnRegister(const QString& key, QObject* owner, F handler) {
    AddLambda(key, owner, std::function(std::move(handler)));
  }

  template <class T, class B, class... P>
  void UnRegister(const QString& key, T* owner, void (B::*method)(P...)) {
    if (const auto list = typed_.value(key)) list->Remove(owner, MethodIdentity(method));
  }
  void UnRegister(const QString& key, const QObject* owner) {
    if (const auto list = typed_.value(key)) list->Remove(owner);
  }
  template <class... T>
  void UnRegister(WEventType event, T&&... rest) {
    UnRegister(EventName(event), std::forward<T>(rest)...);
  }

  template <class... V>
  void Send(const QString& key, const V&... values) {
    SendValues<ArgType<V>...>(key, ArgType<V>(values)...);
  }
  template <class... V>
  void Send(WEventType event, const V&... values) {
    Send(EventName(event), values...);
  }
  template <class V>
  void TriggerEvent(const QString& key, const V& value) {  // as Send(), but an unknown key is worth a warning
    if (!EventContainKey(key)) return WarnUnknown(key);
    Send(key, value);
  }
  bool EventContainKey(const QString& key) const { return typed_.contains(key); }

  // Whether nobody objects: a handler that OnRegister() was given and that answers a const QVariant& with a
  // bool is asked about the value. The first no ends the round.
  bool Check(const QString& key, const QVariant& value) const;
  bool Check(eEventType event, const QVariant& value) const { return Check(EventName(event), value); }

 private:
  friend class SingletonBase<Msgs>;
  using LooseList = HandlerList<const Args&>;
  struct TypedCall {
    std::type_index types;
    const void* const* values;
    bool* isHeard;
  };
  using TypedList = HandlerList<const TypedCall&>;
  using PredicateList = HandlerList<const QVariant&, bool&>;

  template <class... P>
  static std::type_index TypesOf() {
    return std::type_index(typeid(std::tuple<ArgType<P>...>));
  }

  template <class... T>
  void RegEvent(eEventType event, const QString& subId, T&&... rest) {
    Reg(EventName(event) + subId, std::forward<T>(rest)...);
  }
  template <class O, class H>
  void RegEvent(eEventType event, O* owner, H handler) {
    Reg(EventName(event), owner, handler);
  }
  template <class... T>
  void UnRegEvent(eEventType event, const QString& subId, T&&... rest) {
    UnReg(EventName(event) + subId, std::forward<T>(rest)...);
  }
  template <class O, class... H, std::enable_if_t<std::is_base_of_v<QObject, O>, int> = 0>
  void UnRegEvent(eEventType event, O* owner, H... method) {
    UnReg(EventName(event), owner, method...);
  }

  template <class... P, class F>
  void AddTyped(const QString& key, QObject* owner, const QByteArray& identity, F handler) {
    AddTypedHandler<P...>(key, owner, identity, std::move(handler), std::index_sequence_for<P...>());
  }
  template <class... P, class F, size_t... I>
  void AddTypedHandler(const QString& key, QObject* owner, const QByteArray& identity, F handler,
                       std::index_sequence<I...>) {
    static_assert(sizeof...(P) <= 4);
    Typed(key)->Add(owner, identity, [handler](const TypedCall& call) {
      if (call.types != TypesOf<P...>()) return;
      *call.isHeard = true;
      handler(*static_cast<const ArgType<P>*>(call.values[I])...);
    });
  }
  template <class... P>
  void AddLambda(const QString& key, QObject* owner, std::function<void(P...)> handler) {
    AddTyped<P...>(key, owner, {}, std::move(handler));
  }
  void AddLambda(const QString& key, QObject* owner, std::function<bool(const QVariant&)> predicate);
  template <class... V>
  void SendValues(const QString& key, const V&... values) {
    const std::array<const void*, sizeof...(V) + 1> places = {&values..., nullptr};
    bool isHeard = false;
    if (const auto list = typed_.value(key)) list->Call(TypedCall{TypesOf<V...>(), places.data(), &isHeard});
    if (!isHeard) TellWrongListeners(key);
  }

  std::shared_ptr<LooseList> Loose(const QString& key);
  std::shared_ptr<TypedList> Typed(const QString& key);
  void TellWrongListeners(const QString& key) const;
  static void LogRegistration(const QString& key);
  static void WarnUnknown(const QString& key);

  QHash<QString, std::shared_ptr<LooseList>> loose_;
  QHash<QString, std::shared_ptr<TypedList>> typed_;
  QHash<QString, std::shared_ptr<PredicateList>> predicates_;
};
