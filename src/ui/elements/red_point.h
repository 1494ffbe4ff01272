#pragma once

#include "engine/literals.h"
#include "ui/kit/controls.h"

// The red badge on a button or tab, with a count or without. `text` is what it shows.
class RedPoint : public UIPart {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit RedPoint(QObject* parent = nullptr) : UIPart(parent) { Hide(); }

  void SetRedPoint(bool show) { SetRedPoint(show, 0); }
  void SetRedPoint(bool show, int num) {
    num_ = num;
    SetVisible(show);
    if (show) SetText(num < 1 ? QString() : num > maxNum ? u"%1+"_s.arg(maxNum) : QString::number(num));
  }
  void SetRedPoint(bool show, const QString& num) { SetRedPoint(show, num.toInt()); }
  void SetRedPoint(bool show, const char* num) { SetRedPoint(show, QString::fromLatin1(num)); }
  int Num() const { return num_; }

  int maxNum = 99;

 private:
  int num_ = 0;
};
