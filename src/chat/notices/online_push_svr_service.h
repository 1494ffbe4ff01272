#pragma once

#include <QByteArray>

// Shows what the push server puts in front of the player: a dialog to confirm, one that counts down, or a
// toast.
struct OnlinePushSvrService {
  static void OnlinePushSvrServiceProcess(int result, int msgID, const QByteArray& bytes);
};
