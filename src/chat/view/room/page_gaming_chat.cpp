/*
 * Runs the chat page of one room at a time. InitParam takes a seat in the room, registers the
 * handlers and replays the recorded lines; heard_ holds the registered keys, and while it isn't
 * empty the page counts as being in a room. Lines that arrive are sorted out in OnReceiveChat and
 * then added by ClassChatItem, which keeps curchatInfoList and the visible rows in step. Sending
 * checks the input and hands the text to ChatManage, without adding a row itself.
 */
#include "chat/view/room/page_gaming_chat.h"

#include <utility>

#include "chat/chat_slots.h"
#include "chat/lost_lines.h"
#include "chat/room/chat_helper.h"
#include "chat/room/chat_manage.h"
#include "chat/view/room/chat_item.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/common_tool.h"
#include "platform/profile.h"
#include "ui/kit/assets/asset_manger.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/ui_manager.h"

namespace {

constexpr size_t kRoomLinesKept = 80;
constexpr double kPauseBetweenLines = 2 - FrameLoop::kStep / 2;  // two seconds, whatever the rounding
constexpr int kShieldOff = 0, kShieldAll = 1;                    // any other level is a grade

// Folds the two settings into one number: type 0 gives 0 and type 1 gives 1 whatever the grade,
// while type 2 with grade 12 gives 12.
int ShieldLevel(int type, int grade) {
  return type == kShieldOff || type == kShieldAll ? type : grade;
}

}  // namespace

PageGamingChat::PageGamingChat(QObject* parent) : ChatPanel(parent) {
  togManage->Hide();
  togManage->OnChange(this, &PageGamingChat::ShowInputClick);
  mLoopListView->OnPress(this, &PageGamingChat::OnRowPressed);
  connect(inputField, &UIInput::textChanged, this, [this] {  // a line that came from the page before
    if (togManage->IsOn() && !inputField->Text().isEmpty()) togManage->SetIsOn(false);
  });
  // Coming into sight and going out of it both clear the mark, so it only tells of lines that came
  // since the last change.
  connect(this, &PageGamingChat::inSightChanged, this, [this] { SetHasNews(false); });
}

// --- The room ---

void PageGamingChat::InitParam(const proto::game::RoomKey& roomkeyInfo, IGameChat* view, bool isLive) {
  const XmlSetting& settings = XmlSetting::Inst();
  isLive_ = isLive;
  isRoomClosed = false;
  // This is read before the early return below, so entering the same room again still picks up a
  // changed setting. A page that isn't live never looks at the level.
  if (isLive) liveShield = ShieldLevel(settings.m_LiveShieldState, settings.m_LiveShieldGrade);
  // Still in this room: the list, the seat and the handlers stay as they are. After LeaveRoom()
  // heard_ is empty, so even the same room is set up afresh.
  if (!heard_.isEmpty() && CommonTool::GetRoomKeyString(roomkeyInfo) == CommonTool::GetRoomKeyString(roomkey))
    return;

  // UnReg works from the keys in heard_ and not from roomkey, so it clears the old room first.
  // TakeSeat and Reg read roomkey and have to come after it is set.
  UnReg();
  ClearLines();
  topMsg->SetTopMsg({});
  roomkey = roomkeyInfo;
  seat_ = ChatManage::Inst().TakeSeat(roomkey);
  Reg();

  inputField->SetCharacterLimit(IsModerator() ? 0 : kPlayersLimit);
  OfferQuickWords(view->ShowQuickWord() || IsModerator(),
                  [this](const QString& word) { SendQuickWord(word); });
  // Three seconds back is longer than the pause between lines, so the first line in a new room can
  // go out at once.
  timeinterval = FrameLoop::Inst().Time() - 3;
  lastSaid.clear();
  togManage->SetVisible(isLive && AppRoot::IsPCUI());
  togManage->SetIsOn(togManage->Visible());
  ResetToInit();
  OnNewPlace(true);
  // Old lines bypass OnReceiveChat, so they neither play voices nor raise the news mark.
  for (const ChatInfoPtr& line : ChatManage::Inst().GetRecordChatInfo(roomkey)) ClassChatItem(line);
}

// A second call does nothing, as heard_ is empty by then. The seat must be handed over before
// UnReg, which resets it.
void PageGamingChat::LeaveRoom() {
  if (heard_.isEmpty()) return;
  ChatManage::Inst().GiveUpSeat(std::move(seat_));
  UnReg();
}

// Two of the keys carry the room's name and so concern this room alone. The chat and pinned
// message events are shared, which is why their handlers compare the room themselves. Each key is
// noted in heard_ for UnReg.
void PageGamingChat::Reg() {
  const QString room = CommonTool::GetRoomKeyString(roomkey);
  const std::pair<QString, Msgs::CallBack> handlers[] = {
      {ChatItemMsg::ADD_CHAT_to_List, [this](const Args& args) { OnReceiveChat(args); }},
      {ChatManage::kTopMsg, [this](const Args& args) { SetTopMsg(args); }},
      {u"OnSelfReconnectSucess"_s + room,
       [this](const Args& args) { CreateSelfTipInChat(args.value(0).toString()); }},
      {u"CreateSelfTip"_s + room, [this](const Args& args) { ClassChatItem(Arg<ChatInfoPtr>(args, 0)); }},
      {EventName(eEventType::SETTING_ITEM_CHANGED) + u"SetLiveSheildType"_s,
       [this](const Args& args) { SetLiveShield(args); }},
  };
  for (const auto& [key, handler] : handlers) {
    Msgs::Inst().Reg(key, this, handler);
    heard_ += key;
  }
}

