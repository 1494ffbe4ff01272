/*
 * Shows one private conversation: it fills the list of lines, loads earlier ones and sends what is
 * typed. The partner is held in two places that have to agree, curChatPlayer here and the current
 * partner of ShortMessageData, so SelectFirst sets the store's before it calls OpenChat.
 * RefreshList rebuilds all rows, while OnNewMessage adds a single row and ShowEarlier puts older
 * ones on top. Typed text passes the checks of OnBtnSendClick before Send makes a request of it.
 */
#include "chat/view/talks/private_user_chat_panel.h"

#include "chat/lost_lines.h"
#include "chat/private/private_chat_command.h"
#include "chat/room/peer_text.h"
#include "chat/view/talks/chat_bubbles.h"
#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "net/gateway/channel_mgr.h"
#include "platform/profile.h"
#include "players/profile/player_nick_manager.h"
#include "state/user_info_data.h"

// Counted in UTF-16 units, as QString::size() does: 500 pass, 501 are refused, and a character
// outside the basic plane takes two.
constexpr int kLongestPrivateMessage = 500;

PrivateUserChatPanel::PrivateUserChatPanel(QObject* parent) : ChatPanel(parent) {
  textTitle->SetText(u"聊天"_s);
  mLoopListView->OnPress(this, &PrivateUserChatPanel::OnRowPressed);
  mLoopListView->OnPullDown(this, [this] { btnEarlier->Press(); });
  btnEarlier->OnClick(this, [this] {
    btnEarlier->Await(ChannelMgr::kTimeOut);
    mLoopListView->ToEarliest();
    ShortMessageData::Inst().GetEarlierMessages();
  });
  btnEarlier->Hide();
  // On phones the panel stays hidden until OpenChat shows it.
  SetShown(AppRoot::IsPCUI());
}

void PrivateUserChatPanel::RegEvent() {
  Msgs& msgs = Msgs::Inst();
  msgs.Register(WEventType::UpdatePrivateChat, this, &PrivateUserChatPanel::OpenChat);
  msgs.Reg(eEventType::Chat_ITEM_REFRESH, this, &PrivateUserChatPanel::OnNewMessage);
  msgs.Reg(eEventType::Chat_LIST_REFRESH_Frist, this, [this](const Args&) { SelectFirst(); });
  ShortMessageData& store = ShortMessageData::Inst();
  connect(&store, &ShortMessageData::ListChanged, this, &PrivateUserChatPanel::SelectFirst);
  connect(&store, &ShortMessageData::EarlierCame, this, &PrivateUserChatPanel::ShowEarlier);
}

void PrivateUserChatPanel::Start() {
  inputField->SetCharacterLimit(IsModerator() ? 0 : kPlayersLimit);
  OfferQuickWords(IsModerator() && AppRoot::IsPCUI(), [this](const QString& word) { Send(word); });
}

// What came while it was out of sight is read now, so it is shown.
void PrivateUserChatPanel::OnEnable() {
  mLoopListView->SetScrolledUp(false);
  ShortMessageData& store = ShortMessageData::Inst();
  const ShortMessageData::PrivateUser* open = store.Find(curChatPlayer.uid());
  if (!open) return SelectFirst();
  // ShowChatlist takes no partner, so it runs only while the store's current one is the one shown
  // here.
  if (open->unread_count() > 0 && curChatPlayer.uid() == store.curChatid) store.ShowChatlist();
  RefreshList();
}

// An open conversation stays open: a newcomer must not get the line that is being typed for somebody else.
void PrivateUserChatPanel::SelectFirst() {
  ShortMessageData& store = ShortMessageData::Inst();
  if (!AppRoot::IsPCUI() || !IsActiveNow() || store.Find(curChatPlayer.uid())) return;
  // A copy, so it doesn't depend on the list staying as it is. With no conversations it is empty,
  // and OpenChat then leaves the panel without a partner.
  const auto first =
      store.listChatInfos.empty() ? ShortMessageData::TargetInfo() : store.listChatInfos[0].target_info();
  // Before OpenChat, whose RefreshList reads the history of the store's current partner.
  store.MakeCurrent(first);
  OpenChat(first);
  if (first.has_uid()) store.ShowChatlist();
}

