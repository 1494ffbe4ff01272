/*
 * Each change here edits the room's record, and Keep then rebuilds the move list from it, stores
 * it under the account and notes its mark. If the server's state is known, the list is sent at
 * once. Otherwise mustLook makes Keep enter the room again, and SendStored sends the list once the
 * server's mark turns out to be a known one. The marks run from what the server last confirmed to
 * the newest list, so more than one means that something may not have arrived. TakeOver goes the
 * other way and makes the server's list the record.
 */
#include "live/record_chess/record_book_command.h"

#include <google/protobuf/util/message_differencer.h>

#include <span>

#include "board/rooms/live_room.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "game/put_stone.h"
#include "live/record_chess/live_commands.h"
#include "live/record_chess/live_net_events.h"
#include "net/gateway/channel_mgr.h"

// The marks of the lists that the server may have, oldest first.
static QStringList Sent() {
  // Skipping empty parts makes an empty setting give no marks, not one blank mark that would count
  // as a list.
  return XmlSetting::Inst().LiveSentLists.split(u' ', Qt::SkipEmptyParts);
}
// Over the limit the middle goes, never the newest: with 401 marks one is removed at index 200,
// which leaves the first 200 and the last 200. IsNewest and LookAgain rely on that last one.
static void SaveSent(QStringList marks) {
  constexpr qsizetype kMost = 400;  // a whole game without an answer
  // The first ones stay: the server has one of them, and its answer may have been lost with the link.
  if (marks.size() > kMost) marks.remove(kMost / 2, marks.size() - kMost);
  XmlSetting::Inst().SetLiveSentLists(marks.join(u' '));
}

// The key is checked first because Keep dereferences it for storing and sending.
static bool IsRecorderOf(const LiveRoom& room) {
  return room.roomKey && room.Game().IsExplainer(Session::Inst().uid);
}

// Not as a broadcast's undo, which may take two moves at once.
static void TakeBackTo(LiveRoom& room, int count) {
  // UnputStoneRemote takes the number of moves to drop, not the number to keep: with 10 moves and
  // a count of 4 it gets 6. The next colour is read only afterwards, from the shortened record.
  ChessData& record = room.GetChessData();
  record.UnputStoneRemote(record.setPieceData().GetMainBranchRoundNum() - count);
  room.SetNextMove(record.currStone());
}

// Replays the server's list on an emptied record. It doesn't go through Keep, which would send the
// same list straight back. StartFrom leaves a single mark, so HasUnsent and LookForMissing find
// nothing outstanding, and the stored list is cleared along with it.
void RecordBookCommand::TakeOver(LiveRoom& room, const std::vector<proto::game::SetPieceNotify>& moves) {
  TakeBackTo(room, 0);
  for (const proto::game::SetPieceNotify& move : moves)
    room.SetPieceRemote(move.x(), move.y(), static_cast<StoneColor>(move.color()));
  ListMoves(room);
  StartFrom(MarkOf(moves));
  XmlSetting::Inst().SetLiveOperateArray({});
  LiveCommands::Inst().mustLook = false;
  Msgs::Inst().Fire(RecordChessMsg::MTID_CS_LIVE_REFRESH_BOARD, MakeArgs(1));
}

// The common end of a retraction and a cut. The list is stored before the message goes out, so
// listeners find it already up to date.
static void KeepFirstMoves(LiveRoom& room, int count) {
  TakeBackTo(room, count);
  RecordBookCommand::Keep(room);
  Msgs::Inst().Fire(RecordChessMsg::MTID_CS_LIVE_REFRESH_BOARD, MakeArgs(1));
}

