/*
 * Drives the form that opens a room for recording a game, or renames one that is open. A confirm
 * press reads the fields into startRecordMessage and checks the three names. A change is then sent
 * at once, a room without camera is created after a confirmation, and one with camera first goes
 * through the cost question and the payment. The replies arrive as messages hooked up in
 * RegEvents. CreateRoom sends whatever startRecordMessage holds, so a successful confirm has to
 * come before it.
 */
#include "records/view/keeping/ui_record_setting_view.h"

#include "board/rooms/room_manage.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/common_tool.h"
#include "live/record_chess/live_net_events.h"
#include "live/record_chess/video_notation_info_manager.h"
#include "platform/profile.h"
#include "records/keeping/video_smart_record_chess.h"
#include "ui/tips/reply_ring.h"
#include "ui/ui_manager.h"

namespace {

// A row of the dropdown is an index into this list, so the labels, the value read on confirm and
// the row restored in OnShow all depend on its order: row 3 means a delay of 5 moves.
const QList<int> kLiveDelays = {0, 1, 3, 5, 10, 15, 20};

// One key serves both parts: as it stands it is handed over as the title, and with _Des added it
// finds the body text.
void Explain(const QString& key) {
  constexpr int kLeftAligned = 4097;
  UIManager::Inst().ShowCommonTip({.title = key,
                                   .content = LanguageManager::Inst().GetText(key + u"_Des"_s),
                                   .contentAlignment = kLeftAligned});
}

// The verdict is read back from the tip: text in it means the name was refused, an empty one that
// it passed. Length is tested before characters, so a name with both faults shows only the length
// complaint.
bool NameLengthCheck(const QString& name, bool ofGame, UIText* tip) {
  const int length = UIHelper::TrueLength(name);
  if (ofGame ? length < 3 || length > 30 : length < 1 || length > 10)
    tip->SetText(ofGame ? u"名称长度在3-30字符之间"_s : u"昵称长度在1-10字符之间"_s);
  else if (ToolTextHelper::CheckSpecialStr(name))
    tip->SetText(ofGame ? u"名称中含有非法字符"_s : u"名字不可用，换个试试吧"_s);
  else
    tip->SetText({});
  return tip->Text().isEmpty();
}

}  // namespace

void UIRecordSettingView::Create() {
  UIBase::Create();
  // The two conditions without extra stones take rows 0 and 1, so a handicap of n stones sits in
  // row n, from 2 to 9. The row number itself is sent as GameCondition.
  QStringList handicaps = {u"分先"_s, u"让先"_s}, delays;
  for (int stones = 2; stones <= 9; ++stones) handicaps += u"让%1子"_s.arg(stones);
  for (const int moves : kLiveDelays) delays += moves ? u"延迟%1手"_s.arg(moves) : u"不延迟"_s;
  dpCondition->SetOptions(handicaps);
  dpLiveDelay->SetOptions(delays);
  dpRule->SetOptions({u"中国数子规则"_s, u"日本点目规则"_s});
  dpRule->DisableDropDown();

  inputPhone->Hide();
  BtnLiveMore->OnClick(this, [] { Explain(u"JiPu_LiveBroadcast_Explain"_s); });
  BtnVideoMore->OnClick(this, [] { Explain(u"JiPu_VideoNotation_Explain"_s); });
  // The phone number is only wanted for a recording by camera. Switching that on also brings up
  // its explanation, through the same button the user could press.
  toggleIsVideo->OnChange(this, [this](bool isOn) {
    inputPhone->SetVisible(isOn);
    if (isOn) BtnVideoMore->Press();
  });
  btnConfirm->OnClick(this, &UIRecordSettingView::OnConfirmClick);
  for (UIInput* input : {inputGameName, inputBlackName, inputWhiteName, inputPhone})
    input->OnSubmit(this, &UIRecordSettingView::OnConfirmClick);
  // Typing in a name clears only the complaint beside it. TextOtherRedTip stays until a later
  // confirm or reply rewrites it.
  const std::pair<UIInput*, UIText*> complaints[] = {{inputGameName, TextGameNameTip},
                                                     {inputBlackName, TextBlackNameTip},
                                                     {inputWhiteName, TextWhiteNameTip}};
  for (const auto& [input, complaint] : complaints)
    input->OnChange(this, [complaint](const QString&) { complaint->SetText({}); });
}