void PrivateUserChatPanel::OpenChat(const ShortMessageData::TargetInfo& partner) {
  const bool isAnother = partner.uid() != curChatPlayer.uid();
  curChatPlayer = partner;
  if (isAnother) {
    mLoopListView->SetScrolledUp(false);
    OnNewPlace(false);
  }
  textTitle->SetText(PeerName(partner.nickname()));
  if (partner.has_uid()) {
    const auto take = [this, uid = partner.uid()](const QString& name) {
      // The name may arrive after another conversation was opened, and must not land in that one's
      // title.
      if (uid != curChatPlayer.uid()) return;
      curChatPlayer.set_nickname(name.toStdString());
      textTitle->SetText(PeerName(curChatPlayer.nickname()));
    };
    PlayerNickManager::Inst().GetPlayerNick(partner.uid(), this, take, textTitle->Text());
  }
  SetShown(true);
  RefreshList();
}

void PrivateUserChatPanel::Leave() {
  // With the uid gone, a nickname that is still on its way fails the check in OpenChat.
  curChatPlayer.Clear();
  ShortMessageData::Inst().MakeCurrent({});
  textTitle->SetText(u"聊天"_s);
  ResetToInit();
  SetShown(false);
}

// --- Lines ---

std::vector<QVariantMap> PrivateUserChatPanel::Rows(int count) {
  // The history runs from newest to oldest and the view from oldest to newest, hence the reverse
  // iterators: with m5 m4 m3 m2 m1 and a count of 2 the rows are m1, m2. There must be a current
  // history with at least count lines.
  std::vector<QVariantMap> rows;
  const ShortMessageData::History& history = *ShortMessageData::Inst().curPlayerChatlist();
  std::transform(
      history.rbegin(), history.rbegin() + count, std::back_inserter(rows),
      [this](const auto& chat) { return PrivateChatItem::InitItemUI(chat, curChatPlayer, heads_); });
  return rows;
}

void PrivateUserChatPanel::RefreshList() {
  const ShortMessageData& store = ShortMessageData::Inst();
  const ShortMessageData::History* history = store.curPlayerChatlist();
  // A partner whom the store counts as new isn't waited for, so his empty list shows no sign of
  // loading.
  const bool isAwaited = !history && curChatPlayer.has_uid() && !store.IsNew(store.curChatid);
  mLoopListView->SetLoading(isAwaited);
  mLoopListView->SetEmptyText(isAwaited ? u"消息没有加载出来，请稍后再试"_s : QString());
  FrameLoop::Inst().After(
      this, 2 * ChannelMgr::kTimeOut, [this] { mLoopListView->SetLoading(false); }, u"history"_s);
  // Taken before Fill replaces the rows: if the oldest row is still the same afterwards, a reader
  // who has scrolled up keeps his place.
  const QVariantMap first = mLoopListView->Row(0);
  mLoopListView->Fill(history ? Rows(static_cast<int>(history->size())) : std::vector<QVariantMap>());
  // Who reads on further up stays there, also when the history is loaded anew after a cut link.
  if (!mLoopListView->ScrolledUp() || mLoopListView->Row(0) != first) mLoopListView->ToLatest();
  OfferEarlier();
}

void PrivateUserChatPanel::ShowEarlier(qint64 partner, int count) {
  const ShortMessageData& store = ShortMessageData::Inst();
  // Rows reads the store's current history, so lines for a partner who is no longer open are
  // dropped here.
  if (partner != store.curChatid || partner != curChatPlayer.uid()) return;
  mLoopListView->InsertAll(0, Rows(count));
  OfferEarlier();
}