// The stone is tried on a clone first, at the viewed round, so a refused one leaves the record,
// the stored list and the marks as they were. Only then is the same stone put at the same round in
// the real record.
bool RecordBookCommand::OnDropPiece(int x, int y, StoneColor color, LiveRoom& room) {
  if (!IsRecorderOf(room)) return false;
  const int round = room.GetChessData().setPieceData().GetViewRound();
  ChessData trial;
  room.GetChessData().Clone(trial);
  int taken = 0;
  if (trial.PutStoneRemote(x, y, color, taken, round) != PutStoneResult::PUTSTONE_SUCCESS) return false;
  room.SetPieceRemote(ChessUtil::GetServerSetPiece(x, y, color), Session::Inst().uid, false, round);
  Keep(room);
  Msgs::Inst().Fire(RecordChessMsg::MTID_CS_LIVE_REFRESH_BOARD,
                    MakeArgs(PutStone{x, y, static_cast<int>(color)}));
  return true;
}

// Viewing move 5 keeps the first 4. At round 0 there is nothing to take back, hence the lower
// bound of 1.
bool RecordBookCommand::OnRetract(LiveRoom& room) {
  const int viewed = room.GetChessData().setPieceData().GetLastViewRound();
  if (!IsRecorderOf(room) || viewed < 1) return false;
  KeepFirstMoves(room, viewed - 1);
  return true;
}

// With the last round in view nothing would be cut, so no list is stored or sent.
void RecordBookCommand::CutAfterView(LiveRoom& room) {
  const ChessData& record = room.GetChessData();
  if (IsRecorderOf(room) && !record.IsLastRound())
    KeepFirstMoves(room, record.setPieceData().GetLastViewRound());
}

// A closing pass shows only indirectly: the last round is viewed, there is a last move, and the
// room refuses a further skip.
bool RecordBookCommand::EndsWithPass(LiveRoom& room) {
  const ChessData& record = room.GetChessData();
  return record.IsLastRound() && record.setPieceData().GetLastPiece() && !room.CanSkipRoundLive();
}

// Only the main branch is read, so variations never reach the stored or the sent list.
void RecordBookCommand::ListMoves(LiveRoom& room) {
  room.operatearray.Reset();
  for (const SetPiecePtr& move : *room.GetChessData().setPieceData()._mainBranch)
    room.operatearray.PutOperate({EMOperateType::OT_SETPIECE, 0, move->x, move->y, move->side});
}

void RecordBookCommand::Keep(LiveRoom& room) {
  if (!IsRecorderOf(room)) return;
  const qint64 uid = Session::Inst().uid;
  ListMoves(room);
  // The list has no passes: the colours of its stones tell of them, but for one at the very end.
  OperateArray stored = room.operatearray;
  // Only the stored copy gets the pass. The sent list and its mark are made from the room's own
  // list, which is why MovesOf has to strip the pass again before marks are compared.
  if (EndsWithPass(room)) stored.PutOperate({EMOperateType::OT_SKIPROUND, 0, 0, 0, StoneColor::SC_NONE});
  XmlSetting::Inst().SetLiveOperateArray(stored.ToJsonString(uid, *room.roomKey));
  const auto moves = room.operatearray.GetSetPieceNotifyList();
  const QString mark = MarkOf(moves);
  // The mark is saved before sending, so a list whose answer is lost is still recognised later. A
  // list equal to the newest adds no mark, for example when only a closing pass was added. An
  // older one that returns is noted again, as in A, B, A.
  if (!IsNewest(mark)) SaveSent(Sent() << mark);
  if (LiveCommands::Inst().mustLook) return LookAgain(*room.roomKey);
  LiveCommands::Inst().UpdateChess(uid, *room.roomKey, moves, mark);
}

bool RecordBookCommand::MayBeOurs(const QString& mark) {
  return Sent().contains(mark);
}
// Without marks the index is -1, for which value() gives an empty string, while MarkOf gives 12
// characters.
bool RecordBookCommand::IsNewest(const QString& mark) {
  return Sent().value(Sent().size() - 1) == mark;
}
void RecordBookCommand::StartFrom(const QString& mark) {
  SaveSent({mark});
}
// Drops what came before the first occurrence: A, B, C confirmed with B leaves B, C. In A, B, A an
// answer for A may belong to the first one, so B has to stay. An unknown mark has index -1, which
// is raised to 0 and drops nothing.
void RecordBookCommand::Confirm(const QString& mark) {
  const QStringList sent = Sent();
  SaveSent(sent.mid(std::max<qsizetype>(sent.indexOf(mark), 0)));
}