void UIRecordSettingView::RegEvents() {
  UIBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(RecordChessMsg::RECORD_CHESS_CREATE_ROOM, this, &UIRecordSettingView::OnCreated);
  msgs.Reg(RecordChessMsg::RECORD_CHESS_GET_ROOM, this, &UIRecordSettingView::OnLookedForRoom);
  // Zero means the change was accepted and the form has done its work; other codes go to the error
  // table.
  msgs.Reg(RecordChessMsg::RECORD_CHESS_MODIFY_INFO, this, [this](const Args& args) {
    Arg<int>(args, 0) == 0 ? Close() : OnRspRoomError(Arg<int>(args, 0));
  });
  msgs.Reg(VideoSmartRecordChessNetEvent::VSRC_REQUEST_ASK_ISNEED_USE_MONEY, this,
           &UIRecordSettingView::OnCost);
  msgs.Reg(VideoSmartRecordChessNetEvent::VSRC_REQUEST_USE_VIDEO_FEATURE, this, [this](const Args&) {
    isVideoPaid_ = true;
    CreateRoom();
  });
}

void UIRecordSettingView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Shown again without arguments, the form keeps its mode and what was typed.
  if (args.isEmpty()) return;
  SetIsModifying(Arg<int>(args, 0) == 1);
  // Only the names count as a change in OnConfirmClick, so handicap and delay are locked while
  // modifying.
  for (UIDropDown* list : {dpCondition, dpLiveDelay}) list->SetInteractable(!IsModifying());
  toggleIsVideo->SetVisible(!IsModifying() && AppRoot::IsMobilePlat());
  if (!IsPhone()) inputGameName->Focus();
  if (!HasArg<StartRecordMessage>(args, 1)) return;
  // Kept for OnConfirmClick, which compares the names with it and sends nothing when they are the
  // same.
  opened_ = Arg<StartRecordMessage>(args, 1);
  inputGameName->SetText(opened_.GameName);
  inputBlackName->SetText(opened_.BlackPlayerName);
  inputWhiteName->SetText(opened_.WhitePlayerName);
  dpRule->SetValue(opened_.GameRule);
  dpCondition->SetValue(opened_.GameCondition);
  // A delay that isn't in the list, say 7, gives -1 from indexOf; the max turns that into row 0,
  // no delay.
  dpLiveDelay->SetValue(std::max<int>(0, kLiveDelays.indexOf(opened_.liveDelay)));
}

// Fills startRecordMessage even when a check fails, so the caller must look at the result before
// sending it.
bool UIRecordSettingView::SetGameInformation() {
  StartRecordMessage& room = startRecordMessage;
  room = {.GameName = inputGameName->Text().trimmed(),
          .BlackPlayerName = inputBlackName->Text().trimmed(),
          .WhitePlayerName = inputWhiteName->Text().trimmed(),
          .GameRule = dpRule->CurIndex(),
          .GameCondition = dpCondition->CurIndex(),
          .IsVideo = toggleIsVideo->IsOn(),
          .warningNumber = inputPhone->Text(),
          .liveDelay = kLiveDelays.value(dpLiveDelay->CurIndex())};
  // VideoEntry passes this number to the library when detection starts. A change of names must not
  // overwrite the one given at creation.
  if (!IsModifying()) VideoNotationInfoManager::Inst().phoneNumber = room.warningNumber;
  // The three checks run before their results are combined, so several wrong names are marked at
  // once; joined by && they would stop at the first.
  const bool checks[] = {NameLengthCheck(room.GameName, true, TextGameNameTip),
                         NameLengthCheck(room.BlackPlayerName, false, TextBlackNameTip),
                         NameLengthCheck(room.WhitePlayerName, false, TextWhiteNameTip)};
  return std::ranges::all_of(checks, std::identity());
}

void UIRecordSettingView::OnConfirmClick() {
  UIManager& ui = UIManager::Inst();
  if (IsModifying() && inputGameName->Text() == opened_.GameName &&
      inputBlackName->Text() == opened_.BlackPlayerName && inputWhiteName->Text() == opened_.WhitePlayerName)
    return ui.ShowFloatOnTip(u"房间信息没有修改"_s);
  // Each field says what is wrong with it.
  const bool isRight = SetGameInformation();
  // The general line speaks of a failed creation, so it stays empty while modifying and the texts
  // beside the names have to explain.
  TextOtherRedTip->SetText(isRight || IsModifying() ? QString() : u"创建房间失败"_s);
  if (!isRight) return;
  if (IsModifying()) {
    if (const RoomKeyPtr key = RoomManage::Inst().GetCurRecordBookRoom()->roomKey)
      LiveCommands::Inst().ModifyRoomInfo(Session::Inst().uid, startRecordMessage, *key);
  } else if (startRecordMessage.IsVideo) {
    // Once the payment's reply has set the flag, another confirm skips the cost question and goes
    // straight to creation.
    isVideoPaid_ ? CreateRoom() : VideoSmartRecordChessCommand::AskVideoNeedMoneyRequest();
  } else {
    ui.ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                           .content = GameUrlConfigManager::Inst().JipuDesc,
                           .actionCommit = Guarded(this, [this] { CreateRoom(); })});
  }
}