void PrivateUserChatPanel::OfferEarlier() {
  btnEarlier->SetBusy(false);
  btnEarlier->SetVisible(ShortMessageData::Inst().HasEarlier());
}

void PrivateUserChatPanel::OnNewMessage(const Args& args) {
  ShortMessageData& store = ShortMessageData::Inst();
  const auto chat = Arg<ShortMessageData::Message>(args, 0);
  const ShortMessageData::History* history = store.curPlayerChatlist();
  // Out of sight nothing is added; OnEnable rebuilds the list later.
  if (!IsActiveNow() || !history || history->empty()) return;
  const bool isOwn = chat.sender() == UserInfoData::Inst().Self->uid;
  // Done before the row is made, as InitItemUI gets curChatPlayer. The nickname is left alone,
  // because GetPlayerNick may have brought a fresher one.
  if (const ShortMessageData::PrivateUser* partner = store.Find(curChatPlayer.uid())) {
    curChatPlayer.set_avatar(partner->target_info().avatar());
    curChatPlayer.set_avator_url(partner->target_info().avator_url());
  }
  // A single added row is right only for the newest line, which is the history's front.
  if (history->front().chat_id() != chat.chat_id()) return RefreshList();  // it was answered late
  mLoopListView->SetLoading(false);
  mLoopListView->Add(PrivateChatItem::InitItemUI(chat, curChatPlayer, heads_));
  if (isOwn || !mLoopListView->ScrolledUp()) mLoopListView->ToLatest();
  if (!isOwn) store.MarkRead(store.curChatid);
}

void PrivateUserChatPanel::OnRowPressed(int index, const QString& what) {
  const bool isOwn = mLoopListView->Value(index, u"own"_s).toBool();
  const qint64 sender = isOwn ? UserInfoData::Inst().Self->uid : curChatPlayer.uid();
  if (what == u"name") OpenProfile(sender);
  if (what == u"menu") ShowModeratorMenu(sender);
}

// --- Sending ---

void PrivateUserChatPanel::OnBtnSendClick() {
  if (IsRefusing() || !curChatPlayer.has_uid()) return;
  const QString text = TrimEnd(inputField->Text());
  // Written back before the checks, so a refused text stays in the field for correcting.
  inputField->SetText(text);
  if (text.isEmpty()) return Refuse(u"不能发送空白消息"_s);
  if (text.size() > kLongestPrivateMessage) return Refuse(u"您输入的字数已超限！"_s);
  if (ChatFaceView::CountEmojis(text) > kMostFaces) return Refuse(u"最多输入3个表情"_s);
  if (IsOffline()) return;
  Log::Info(MT::Chat, u"发送的私聊信息内容为:(%1)"_s.arg(text.size()));  // only how long: it is private

  const QString content = UIHelper::ChatFaceNewToOld(text);
  Send(content);
  ShortMessageData& store = ShortMessageData::Inst();
  // MyLastChat keeps the text as typed, MyLastChatInfo the converted form that was sent.
  store.MyLastChat = text;
  store.MyLastChatInfo.set_content(content.toStdString());
  store.MyLastChatInfo.set_sender(UserInfoData::Inst().Self->uid);
  store.MyLastChatInfo.set_time(Clock::Inst().NowSeconds());
  inputField->SetText({});
  faceView->Hide();
  OfferKeyboard();
}

void PrivateUserChatPanel::Send(const QString& content) {
  const auto lost = TakeLost(content);
  // A lost line that isn't marked kNeverSent may have reached the server, so it is looked for and
  // not sent again, which could double it.
  if (lost && lost->after != LostLines::kNeverSent)
    return PrivateChatCommand::LookForLine({.partner = curChatPlayer.uid(), .line = *lost});
  proto::privatechat::SendChatRequest request;
  request.set_target_uid(curChatPlayer.uid());
  request.set_content(content.toStdString());
  PrivateChatCommand::SendChatRequest(request);
}