// The session's uid is part of both setting names, so it has to be set before this is called.
void RecordBookCommand::LoadOwn() {
  XmlSetting& setting = XmlSetting::Inst();
  const QString uid = QString::number(Session::Inst().uid);
  setting.LiveOperateArray = setting.GetSingleElement(u"/setting/OperateArray"_s + uid);
  setting.LiveSentLists = setting.GetSingleElement(u"/setting/SentLists"_s + uid);
}

// Fills the key as a side result. A list that can't be read, or that belongs to another account,
// gives none.
static std::optional<OperateArray> ReadStored(proto::game::RoomKey& key) {
  OperateArray stored;
  int64_t uid = 0;
  if (!stored.FromJson(XmlSetting::Inst().LiveOperateArray, uid, key) || uid != Session::Inst().uid)
    return {};
  return stored;
}

std::optional<OperateArray> RecordBookCommand::Stored(const proto::game::RoomKey& key) {
  proto::game::RoomKey ofStored;
  auto stored = ReadStored(ofStored);
  // If reading failed, stored is already empty, so the outcome is none whatever the keys say.
  return google::protobuf::util::MessageDifferencer::Equals(ofStored, key) ? stored : std::nullopt;
}

static std::vector<proto::game::SetPieceNotify> MovesOf(OperateArray stored) {
  if (!stored.empty() && stored.back().type == EMOperateType::OT_SKIPROUND) stored.PopOperate();
  return stored.GetSetPieceNotifyList();
}

// A single mark means that nothing newer than the server's known list was made here. The length is
// compared first, which also keeps first() within bounds. With 3 own moves against 5 of theirs,
// the mark of their first 3 is compared: if it is equal, their list merely continues his and
// nothing would be lost.
bool RecordBookCommand::HasUnsent(const proto::game::RoomKey& key,
                                  const std::vector<proto::game::SetPieceNotify>& theirs) {
  const auto stored = Stored(key);
  if (!stored || Sent().size() < 2) return false;
  const auto own = MovesOf(*stored);
  return own.size() > theirs.size() || MarkOf(own) != MarkOf(std::span(theirs).first(own.size()));
}

void RecordBookCommand::LookAgain(const proto::game::RoomKey& key) {
  LiveCommands::Inst().EnterAgain(Session::Inst().uid, key, Sent().value(Sent().size() - 1));
}

void RecordBookCommand::LookForMissing() {
  proto::game::RoomKey key;
  const bool isInDoubt = Sent().size() > 1 || LiveCommands::Inst().mustLook;
  // ReadStored comes last because it fills the key that LookAgain needs.
  if (isInDoubt && ChannelMgr::Inst().FGWChannelIsConnected() && ReadStored(key)) LookAgain(key);
}

// The mark is that of the server's present list. One that isn't known here may come from another
// device, so nothing is overwritten. A known one settles the doubt, and mustLook is cleared even
// if nothing is stored for this room. If it is the newest, only older marks are dropped; otherwise
// the whole stored list goes out, under the mark that Keep has already saved.
void RecordBookCommand::SendStored(const proto::game::RoomKey& key, const QString& mark) {
  if (!MayBeOurs(mark)) return;
  LiveCommands::Inst().mustLook = false;
  const auto stored = Stored(key);
  if (!stored) return;
  if (IsNewest(mark)) return Confirm(mark);
  const auto moves = MovesOf(*stored);
  LiveCommands::Inst().UpdateChess(Session::Inst().uid, key, moves, MarkOf(moves));
}
