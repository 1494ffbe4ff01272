/*
 * Opens the share screen for three occasions: a chess book, a plain share and the end of a problem
 * battle. Each function fills the fields of Content that its occasion has and leaves the rest at
 * their defaults, then OpenSharePanel hands them to the UIShare screen.
 */
#include "hall/share/share_panel.h"

#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "platform/profile.h"
#include "ui/ui_manager.h"

namespace {

void OpenSharePanel(const SharePanel::Content& content) {
  const ShareData& share = content.shareData;
  // The screen's arguments differ by platform. Mobile gets the whole Content; elsewhere two
  // strings go out, so title A and description B arrive as "A | B" beside the link, and the board,
  // battle and callback are not passed on.
  UIManager::Inst().ShowUI(UIType::UIShare,
                           AppRoot::IsMobilePlat()
                               ? MakeArgs(content)
                               : MakeArgs(QString(share.title + u" | "_s + share.desc), share.url));
}

}  // namespace

void SharePanel::OpenShareChessBookPanel(const QString& title, const QString& desc, const QString& url,
                                         const QImage& board) {
  OpenSharePanel({.type = ShareType::ChessBook, .shareData = {title, desc, url}, .board = board});
}

void SharePanel::OpenShareNormalPanel(const ShareData& share, ShareService::ShareDelegate callback) {
  OpenSharePanel({.type = ShareType::Normal, .shareData = share, .shareEvent = std::move(callback)});
}

// The rank goes into the text of the link, whose address comes from the configuration and not from
// the caller.
void SharePanel::OpenShareLADGamingEndPanel(const BattleResult& battle) {
  const QString desc = u"我在死活题中获得第%1名，快来和我一起玩吧~"_s.arg(battle.MyOrder);
  OpenSharePanel(
      {.type = ShareType::LADGamingEnd,
       .shareData = {u"科翎围棋死活题分享"_s, desc, GameUrlConfigManager::Inst().ShareKaiRoInviteUrl},
       .battle = battle});
}
