/*
 * Fills a moderator's menus and opens the punishment and editing panels on a freshly looked-up
 * player. Both menus and the look-up first ask whether the own account moderates, and do nothing
 * otherwise. A chosen punishment or edit goes through LookUp, which fetches the profile, separates
 * failure from success and hands the parsed player to the code that shows the panel. The panel
 * therefore opens from the reply's callback, with the profile's current data.
 */
#include "service_desk/moderator/gm_quick_menu.h"

#include <QClipboard>
#include <QGuiApplication>

#include "foundation/log.h"
#include "http/cgi/cgi_maker.h"
#include "players/profile/profile_service.h"
#include "service_desk/moderator/gm_player_data.h"
#include "service_desk/moderator/punishment_kinds.h"
#include "state/user_info_data.h"
#include "ui/elements/quick_menu.h"
#include "ui/tips/failure.h"
#include "ui/tips/talk.h"

namespace {

constexpr QPointF kBesidePointer{110, -50};

bool SelfModerates() {
  return UserInfoData::Inst().Self->IsGM;
}

// An empty text means success, and LookUp tests for just that. A non-zero code or a reply without
// "result" is told as a lost connection; the result itself is read only once both checks have
// passed.
QString LookUpFailure(int code, const Json& reply) {
  constexpr int kClosed = -5, kIncomplete = 102206;
  if (code != 0 || !reply.Has("result")) return u"您已断线 ，请重新登录"_s;
  const int result = CGIMaker::GetJsonInt(reply, "result");
  Log::Info(u"http ShowUserInfo jsonobj result: %1"_s.arg(result));
  return result == 0             ? QString()
         : result == kClosed     ? u"该账号已注销"_s
         : result == kIncomplete ? u"此棋手详细信息缺失"_s
                                 : u"系统繁忙，请重试,ret ：%1"_s.arg(result);
}

void TellLookUpFailure(const QString& failure) {
  InfoTip(failure);
}

// PunishPlayer and OpenPanel don't check the account themselves, so the check in here covers
// direct calls of them too. For a reply either found or tell runs, not both. They are captured by
// value because the callback may run after this call has returned.
void LookUp(const QString& player, DstEnum by, const std::function<void(const GMPalyerData&)>& found,
            const std::function<void(const QString&)>& tell = TellLookUpFailure) {
  if (!SelfModerates()) return;
  ProfileService& profiles = ProfileService::Inst();
  profiles.GetUserInfo(player, by, &profiles, [found, tell](int code, const QString& text) {
    const Json reply = CGIMaker::ReadObject(text);
    const QString failure = LookUpFailure(code, reply);
    failure.isEmpty() ? found(GMPalyerData::ParaseUserInfo(reply)) : tell(failure);
  });
}

void ShowPanel(const GMPalyerData& player) {
  UIManager::Inst().ShowUI(UIType::UIGMAlterPlayerInfo, MakeArgs(player));
}

}  // namespace

void GMQuickMenu::ShowGMQuickMenu(QuickMenu* menu, const GMQuickMenuDto& target, QPointF at) {
  if (!menu || !SelfModerates()) return;
  std::vector<QuickMenu::QuickMenuItem> items;
  for (const PunishmentKind& kind : PunishmentKinds()) {
    // The size is read before the item is added, so the first item gets 0 and the second 1, which
    // is the kind's place in PunishmentKinds(). The target is copied, as the item is pressed after
    // this function has returned.
    items.push_back({kind.word, [target, index = static_cast<int>(items.size())] {
                       PunishPlayer(index, target);
                       UIManager::Inst().HideUI(UIType::UIUserInfo);
                     }});
  }
  items.push_back({u"修改玩家信息"_s, [uid = target.UID] { OpenPanel(uid); }});
  menu->InitMenuItem(items, at, kBesidePointer);
}

void GMQuickMenu::ShowCopyChessBookID(const QString& chessBookId, QuickMenu* menu, QPointF at) {
  if (!menu || !SelfModerates()) return;
  const auto copy = [chessBookId] {
    QGuiApplication::clipboard()->setText(chessBookId);
    Toast(u"复制成功"_s);
  };
  menu->InitMenuItem({{u"复制棋谱id"_s, copy}}, at, kBesidePointer);
}

// The panel gets the uid and name from the profile that was found, not from target.UID, because
// what that text holds depends on `by`.
void GMQuickMenu::PunishPlayer(int kind, const GMQuickMenuDto& target, DstEnum by) {
  LookUp(target.UID, by, [kind, target](const GMPalyerData& player) {
    const GMPanelInitDto context{target.RoomKey, kind, target.Reason, QString::number(player.Uid),
                                 player.UserName};
    UIManager::Inst().ShowUI(UIType::UIGMPanel, MakeArgs(context));
  });
}

void GMQuickMenu::OpenPanel(const QString& player, DstEnum by) {
  LookUp(player, by, ShowPanel);
}

// The failure's text is dropped, so a closed account and a lost connection sound alike here.
void GMQuickMenu::ReadPanelAgain(qint64 uid) {
  LookUp(QString::number(uid), DstEnum::uid, ShowPanel, [](const QString&) { TellFailure(); });
}
