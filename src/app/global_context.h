#pragma once

#include <QObject>

#include "engine/singleton.h"

// Binds the notifications of the native adapter, and the requests of GlobalView, to what is done about them.
// The adapter's dispatcher serves all contexts.
class GlobalRoot : public QObject, public SingletonBase<GlobalRoot> {
 public:
  void Init();

 private:
  void MapBindings();
  void Mediate();
};

void InitHallCommand();  // asks for the number of mails

namespace UpLoadLogToSvrCommond {
QString GetIP();  // the last of this machine's addresses
}
