#pragma once

#include <QHash>

#include <vector>

#include "board/rooms/room.h"
#include "game/messages/game.pb.h"
#include "players/messages/user_list_room.pb.h"
#include "ui/kit/controls.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/ui_controller_base.h"

// Everybody in a room: the players and those who watch, page by page from the member-list server, in one of
// eight orders. Drawn by MemberList { part: view._memberList }.
class GamingMemberList : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIButton, textTitleName)  // the column titles choose the order
  UI_PART(UIButton, textTitleGrade)
  UI_PART(UIButton, textTitleWin)
  UI_PART(UIButton, textTitleLose)
  UI_PART(UILoopViewPlus, mLoopListView)  // name, grade, win, lose, head, badge, flag
  UI_VALUE(int, curSortType, CurSortType, 1)
  UI_VALUE(int, curMemberCount, CurMemberCount, 0)

 public:
  using Entry = proto::user_list_mgr::PlayerEntry;
  explicit GamingMemberList(QObject* parent);

  using UIControllerBase::Init;
  void Init(const proto::game::RoomKey& roomKey,
            std::shared_ptr<Room> room);  // for the same game again: nothing
  void LeaveRoom();
  void OnRoomClosed();

  const std::vector<Entry>& Members() const { return memberList_; }
  static void Sort(std::vector<Entry>* members, int order, qint64 whiteId, qint64 blackId);

 protected:
  void OnEnable() override { SubscribeSoon(); }
  void OnDisable() override { Unsubscribe(); }
  void Destroy() override;
  void Update() override;

 private:
  bool Follows(const proto::game::RoomKey& roomKey, const Game& game) const;
  void RegisterEvents(bool on);
  void SubscribeSoon();
  void Unsubscribe();
  void FetchPage(int page);
  void ChooseOrder(int order);

  void OnMemberListResponse(const proto::user_list_room::FetchRoomListResponse& page);
  void Enter(Entry entry);
  void Exit(qint64 uid);
  void Change(const Entry& entry);
  void DropHead(qint64 uid);
  void SetCount(int count);
  void ShowList(bool keepPlace);
  void FillRow(int index, QVariantMap& row);
  void Clear();

  proto::game::RoomKey roomKey_;
  std::shared_ptr<Room> room_;
  qint64 whiteId_ = 0, blackId_ = 0;
  std::vector<Entry> memberList_;  // `occupation` holds the weight in the order
  std::vector<Entry> drawn_;       // memberList_ as it was at the last redraw
  QHash<qint64, UIImage*> heads_;  // of the rows seen so far
  QList<UIImage*> oldHeads_;       // which rows hold until the next redraw
  int curPage_ = 0;                // the last one received
  bool isSubscribed_ = false;
  bool refreshOnTime_ = false;  // something changed since the last redraw
};