// The reply is either one of two markers, which pick their own texts, or an amount. It is divided
// by 10000 before it is filled in, so 30000 becomes 3.
void UIRecordSettingView::OnCost(const Args& args) {
  const qint64 cost = Arg<qint64>(args, 0);
  const QString key = cost == VideoSmartRecordChessNetEvent::kWhiteListed ? u"JiPu_Video_White_Name"_s
                      : cost == VideoSmartRecordChessNetEvent::kFirstUse  ? u"JiPu_Video_First_Free"_s
                                                                          : u"JiPu_Video_Need_Money"_s;
  // Nothing is created yet: CreateRoom waits for the VSRC_REQUEST_USE_VIDEO_FEATURE message.
  const auto pay = [] {
    ShowRingUntilReply();
    VideoSmartRecordChessCommand::UseVideoFeatureRequest();
  };
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = FillPlaceholders(LanguageManager::Inst().GetText(key), MakeArgs(cost / 10000)),
       .actionCommit = Guarded(this, pay)});
}

void UIRecordSettingView::CreateRoom() {
  Log::Info(MT::Live, u"LiveCreateRoomCommand CreateLiveRoomEx uid:%1"_s.arg(Session::Inst().uid));
  LiveCommands::Inst().CreateLiveRoomEx(Session::Inst().uid, startRecordMessage);
}

void UIRecordSettingView::OnCreated(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::record_chess::CreateRecordChessRoomResponse>>(args, 0);
  // He has a room already when the answer to an earlier try was lost.
  isRoomSought_ = !reply || reply->error_code() == proto::record_chess::RE_EXIST_MRC_ROOM;
  if (isRoomSought_) return LiveCommands::Inst().GetRoomList(Session::Inst().uid);
  if (reply->error_code() != 0) return OnRspRoomError(reply->error_code());
  LiveCommands::Inst().EnterRoom(Session::Inst().uid, reply->room_key());
}

// Whether it was created after all. The main page goes into the room that is there.
void UIRecordSettingView::OnLookedForRoom(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::record_chess::GetRecordChessRoomResponse>>(args, 0);
  // The flag is cleared as it is read, so a room reply that arrives while no creation is in doubt
  // changes nothing here.
  if (std::exchange(isRoomSought_, false) && reply->room_key().empty())
    TextOtherRedTip->SetText(u"创建房间失败"_s);
}

void UIRecordSettingView::OnRspRoomError(int code) {
  const std::pair<UIText*, QString> errors[] = {
      {TextOtherRedTip, u"此玩家不在线"_s},
      {TextGameNameTip, u"已存在人工记谱房间"_s},
      {TextGameNameTip, u"房间名字不合规"_s},
      {TextBlackNameTip, u"黑方名字不合规"_s},
      {TextWhiteNameTip, u"白方名字不合规"_s},
      {TextBlackNameTip, u"黑方名字和认证用户名冲突"_s},
      {TextWhiteNameTip, u"白方名字和认证用户名冲突"_s},
      {TextOtherRedTip, u"此用户没有直播权限"_s},
      {TextOtherRedTip, u"此人工记谱房间不存在"_s},
      {TextOtherRedTip, u"此人工记谱房间已结束"_s},
      {TextOtherRedTip, u"人工记谱开关关闭"_s},
  };  // from -1 downwards
  // Complaints from an earlier try go first, so that only the one for this code remains.
  for (const auto& [tip, text] : errors) tip->SetText({});
  // The table covers -1 to -11; a code outside it is shown as a number.
  if (code >= 0 || code < -std::ssize(errors)) return TextOtherRedTip->SetText(u"其他错误：%1"_s.arg(code));
  // Code -4 gives index 3, the complaint about black's name.
  errors[-code - 1].first->SetText(errors[-code - 1].second);
}
