/*
 * Copies the server's summary of a broadcast room into the entry kept for it, and answers which
 * server the older one-room state means. Entries are found by the text form of the room key, and
 * asking for a room not seen before creates one with default values. SetLiveInfo overwrites such
 * an entry in place, so references to it show the new values.
 */
#include "live/broadcast/live_info_mgr.h"

#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"

LiveInfoStruct& LiveInfoMgr::GetLiveInfo(const proto::game::RoomKey& roomKey) {
  return GetLiveInfo(CommonTool::GetRoomKeyString(roomKey));
}

bool LiveInfoMgr::SetLiveInfo(LiveInfoStruct& liveinfo, const proto::broadcast::RoomBriefInfo& info) {
  const proto::game::RoomKey& key = info.room_key();
  const proto::broadcast::RoomShowConfig& show = info.room_show_config();
  Log::Info(MT::Live,
            u"SetLiveInfo : CreateTime:  %1 chessID: %2"_s.arg(info.create_time()).arg(info.chess_id()));
  // Presence is tested, not value: a server id explicitly sent as 0 passes.
  if (!key.has_server_type() || !key.has_server_id()) return false;
  liveinfo.SvrType = key.server_type();
  liveinfo.SvrID = liveinfo.PCSrvID = key.server_id();
  liveinfo.IShowID = liveinfo.PCRoomID = key.room_id();
  liveinfo.RoomID = QString::number(key.room_id());
  liveinfo.CreateTime = info.create_time();
  liveinfo.IShowType = info.room_type();
  liveinfo.Status = info.state();
  liveinfo.is_betting_room = show.betting_room();
  liveinfo.BoardSize = info.has_rule() ? info.rule().boardsize() : 19;
  liveinfo.RoomName =
      show.title().empty() ? UIHelper::GetGameType(show.game_type()) : QString::fromStdString(show.title());
  // Added in 64 bits, so that two large counts can't overflow before the cast.
  liveinfo.RoomPeopleNum = static_cast<int>(qint64(info.ob_count()) + info.pc_ob_count());
  // The entry may hold an earlier summary, whose players would otherwise stay.
  liveinfo.blackPlayer = liveinfo.whitePlayer = std::nullopt;
  for (const proto::broadcast::UserInfo& player : info.game_users()) {
    liveinfo.IClientType = player.client_type();
    liveinfo.IReserver1 = player.stone_color();
    liveinfo.IReserver2 = player.grade();
    liveinfo.IReserver3 = player.avatar();
    liveinfo.IReserver4 = player.country();
    // The first player of a colour wins, while the fields above keep the last player. With colours
    // 1, 1, 2, black is the first player, white the third, and IReserver1 ends as 2.
    if (player.stone_color() == 1 && !liveinfo.blackPlayer) liveinfo.blackPlayer = player;
    if (player.stone_color() == 2 && !liveinfo.whitePlayer) liveinfo.whitePlayer = player;
  }
  return true;
}

int LiveInfo::PCSrvID() {
  return GameConfigMgr::Inst().IsQuilloEnvironment() ? 1 : _PCSrvID;
}
