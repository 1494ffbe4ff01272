#pragma once

#include <QImage>

#include <vector>

#include "login/update/share_service.h"
#include "problems_versus/messages/game_ldvs.pb.h"

// How any screen shares something. On a phone the panel offers the two platforms; on a desktop it shows the
// link with its QR code.
//   SharePanel::OpenShareChessBookPanel(title, players, link, chessBoard->Snapshot(480));
struct SharePanel {
  enum class ShareType { ChessBook, LADGamingEnd, Normal };

  // How a problem battle ended for the player.
  struct BattleResult {
    int MyOrder = 0;
    qint64 AddCoin = 0;
    int level = 0;  // of an invitation; 0 for a matched battle
    int questionCount = 0;
    std::vector<proto::game_ldvs::PlayerStatus> playersList = {};
  };

  // What the phone's panel is opened with.
  struct Content {
    ShareType type = ShareType::Normal;
    ShareData shareData = {};
    ShareService::ShareDelegate shareEvent = {};  // hears the platform's result
    QImage board = {};
    BattleResult battle = {};
  };

  static void OpenShareChessBookPanel(const QString& title, const QString& desc, const QString& url,
                                      const QImage& board = {});
  static void OpenShareNormalPanel(const ShareData& share, ShareService::ShareDelegate callback = {});
  static void OpenShareLADGamingEndPanel(const BattleResult& battle);
};
Q_DECLARE_METATYPE(SharePanel::Content)
