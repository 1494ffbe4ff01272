#pragma once

#include <QString>

#include <memory>

class PageGamingChat;
class Room;
namespace proto {
class SetPieceBranch;
}

// What saving a record as a file needs.
struct ChessBookDownloadInfo {
  QString blackName, whiteName, gameName;  // fit for a file's name
  qint64 bookId = 0;
  QString data;  // SGF
};

// What the playback bar asks of the screen that it sits on. A game screen gets most of it from
// UIBookPlayerViewBase.
class IBookPlayer {
 public:
  virtual ~IBookPlayer() = default;

  virtual Room* GetCurRoom() = 0;
  virtual void OnTrendJudge() = 0;
  virtual void HideTrend() = 0;
  virtual std::shared_ptr<proto::SetPieceBranch> GetRefBranch() { return nullptr; }  // the tried line
  virtual PageGamingChat* GetCurGamingChat() { return nullptr; }                     // where it is posted
  virtual void OnEndTry() = 0;
  virtual bool IsTry() = 0;
  virtual ChessBookDownloadInfo GetDownloadInfo() { return {}; }
  virtual void RefreshBoard(int viewRound, bool canPlaySound) = 0;  // -1: as far as the room is viewed
  virtual bool ShowDownLoad() { return false; }
  virtual bool ShowSendTrend() { return false; }
  virtual bool IsActiving() = 0;
  virtual void DoChangeHand(int hand) {}  // the room now shows that round
};
