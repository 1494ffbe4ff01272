#pragma once

#include <QObject>
#include <QStringList>

#include "engine/singleton.h"

// Finds advertisements in the lines that the player sends. It knows no words until GetAdkeyword() has fetched
// them.
class CheckIlligalWord : public QObject, public SingletonBase<CheckIlligalWord> {
 public:
  void GetAdkeyword();
  bool ContentChecked(const QString& text) const;  // true: it holds one of the words

  QStringList jsonObjects;  // the words
};