QString PageGamingChat::Place() const {
  return LostLines::PlaceOf(roomkey);
}

void PageGamingChat::UnReg() {
  seat_.reset();
  // The exchange empties heard_ before the loop, which also marks the page as out of the room and
  // makes a repeated call harmless.
  for (const QString& key : std::exchange(heard_, {})) Msgs::Inst().UnReg(key, this);
}

void PageGamingChat::OnEnable() {
  // StopLayout works once: the exchange clears it on each showing, whatever the list's position.
  // The list stays put only if the flag was set and the reader had scrolled up; otherwise it jumps
  // to the newest line.
  if (!std::exchange(StopLayout, false) || !mLoopListView->ScrolledUp()) mLoopListView->ToLatest();
}

void PageGamingChat::SetTopMsg(const Args& args) {
  // A message without a second argument is meant for any room; one with it must name this room.
  // Empty content takes the banner away.
  if (args.size() < 2 || Arg<QString>(args, 1) == CommonTool::GetRoomKeyString(roomkey))
    topMsg->SetTopMsg(Arg<QString>(args, 0));
}

void PageGamingChat::ShowInputClick(bool isOn) {
  parentInput->SetVisible(!isOn);
  ResetToInit();
  mLoopListView->ToLatest();
  if (!isOn) inputField->Focus();
}

// --- Lines that come ---

void PageGamingChat::OnReceiveChat(const Args& args) {
  const auto line = Arg<ChatInfoPtr>(args, 0);
  const bool isForEveryRoom = Arg<bool>(args, 1);
  if (!line || (!isForEveryRoom && !line->IsOfRoom(roomkey))) return;
  // A pinned message goes to the banner and never becomes a row, and neither shield applies to it.
  if (line->iType == ChatInfo::Type::AT_Top) return topMsg->SetTopMsg(line->msg_content);
  if ((_isShieldInfo && !line->IsOwn()) || IsHiddenByLiveShield(*line)) return;
  // This comes after the shields, so a line that was hidden doesn't announce itself as news.
  if (!InSight() && !line->IsOwn()) SetHasNews(true);
  ClassChatItem(line);
  Speak(*line);
}

// Besides answering, this counts the hidden line on the chat tab, so it must be called once for
// each line. With level 12 a sender of grade 11 is hidden and one of grade 12 is shown. Without a
// tab to count on, nothing is hidden.
bool PageGamingChat::IsHiddenByLiveShield(const ChatInfo& line) {
  constexpr int kMostCounted = 100;
  const ChatPlayerInfo& sender = line.m_chatPlayerInfo;
  if (!isLive_ || !textPageToggle || liveShield == kShieldOff || sender.dwUid == 0 || line.IsOwn())
    return false;
  if (liveShield != kShieldAll && sender.grade >= liveShield) return false;
  const QString count = liveShieldNum < kMostCounted ? QString::number(++liveShieldNum) : u"99+"_s;
  textPageToggle->SetText(u"聊天(%1)"_s.arg(count));
  return true;
}

void PageGamingChat::SetLiveShield(const Args& args) {
  liveShield = ShieldLevel(Arg<int>(args, 0), Arg<int>(args, 1));
  // Only switching the shield off resets the count; going from one level to another keeps it.
  if (liveShield != kShieldOff) return;
  liveShieldNum = 0;
  if (textPageToggle) textPageToggle->SetText(u"聊天"_s);
}

void PageGamingChat::SetIsShieldInfo(bool shield) {
  if (shield) ClearLines();
  // Lines refused while this is set are not stored by the page, so lifting the shield doesn't
  // bring them back.
  _isShieldInfo = shield;
  mLoopListView->SetEmptyText(shield ? u"已屏蔽聊天信息"_s : QString());
}

void PageGamingChat::ClearLines() {
  curchatInfoList.clear();
  mLoopListView->Clear();
  // ClassChatItem follows new lines only while the list isn't scrolled up, so an emptied list has
  // to forget the old position.
  mLoopListView->SetScrolledUp(false);
}

// The tip is local: it goes straight into the list and nothing is sent.
void PageGamingChat::CreateSelfTipInChat(const QString& text) {
  auto tip = std::make_shared<ChatInfo>();
  tip->msg_content = text;
  tip->msg_content_color = ChatItem::defaultContentColor;
  ClassChatItem(tip);
}

