#pragma once

#include <QVariantMap>

namespace proto::gm {
class Complaint;
}

// The row of a complaint: id, RoomNum, Reason, Supplement, Name, Time, Button, and whether it isReadable.
struct JudgeItem {
  static QVariantMap iniItem(const proto::gm::Complaint& complaint);
};
