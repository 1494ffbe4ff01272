#pragma once

#include <set>

#include "service_desk/messages/gm.pb.h"
#include "service_desk/moderator/gm_events.h"
#include "ui/kit/controls.h"
#include "ui/kit/ui_rows.h"
#include "ui/ui_controller_base.h"

struct PunishPlayerDto {
  qint64 uid = 0;
  int time = 0;  // seconds
  QString reason, name;
  bool AllRoomNotify = false;
  int type = 0;  // one of PunishmentKinds()
};

// What the moderators' panel does with the server: it keeps the open complaints current, leads into their
// rooms, and gives and lifts punishments.
class UIGMPanelControl : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIRows, complaints)      // of JudgeItem
  UI_PART(UIToggle, togWholeRoom)  // opening a complaint clears all about the same room

 public:
  using UIControllerBase::UIControllerBase;
  void Init(const Args& args) override;  // a GMPanelInitDto, or nothing
  void RegEvent() override;

  void MakePlayer(const PunishPlayerDto& punishment);
  void UnMakePlayer(qint64 uid, int kind);

 protected:
  void Start() override;

 private:
  void OnComplaints(const Args& args);
  void ShowComplaints();
  void OpenComplaint(int index);
  void ClearComplaint(const proto::gm::Complaint& complaint, bool wholeRoom);
  void OnRoomFound(const Args& args);
  void OnRoomOpened(const Args& args);

  std::vector<proto::gm::Complaint> held_;
  std::set<qint64> cleared_;                    // a list that comes late may still have them
  std::optional<proto::gm::Complaint> opened_;  // into whose room he is on his way
  std::optional<proto::game::RoomKey> room_;    // where the player was met
};
