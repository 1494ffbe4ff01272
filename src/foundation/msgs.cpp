/*
 * Implements the parts of the event bus that need no templates: event names, the handler lists by
 * key, and dispatch in the loose and predicate tables. Events are turned into their names, so an
 * event and a text of the same spelling share one list. Lists are made on registration; firing and
 * checking only look them up.
 */
#include "foundation/msgs.h"

#include "engine/gaps.h"
#include "foundation/log.h"

namespace {

QHash<int, QString> Names(std::initializer_list<std::pair<int, const char*>> members) {
  QHash<int, QString> names;
  // Of several names for one value the first is kept.
  for (const auto& [value, name] : members)
    if (!names.contains(value)) names.insert(value, QString::fromLatin1(name));
  return names;
}

// A value without a name becomes its digits, so it still makes a usable key.
QString NameIn(const QHash<int, QString>& names, int value) {
  const auto found = names.constFind(value);
  return found != names.cend() ? *found : QString::number(value);
}

}  // namespace

// Turns an entry such as X(A, 3) into the pair {3, "A"}, for the name tables below.
#define X(name, value) {value, #name},

QString EventName(eEventType event) {
  static const auto kNames = Names({
#include "foundation/events.def"
  });
  return NameIn(kNames, static_cast<int>(event));
}

QString EventName(WEventType event) {
  static const auto kNames = Names({
#include "foundation/wevents.def"
  });
  return NameIn(kNames, static_cast<int>(event));
}

#undef X

// The key's list, made when it is asked for the first time.
template <class List>
static std::shared_ptr<List> ListOf(const QString& key, QHash<QString, std::shared_ptr<List>>* table) {
  // For a new key this inserts a null pointer, which the next line replaces.
  auto& list = (*table)[key];
  if (!list) list = std::make_shared<List>();
  return list;
}

std::shared_ptr<Msgs::LooseList> Msgs::Loose(const QString& key) {
  return ListOf(key, &loose_);
}
std::shared_ptr<Msgs::TypedList> Msgs::Typed(const QString& key) {
  return ListOf(key, &typed_);
}

void Msgs::Fire(const QString& key, const Args& args) {
  // This copy of the pointer keeps the list alive if a handler calls RemoveEvent() for the same
  // key.
  const auto list = loose_.value(key);
  if (!list || list->IsEmpty()) return TellWrongListeners(key);
  list->Call(args);
}

// Called when nobody heard an event. Any handler still found under the key is therefore in the
// other table or takes other types; a key without handlers is passed over in silence.
void Msgs::TellWrongListeners(const QString& key) const {
  const auto loose = loose_.value(key);
  const auto typed = typed_.value(key);
  if ((loose && !loose->IsEmpty()) || (typed && !typed->IsEmpty())) gaps::WrongListener(key);
}

void Msgs::RemoveEvent(const QString& key) {
  // Cleared as well as taken out, since a running Fire() may still hold the list.
  if (const auto list = loose_.take(key)) list->Clear();
}

void Msgs::RemoveWithin(const QObject* root) {
  const auto removeFrom =
      [root](const auto table) {  // a copy: what a handler holds may unregister as it goes
        for (const auto& list : table) list->RemoveWithin(root);
      };
  removeFrom(loose_);
  removeFrom(typed_);
  removeFrom(predicates_);
}

void Msgs::AddLambda(const QString& key, QObject* owner, std::function<bool(const QVariant&)> predicate) {
  ListOf(key, &predicates_)->Add(owner, {}, [predicate](const QVariant& value, bool& agreed) {
    // After the first no, the later predicates are not asked any more.
    agreed = agreed && predicate(value);
  });
}

bool Msgs::Check(const QString& key, const QVariant& value) const {
  // Without any predicate the answer is yes.
  bool agreed = true;
  if (const auto list = predicates_.value(key)) list->Call(value, agreed);
  return agreed;
}

void Msgs::LogRegistration(const QString& key) {
  Log::Info("Event Register" + key);
}
void Msgs::WarnUnknown(const QString& key) {
  qWarning("没有找到对应的事件：%s", qUtf8Printable(key));
}
