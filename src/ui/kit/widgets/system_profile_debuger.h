#pragma once

#include <QElapsedTimer>

#include "engine/life_cycle.h"
#include "ui/kit/controls.h"

// Frame rate and memory, for looking at while developing. AppProfile draws it over a page.
class SystemProfileDebuger : public QObject, public LifeCycle {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, fpsText)
  UI_PART(UIText, heapSizeText)         // what the allocator took from the system …
  UI_PART(UIText, usedSizeText)         // … and gave out
  UI_PART(UIText, allocatedMemoryText)  // in memory now
  UI_PART(UIText, reservedMemoryText)   // address space
  UI_PART(UIText, unusedReservedMemoryText)

 public:
  explicit SystemProfileDebuger(QObject* parent = nullptr) : QObject(parent) { BeginLife(); }
  ~SystemProfileDebuger() override { EndLife(); }
  void ShowAndHide() { SetActive(!IsActiveNow()); }

 protected:
  void Start() override;
  void Update() override;

 private:
  void ShowMemory();
  QElapsedTimer time_;
  int frames_ = 0, index_ = 1;
};
