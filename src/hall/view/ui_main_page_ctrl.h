#pragma once

#include <QString>

#include "ui/ui_controller_base.h"

class UIMainPageBase;

// Keeps what the main page tells of the player and of other features current: whether they are a moderator,
// the red points of the doors, and the player's presence.
class UIMainPageCtrl : public UIControllerBase {
  Q_OBJECT
 public:
  explicit UIMainPageCtrl(UIMainPageBase* mainPage);
  void RegEvent() override;

 protected:
  void Start() override;
  void OnEnable() override;

 private:
  void GetGMPermissionRsp(const Args& args);
  void RefreshBtnKairoRedPoint(const Args&);
  void RefreshBtnChatRedPoint();
  void RefreshBtnNotifyRedPoint(const Args&);
  void RefreshBtnCallGMRedPoint(const Args& args);
  void PollUnread(const QString& button, const QString& service, const QStringList& flags);
};