void PageGamingChat::ClassChatItem(const ChatInfoPtr& line) {
  if (!line) return;
  if (curchatInfoList.size() > kRoomLinesKept) {
    // The oldest line leaves both lists together. OnRowPressed finds the line by its row index, so
    // removing from just one would make presses act on the wrong line.
    curchatInfoList.erase(curchatInfoList.begin());
    mLoopListView->Remove(0);
  }
  curchatInfoList.push_back(line);
  QVariantMap row = ChatItem::SetChatItemUI(*line);
  if (!isLive_) {  // only a broadcast has a board to show a variation on
    // The label moves from the button into the text: "[变化图50-7]>>" is added as "[变化图50-7]". For a
    // line without a label indexOf gives -1, and left(-1) returns the empty string whole.
    const QString link = std::exchange(row[u"trend"_s], QString()).toString();
    row[u"text"_s] = row[u"text"_s].toString() + link.left(link.indexOf(u'>'));
  }
  mLoopListView->Add(row);
  // A hidden page needn't scroll, because OnEnable decides the position when it shows. Someone's
  // own line pulls the list down even from further up.
  if (IsActiveNow() && (!mLoopListView->ScrolledUp() || line->IsOwn())) mLoopListView->ToLatest();
}

// The phrases of a game have voices, under the switch of the game's sounds; a live room would be too loud
// with them.
void PageGamingChat::Speak(const ChatInfo& line) const {
  if (isLive_ || line.iType != ChatInfo::Type::Word || !XmlSetting::Inst().m_bSoundPlayer) return;
  const int gender = line.m_chatPlayerInfo.gender == 1 ? ChatHelper::kFemale : 1;
  // The lookup uses the text as ClassChatItem left it, after filtering. An empty name means there
  // is no voice for the line, and it stays silent.
  const QString voice = ChatHelper::GetStringChatSoundName(line.msg_content, gender);
  if (!voice.isEmpty())
    ShareSounds::Inst().OtherSoundEffect.PlayOneShot(AssetManger::Inst().LoadSelectPrefab<AudioClip>(voice));
}

void PageGamingChat::OnRowPressed(int index, const QString& what) {
  // Holding the shared pointer keeps the line alive even if it drops out of the list while the
  // press is handled.
  const ChatInfoPtr line = curchatInfoList[index];
  const qint64 sender = line->m_chatPlayerInfo.dwUid;
  if (what == u"name") return OpenProfile(sender);
  if (what == u"link" && mLoopListView->Value(index, u"linked"_s).toBool())
    return ChatControl::OpenLink(line->msg_content);
  if (what == u"trend" && line->set_piece_branch)
    return ChatSlots::Inst().openVariation(*line->set_piece_branch, roomkey, line->branch_num);
  if ((what == u"menu" || what == u"hold") && AppRoot::IsPCUI())
    ShowModeratorMenu(sender, line->msg_content, roomkey);
}

// --- Sending ---

void PageGamingChat::OnBtnSendClick() {
  const QString text = inputField->Text();
  const auto drop = [this](const QString& why) {
    inputField->SetText({});
    UIManager::Inst().ShowCommonTipSmall(why);
  };
  if (isRoomClosed) return drop(u"房间已关闭"_s);
  if (text.isEmpty()) return drop(u"不能发送空白消息"_s);
  if (FrameLoop::Inst().Time() - timeinterval < kPauseBetweenLines)
    return UIManager::Inst().ShowCommonTipSmall(u"请不要频繁发言"_s);  // he may say it in a moment
  if (IsOffline()) return;
  // The pause starts here, before the last two checks, so a repeated line or one with too many
  // faces also costs the wait. The refusals above don't restart it.
  timeinterval = FrameLoop::Inst().Time();
  OfferKeyboard();
  if (text == lastSaid && !IsModerator()) {
    inputField->SetText({});
    return CreateSelfTipInChat(u"请不要重复发言"_s);
  }
  // Unlike the other refusals with a reason about the text, this one leaves the input alone, so
  // the surplus faces can be taken out.
  if (const int faces = ChatFaceView::CountEmojis(text); faces > kMostFaces) {
    Log::Info(MT::Chat, u"Emoji count: %1"_s.arg(faces));
    return CreateSelfTipInChat(u"最多输入3个表情"_s);
  }
  // The text is remembered as typed, before the faces are converted, because the next input is
  // compared in that form.
  lastSaid = text;
  ChatManage::Inst().SendChatInfo(UIHelper::ChatFaceNewToOld(text), roomkey);
  inputField->SetText({});
}

void PageGamingChat::SendQuickWord(const QString& word) {
  if (IsOffline()) return;
  const QString typed = inputField->Text();
  // The phrase is joined to what was typed and sent through the usual checks, which empty the
  // input on success. With "ab" typed and the phrase "cd", "abcd" goes out; if it comes too soon,
  // "abcd" is still there and the input returns to "ab".
  inputField->SetText(typed + LanguageManager::Inst().GetText(word));
  OnBtnSendClick();
  if (!inputField->Text().isEmpty()) inputField->SetText(typed);  // it was refused
}

void PageGamingChat::OnBtnSendTrendClick(const proto::SetPieceBranch& setPieceBranch) {
  ChatManage::Inst().SendTrendInfo(setPieceBranch, roomkey);
}
