/*
 * Lists the private conversations and opens or deletes the one that is pressed, or shows the
 * partner's profile. Changes that the store or a message reports lead to RefreshUI, which makes
 * the rows anew from listChatInfos through PrivateNameItem. As rows can move under the finger,
 * RefreshUI notes who stood where, and Aim and Meant use that to find the partner a press was for.
 * ShowChatList makes a partner current and sends UpdatePrivateChat, on which the conversation
 * panel opens him.
 */
#include "chat/view/talks/private_user_name_panel.h"

#include <QGuiApplication>
#include <QStyleHints>

#include <utility>

#include "chat/room/peer_text.h"
#include "chat/view/input/chat_control.h"
#include "chat/view/talks/chat_bubbles.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/tools/utility_tools.h"
#include "platform/profile.h"
#include "players/profile/player_nick_manager.h"
#include "players/profile/profile_service.h"
#include "service_desk/moderator/gm_quick_menu.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

static void OpenPartnersProfile(qint64 uid) {
  ProfileService::Inst().ShowUserInfoPanel(QString::number(uid), DstEnum::uid);
}

PrivateUserNamePanel::PrivateUserNamePanel(QObject* parent) : UIControllerBase(parent) {
  loopView->SetKey(u"uid"_s);
  loopView->OnPress(this, &PrivateUserNamePanel::OnRowPressed);
}

void PrivateUserNamePanel::RegEvent() {
  const auto refresh = [this](const Args&) { RefreshUI(); };
  Msgs::Inst().Reg(eEventType::Chat_LIST_REFRESH, this, refresh);
  Msgs::Inst().Reg(EventName(WEventType::UpdateAllNoRead), this, refresh);
  Msgs::Inst().Register(WEventType::UpdatePrivateChat, this,
                        [this](const ShortMessageData::TargetInfo&) { RefreshUI(); });
  connect(&ShortMessageData::Inst(), &ShortMessageData::ListChanged, this, &PrivateUserNamePanel::RefreshUI);
}

void PrivateUserNamePanel::Start() {
  Log::Info(MT::Chat, u"私信列表"_s);
  ShortMessageData::Inst().GetAllNoReadNum();
  Log::Info(MT::Chat, u"私信数量=%1"_s.arg(ShortMessageData::Inst().listChatInfos.size()));
}

void PrivateUserNamePanel::RefreshUI() {
  // A hidden list isn't kept up to date; OnEnable refreshes it when it comes back.
  if (!IsActiveNow()) return;
  std::vector<QVariantMap> rows;
  for (const auto& user : ShortMessageData::Inst().listChatInfos) rows.push_back(PrivateNameItem(user));
  // The uids from the first row in sight down to the end, as rows scrolled out above can't be
  // pressed.
  const auto standing = [this] {
    QStringList uids;
    for (int i = loopView->FirstSeen(); i < loopView->Count(); ++i)
      uids += loopView->Value(i, u"uid"_s).toString();
    return uids;
  };
  const QStringList before = standing();
  loopView->Fill(rows);
  if (standing() == before) return;
  // In a burst of moves before_ keeps the order from before the first one, while each move starts
  // the interval again.
  if (moved_.hasExpired()) before_ = before;
  moved_.setRemainingTime(QGuiApplication::styleHints()->mouseDoubleClickInterval());
}

void PrivateUserNamePanel::Aim(int index) {
  aim_ = loopView->Value(index, u"uid"_s).toString();
  if (moved_.hasExpired()) return;
  // before_ begins at the first row in sight: if that is row 2, a press on row 4 looks at
  // before_[2]. With A B C in sight from row 0 and D new on top, a press on row 1 means B, though
  // A stands there now.
  const QString before = before_.value(index - loopView->FirstSeen());
  // Who has left the list since can't be meant, so then the present row counts.
  if (loopView->IndexOf(u"uid"_s, before) >= 0) aim_ = before;
}

int PrivateUserNamePanel::Meant(int index) const {
  const int place = loopView->IndexOf(u"uid"_s, aim_);
  // If the partner is gone, the pressed index itself is used.
  return place < 0 ? index : place;
}

