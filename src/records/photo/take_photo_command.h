#pragma once

#include <QObject>
#include <QString>

#include <functional>

#include "engine/singleton.h"

// The door to counting by photograph, and the permissions that a phone wants for it.
class TakePhotoCommand : public QObject, public SingletonBase<TakePhotoCommand> {
 public:
  const int gapTimeSecond = 172800;  // before a permission is asked for again

  void EnterPaiZhaoShuZi();
  void WithStoragePermission(QObject* owner, std::function<void()> granted);

 private:
  struct Permission {
    int (*check)();
    void (*request)();
    QString reason, refusal;
    double wait;  // seconds for the system's dialog
  };
  void With(const Permission& permission, QObject* owner, std::function<void()> granted);
};
