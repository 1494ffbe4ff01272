/*
 * Turns the static view names into those of the current layout. The table holds pointers to the
 * names, so Init rewrites them in place for the whole program.
 */
#include "ui/ui_type.h"

#include <QtDebug>

#include <array>

#include "engine/literals.h"

// Those whose tabbed layout has a template of its own.
static const std::array kTabbed{
    &UIType::UIMainPage,
    &UIType::UILogin,
    &UIType::UIViewList,
    &UIType::UIChatMainPage,
    &UIType::UITeach,
    &UIType::UIChessBook,
    &UIType::UIKairo,
    &UIType::UIKairoJingJieList,
    &UIType::UIMyLADLib,
    &UIType::UIGameChoice,
    &UIType::UIMatchGame,
    &UIType::UIGamingNormal,
    &UIType::UIGamingLAD,
    &UIType::UIGamingLADStudy,
    &UIType::UIGamingLADBank,
    &UIType::UIGamingLADRandom,
    &UIType::UIGamingLadPassthrough,
    &UIType::UIGamingLadPassthroughHistory,
    &UIType::UIGamingLive,
    &UIType::UIGamingChessbook,
    &UIType::UIGamingRecordBook,
    &UIType::UIGamingEndNormal,
    &UIType::UIChessBookOther,
    &UIType::UIInviteGame,
    &UIType::UIConcern,
    &UIType::UIGamingAI,
    &UIType::UIFriendlyInvite,
    &UIType::UISearchPage,
    &UIType::UIGamingRecordBook_Video,
    &UIType::UIPhotoRecognition,
    &UIType::UILadRandomRecord,
    &UIType::UILadBankList,
    &UIType::UILadPassthroughMainPage,
    &UIType::UIBackgroundPre,
    &UIType::UILadPassthroughHistory,
};

void UIType::Init(bool tabbed, bool mobile) {
  const QString suffix = u"_PC"_s;
  if (tabbed) qInfo("当前使用PCUI");
  // An old suffix is cut before a new one is added: "UILogin_PC" becomes "UILogin", then
  // "UILogin_PC" again, not "UILogin_PC_PC". A change to the phone layout thus also restores the
  // plain names.
  for (QString* name : kTabbed) {
    if (name->endsWith(suffix)) name->chop(suffix.size());
    if (tabbed) *name += suffix;
  }
  // Depends on mobile and not on tabbed, so it stays out of the table.
  UIShare = mobile ? u"UIShare"_s : u"UIShare_PC"_s;
}
