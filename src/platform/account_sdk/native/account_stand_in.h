#pragma once

#include <QString>
#include <QStringList>

#include <functional>

// What stands behind the account SDK's entries: accounts that live on this device. A login asks the person
// for one, by the chooser; the one used last signs in by itself at the next start, until a logout. No
// platform is asked, and nothing secret is kept.
class AccountStandIn {
 public:
  struct Question {
    QString channel;                                   // "Parlo", "Sennet" or "Guest"
    QStringList remembered;                            // accounts of that channel, the latest first
    std::function<void(const QString& account)> done;  // once; an empty name: cancelled
    std::function<void(const QString& account)> forget;
  };
  // Who asks: the account dialog. Without one every login counts as cancelled.
  static void SetChooser(std::function<void(const Question&)> chooser);
  // Hears that a text was shared; it is on the clipboard by then.
  static void SetShareNotice(std::function<void(const QString& text)> notice);

  // Another app starts this one with an account, with data for the client.
  static void WakeUp(const QString& channel, const QString& account, int retCode, const QString& extraJson);
};