QVariantMap PrivateUserNamePanel::PrivateNameItem(const ShortMessageData::PrivateUser& user) {
  constexpr int kLongestPreview = 40;
  const ShortMessageData::TargetInfo& partner = user.target_info();
  const qint64 uid = partner.uid();
  // The name is asked for once per uid; later refreshes take it from nicks_.
  if (const auto [nick, isFirst] = nicks_.try_emplace(uid, PeerName(partner.nickname())); isFirst) {
    const auto take = [this, uid](const QString& name) {
      nicks_[uid] = PeerName(name.toStdString());
      loopView->SetValue(loopView->IndexOf(u"uid"_s, QString::number(uid)), u"name"_s, nicks_[uid]);
    };
    // A copy is passed, since take may write to the very entry that nick points to.
    PlayerNickManager::Inst().GetPlayerNick(uid, this, take, QString(nick->second));
  }
  if (partner.has_avatar()) heads_.Show(uid, partner.avatar(), PeerText(partner.avator_url()));
  const QString honor = UIHelper::AuthenticationSpriteName(partner.occupation(), partner.gender(),
                                                           partner.grade(), partner.qu6());
  const ShortMessageData::Message& last = user.last_chat();
  // The uid goes as text, because a JavaScript number in QML is exact only up to 2^53.
  return {{u"uid"_s, QString::number(uid)},
          {u"head"_s, QVariant::fromValue(heads_.Of(uid))},
          {u"name"_s, nicks_[uid]},
          {u"grade"_s, UIHelper::GetGradeString(partner.grade())},
          {u"badges"_s, BadgesOfPlayer(partner.vip_level(), honor)},
          {u"text"_s, ChatControl::WordsWithFaces(PeerText(last.content(), kLongestPreview))},
          {u"date"_s, last.has_time() ? UtilityTools::GetDetailTime(last.time()) : QString()},
          {u"unread"_s, user.unread_count()},
          {u"current"_s, AppRoot::IsPCUI() && uid == ShortMessageData::Inst().curChatid}};
}

void PrivateUserNamePanel::OnRowPressed(int index, const QString& what) {
  const qint64 uid = loopView->Value(index, u"uid"_s).toLongLong();
  QMenu->HideMenu();
  if (what == u"name") return OpenPartnersProfile(uid);
  if (what == u"menu" || what == u"hold") return ShowMenu(uid, what == u"hold");
  ShowChatList(uid);
}

void PrivateUserNamePanel::ShowChatList(qint64 uid) {
  ShortMessageData& store = ShortMessageData::Inst();
  const ShortMessageData::PrivateUser* user = store.Find(uid);
  // He may have been deleted since the row was drawn.
  if (!user) return;
  // The store comes first, because the conversation panel reads the current history from it when
  // UpdatePrivateChat arrives.
  store.MakeCurrent(user->target_info());
  // What is typed from now on goes to him, so his conversation shows before its history has come.
  Msgs::Inst().Send(WEventType::UpdatePrivateChat, ShortMessageData::TargetInfo(user->target_info()));
  store.ShowChatlist();
}

void PrivateUserNamePanel::ShowMenu(qint64 uid, bool onlyDelete) {
  std::vector<QuickMenu::QuickMenuItem> items;
  if (!onlyDelete) items.push_back({u"查看"_s, [uid] { OpenPartnersProfile(uid); }});
  items.push_back({u"删除"_s, [this, uid] { AskToDelete(uid); }});
  if (!onlyDelete && UserInfoData::Inst().Self->IsGM)
    items.push_back({u"修改用户信息"_s, [uid] { GMQuickMenu::OpenPanel(QString::number(uid)); }});
  QMenu->InitMenuItem(items, loopView->Pointer(), {110, -50});
}

void PrivateUserNamePanel::AskToDelete(qint64 uid) {
  // Runs only once the question is answered, so it holds the uid by value and not the panel.
  const auto remove = [uid] {
    Log::Info(MT::Chat, u"删除"_s);
    ShortMessageData& store = ShortMessageData::Inst();
    // DeletePrivateUser takes no uid and goes by curChatid, which is therefore lent to it for the
    // call: with 7 open and 9 to delete it goes 7, 9, 7.
    const qint64 open = std::exchange(store.curChatid, uid);
    store.DeletePrivateUser();
    store.curChatid = open;
  };
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = u"是否删除该聊天记录"_s,
                                        .cancelStyle = TipData::ButtonStyle::Highlight,
                                        .actionCommit = remove});
}
