/*
 * Registers each slot by address while it lives, so that those not filled exactly once can be
 * listed by name.
 */
#include "engine/slot.h"

#include <QtGlobal>

#include <set>

#include "engine/literals.h"

static std::set<const SlotBase*>& ExistingSlots() {
  // Made on first use, so it is ready for static slots in whatever file and outlives them.
  static std::set<const SlotBase*> existing;
  return existing;
}

SlotBase::SlotBase(QString name) : name_(std::move(name)) {
  ExistingSlots().insert(this);
}

SlotBase::~SlotBase() {
  ExistingSlots().erase(this);
}

void SlotBase::ComplainOfEmptiness() const {
  qCritical("the slot %s is called, but empty", qPrintable(name_));
}

QStringList SlotBase::Holes() {
  QStringList holes;
  for (const SlotBase* slot : ExistingSlots())
    if (slot->fills_ != 1) holes += slot->name_ + (slot->fills_ ? u": filled twice"_s : u": empty"_s);
  // The set is ordered by address, which can differ from run to run.
  holes.sort();
  return holes;
}
