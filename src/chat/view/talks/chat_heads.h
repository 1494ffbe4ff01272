#pragma once

#include <QObject>

#include <map>

#include "ui/kit/controls.h"

// The heads in a chat's rows: one picture for each player, however many rows show him.
class ChatHeads : public QObject {
 public:
  using QObject::QObject;

  UIImage* Of(qint64 uid) {
    UIImage*& head = heads_[uid];
    return head ? head : head = new UIImage(this);
  }
  UIImage* Own();
  // `avatar`: -1 the picture at `url`, else a built-in head.
  UIImage* Show(qint64 uid, int avatar, const QString& url);

 private:
  std::map<qint64, UIImage*> heads_;
};
